#pragma once
#include <glm/glm.hpp>
#include <string>
#include <vector>

#include "engine/PerRun.h"
#include "engine/Rec.h"
#include "net/List.h"
#include "state/GraphicStrategy.h"

struct Award;
struct BattleEndData;
class CacheStrategy;
class ConnectionStrategy;
struct DollHouseItem;
struct GameWorldConfig;
struct HouseItem;
struct ItemBase;
class LoginStrategy;
struct PlayerExtra;
class ResDict;
struct ServerConfigData;
struct TalkMessage;
struct TempRole;

// Settings and state of the whole run: which build this is, where its services are, what the player has set, and short
// ways to what everybody needs.
//   if (Global->ShowCharge()) …        Global->hasGuide = false;
class GlobalSettings {
 public:
  // --- Which build and device this is; sent to the servers
  std::string GameName = "Ivralan";
  std::string publishChannel = "8888";
  std::string terminal = "QUICK";                 // "ios" marks an iOS build
  std::string terminalDetail = "terminalDetail";  // the device's model; "iP" in it marks an iOS device
  std::string DeviceId = "STDIOSYY";
  std::string customType = "default";
  std::string bigVersion = "26.3.0";
  std::string resVersion = "r0";
  int payMode = 1;
  std::string Version() const;  // of the shipped content

  // --- Where the services are: chosen by the deployment (engine/Settings.h), and by the login reply
  std::string hostUrl() const;  // the account service, with a "/" at its end
  std::string loginUrl() const { return hostUrl() + "account.do"; }
  std::string resPath() const;             // the content service, likewise
  std::string xmlFile;                     // the tables' archive, from the login reply
  Rec<ServerConfigData> serverConfigData;  // content addresses, from the login reply

  // --- How this platform does things. None until somebody needs it: its owner then makes the default.
  Rec<CacheStrategy> cacheStrategry;
  Rec<ConnectionStrategy> connectionStrategy;
  Rec<LoginStrategy> loginStrategy;
  GraphicStrategy graphicStrategy;  // by the chosen graphics level
  Rec<ResDict> fxs;                 // effects and models that battles have loaded

  // --- Switches
  bool debugMode = false;              // a fault in a reply's handler is raised again instead of being logged only
  bool isDebugEdition = false;         // a battle becomes very fast after many taps on the hit points' switch
  bool creatBattleData = false;        // battles are saved as local records
  bool hasGuide = true;                // the player takes the newbie guide
  bool canIgnoreGuideAccount = false;  // and may decline it
  bool ignoreOp = false;               // no opening video any more
  bool shareEnable = false;
  bool ShareEnable() const { return shareEnable; }

  // --- The running game
  Rec<GameWorldConfig> gameWorldConfig;
  List<BattleEndData> BATTLE_END_DATA;  // figures of the last battle
  List<TempRole> g_tempRole;            // what the character list shows
  List<TalkMessage> charMessageList;    // chat lines on the hub
  List<int> newAchievementList;         // just achieved
  bool isHaveNewAchievement = false, isNewMission = false;
  bool isNewMail() const { return isNewMail_; }
  void SetNewMail(bool on);  // raises the new-mail event

  glm::vec3 MainBgScale{0};                                       // of the hub's background on this screen
  static constexpr glm::vec3 FarFarAway{999999, 999999, 999999};  // where what must not be seen yet is put

  // --- What the player has set. Kept on the device; a change of sound raises the sound-change event.
  bool sound() const;  // music
  void SetSound(bool on);
  bool soundEV() const;  // sound effects
  void SetSoundEV(bool on);
  bool ShowBossCloseup() const;
  void SetShowBossCloseup(bool on);
  bool ShowSkillCloseup() const;
  void SetShowSkillCloseup(bool on);
  bool ShowSpeedRoleVoice() const;  // voices also in a battle at raised speed
  void SetShowSpeedRoleVoice(bool on);

  // --- What this platform may show; the server has a say through its world settings
  int IosControl() const;
  bool IsIos() const;
  bool ShowCharge() const;  // buying for money
  bool ShowClub() const;
  bool TenLuckyEnabled() const;  // the draw screen is open

  // --- Short ways. What is unknown is none.
  const Rec<PlayerExtra>& playerExtra() const;
  Rec<ItemBase> GetItemBaseById(int id) const;
  Rec<ItemBase> GetItemBaseByAward(const Rec<Award>& award) const;  // currencies have rows too
  static int GetIconIdByType(int type, int id) { return type ? -type : id; }
  Rec<DollHouseItem> GetHouseItemBaseById(int id) const;  // the player's own furniture
  Rec<HouseItem> GetHouseItem(int itemId) const;          // its table row
  bool IsDefalutFurniture(int id) const;                  // floors and walls that every house has
  int GetCombineTypeById(int id) const;                   // the category of the recipe that makes it; -1 for none

  void ForgetPlayer();  // at logout

 private:
  bool isNewMail_ = false;
};
inline PerRun<GlobalSettings> Global;
