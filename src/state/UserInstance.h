#pragma once
#include <deque>
#include <string>
#include <unordered_map>
#include <vector>

#include "engine/Callback.h"
#include "engine/PerRun.h"
#include "net/List.h"
#include "state/DateTime.h"
#include "state/PlayerGuiderInstance.h"
#include "state/RedPoint.h"
#include "state/UserConfig.h"
#include "state/UserData.h"

struct DailyInfo;
struct LeagueDyamicInfo;
class LocalNotice;
struct Pack;
struct PetRoleData;
struct Player;
struct PlayerCareer;
struct PlayerDefaultRole;
struct PlayerExtend;
struct PlayerExtra;
struct PlayerGuide;
struct PlayerRole;
struct RoleGarmentMallConf;
struct RoleRedPoint;

// One of the hub's buttons that open with a level.
struct FunctionBtn {
  int showLevel = 0;
  bool isShow = false;  // has been revealed
  std::string iconName;
};

// The logged-in player: everything that a login brings, and the questions that all screens ask. All of it ends with the
// logout.
//   if (UserInstance::UserData()->gold < price) …
//   for (auto& role : UserInstance::instance->playerExtra->fighters) …
//   int tickets = UserInstance::GetCountInPack(ItemConst::…);
class UserInstance {
 public:
  static PerLogin<UserInstance> instance;
  static void Reset();  // logout: nothing of this player is left, in no part of the program

  // --- Who is playing
  static const Rec<::UserData>& UserData() { return instance->USER_DATA; }  // none before the login
  static void SetUserData(Rec<::UserData> data);
  static bool isLogin() { return static_cast<bool>(instance->USER_DATA); }
  Rec<::UserData> USER_DATA;
  Rec<PlayerExtra> playerExtra;  // everything that is loaded after the login, kept up to date by pushes
  Rec<PlayerExtend> extra;
  Rec<LeagueDyamicInfo> leagueDyamicInfo;
  Rec<Player> OldPlayerData;  // what the next level-up pop-up compares with

  static Rec<::PlayerCareer> PlayerCareer();
  static void SetPlayerCareer(Rec<::PlayerCareer> career);
  static Rec<::DailyInfo> DailyInfo();
  static void SetDailyInfo(Rec<::DailyInfo> daily);  // with the red points that follow from it

  // --- Bag
  static Rec<Pack> GetPack(int goodsId);  // none: the player has none
  static Rec<Pack> FindPackByGoodsId(int goodsId);
  static int GetCountInPack(int goodsId);
  std::unordered_map<int, Rec<Pack>> packCache;  // to be emptied when the bag's list is a new one

  // --- Characters, line-up, pets
  static Rec<PlayerRole> MyRole(int roleId);              // none: not owned
  static List<PlayerRole> OnBattleRoles();                // those of the attack line-up
  static int GetOnBattleRoleRebirth(int roleId);          // -1: not in the line-up
  static Rec<PlayerDefaultRole> TempPlayerDefaultRole();  // the line-up as it is being edited, or the saved one
  static int GetTotalFighting();                          // the line-up's power
  static void SetFightingText();                          // shows how the power has changed since the last time
  int totalFighting = 0, oldTotalFighting = 0, curTotalFighting = 0;
  bool isFirstGetFighting = false;  // the next SetFightingText only remembers the power
  static List<PetRoleData>& petData();

  // --- Server time
  static int64_t GetServerTime();  // milliseconds since 1970
  static DateTime GetServerDateTime();
  static void SetServerTime(int64_t ms);
  int64_t Delta_T = 0;  // server clock minus device clock

  // --- Red points
  ::RedPoint RedPoint;
  List<::RoleRedPoint> RoleRedPoint;
  static Rec<::RoleRedPoint> GetRoleRedPoint(int roleId);
  static void ReloadRedPoint(bool forceReload);
  static void UpdateArenaRedPoint();
  static void UpdateArenaRedPointOnUpgrade(const Rec<Player>& player);
  static void UpdateTenLuckyDrawRedPoint();

  // --- Newbie guide
  static void ResumeGuide();  // back to where the main guide stands: a lesson beside it is over, or was left
  static PlayerGuiderInstance& Guider() { return instance->guider; }
  static void SetPlayerGuide(const Rec<PlayerGuide>& guide);
  static void CheckSubGuide(int module);  // goes on with a feature's own guide where the player left it
  PlayerGuiderInstance guider;
  Rec<PlayerGuide> localPlayerGuideMirror;
  GuiderInfoLinked* guiderCurrent = nullptr;  // the row being shown

  // --- The league's notice, kept for 150 seconds
  static void DoCacheLeagueNotice(std::string notice);
  static bool IsLeagueNoticeCached();
  std::string cachingNotice;
  double cachingNoticeTime = -150;

  // --- Costume shop
  static void SetRoleGarmentMallConfList(const List<RoleGarmentMallConf>& rows);
  static Rec<RoleGarmentMallConf> GetRoleGarmentMallConfById(int garmentId);
  List<RoleGarmentMallConf> RoleGarmentMallConfList;
  std::unordered_map<int, Rec<RoleGarmentMallConf>> RoleGarmentMallConfDict;

  // --- What the first sight of the hub asks the server for
  static void DoFirstLoginLoad();
  static void DoLoadMallConfData();
  bool firstLoginLoad = false;

  // --- Waiting to be shown
  List<LocalNotice> EventNoticeList, BroadcastNotice;     // on the marquee
  std::deque<std::vector<std::string>> UserSpeakContent;  // by the loudspeaker
  bool isLoading = false;                                 // the loading screen is up: both of them wait

  // --- What screens remember during a login
  float battleSpeed = 1;
  int CURR_MODEL = 0;
  bool isLoginInited = false;  // the hub has been built
  std::vector<FunctionBtn> funcBtnList;
  UserConfig userConfig;
  int prefChargeLevel = 0;
  bool isShowActivity = false, isShowReturnReward = false, isShowActivityCenter = false, isShowFreeDiamond = false,
       isShowBuyRole = false, isShowPromotion = false;  // pop-ups that were shown

  // Ends with the login: the owner of callbacks that must not reach the next player. What the server refuses is shown, and
  // a lost answer is asked for again, as with a screen's own calls.
  //   ReqPack().Query(On(UserInstance::Login(), [](const List<Pack>& packs) { … }));
  struct LoginLife : Living {
    static constexpr Owner::Kind kOwnerKind = Owner::Component;
  };
  static LoginLife* Login() { return instance->login.get(); }

 private:
  Rec<LoginLife> login = New<LoginLife>();
  List<PetRoleData> pets;
  bool petsBuilt = false;
};
