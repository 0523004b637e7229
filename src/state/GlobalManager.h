#pragma once
#include <string_view>

#include "engine/PerRun.h"
#include "engine/SceneObject.h"
#include "net/List.h"
#include "state/Shared.h"

struct Award;
class BossAdController;
class BroadcastController;
class BuyGoldEnergyController;
class ChapterDescController;
class ChargePopUpController;
class CoinTreeController;
class CommTipsController;
struct DollHouse;
class DollhouseRuleController;
class EventController;
class FightingPowerTextController;
class GateCommData;
class GoodsAttributeController;
class GoodsDetailsController;
class GoodsDetailsGotController;
class HelpBattleConroller;
class LeagueMallController;
class LeagueMonsterMaterialController;
class MessageChargeController;
class MessageController;
class MessageItemController;
class MessageItemTextController;
class MessagerRechargeController;
class MessagerUpdateController;
class MsgToastController;
class NoticeManager;
class NumberOneController;
class OtherPlayerInfoController;
struct PlayerFriendInfo;
struct PlayerRoleGarment;
class RealNameController;
class RegisterManger;
class SuperPvpInfoController;
class SweepController;
class SweepLogController;
class TeamLevelUpController;
class ToastTaskContrller;
class UserSpeakController;
class UseSpecialGiftPackController;
class VipLevelUpContriller;

// Through this all code reaches the pop-ups and services that are no screens and that many use.
//   GlobalManager::instance->msgToastController->Show("未达到开放等级");
// It grows no more: a new one is a Shared<> in the header of its feature, as each line here rebuilds half of the program.
class GlobalManager {
 public:
  static PerRun<GlobalManager> instance;

  Shared<MessageController> messageController;                        // the modal message box
  Shared<MessageChargeController> messageChargeController;            // an order is being processed
  Shared<MessagerRechargeController> messagerRechargeController;      // how to pay
  Shared<MessageItemController> messageItemController;                // items obtained
  Shared<MessageItemTextController> messageItemTextController;        // items obtained, as text
  Shared<BossAdController> bossAdController;                          // an advertisement for a reward, after a boss
  Shared<MsgToastController> msgToastController;                      // a short toast
  Shared<class ChargePopUpController> ChargePopUpController;          // a small charge offer
  Shared<ToastTaskContrller> toasttaskController;                     // a task is done
  Shared<EventController> eventController;                            // the event hub
  Shared<SweepController> sweepController;                            // sweeping gates
  Shared<GoodsDetailsController> goodsDetailsController;              // details of an item or character while pressed
  Shared<GoodsDetailsGotController> goodsDetailsGotController;        // where to get an item
  Shared<NoticeManager> NoticeInstance;                               // notices, protocol and privacy
  Shared<CommTipsController> commTipsController;                      // tips of an icon
  Shared<ChapterDescController> ChapterController;                    // a chapter's description
  Shared<OtherPlayerInfoController> otherPlyerInfoController;         // another player's card
  Shared<SuperPvpInfoController> superPvpInfoController;              // an opponent's three line-ups
  Shared<NumberOneController> numberOneController;                    // the top-ranked player
  Shared<RealNameController> realNameController;                      // the real-name form
  Shared<BuyGoldEnergyController> buyGoldEnergyController;            // gold and energy for diamonds
  Shared<LeagueMallController> leagueMallController;                  // the league's shop
  Shared<FightingPowerTextController> fightingPowerTextController;    // the line-up's power has changed
  Shared<GoodsAttributeController> goodsAttributeController;          // buy or use an offer
  Shared<UseSpecialGiftPackController> useSpecialGiftPackController;  // choose from a gift pack
  Shared<TeamLevelUpController> teamLevelUpController;                // a new player level
  Shared<VipLevelUpContriller> vipLevelUpContriller;                  // a new VIP level
  Shared<BroadcastController> broadcastController;                    // the marquee
  Shared<UserSpeakController> userSpeakController;                    // the loudspeaker
  Shared<HelpBattleConroller> helpBattleConroller;                    // a friend's help before a battle
  Shared<SweepLogController> SweepLogControler;                       // the doll house's log
  Shared<DollhouseRuleController> DollHouseRule;                      // the doll house's rules
  Shared<class CoinTreeController> CoinTreeController;                // the coin tree
  Shared<LeagueMonsterMaterialController> leagueMonsterMaterialController;  // how much material for the guardian
  Shared<MessagerUpdateController> messagerUpdateController;                // there is an update
  Shared<RegisterManger> RegisterInstance;                                  // forms of the account service
  Shared<GateCommData> gateInstance;                                        // red dots of gates

  // Whether the player's level has opened the feature ("dollhouse"). If not, the player is told.
  static bool CheckOpenLevel(std::string_view ico);
  // Visits the houses of the player or of a friend, if the player's level has opened doll houses.
  static void GoToDollHouse(const List<DollHouse>& houses, const List<PlayerRoleGarment>& garments,
                            const Rec<PlayerFriendInfo>& friend_, bool isMyself);
  static void GoToCharget();     // the charge screen
  static void GoToBuyDiamond();  // asks whether to go there, as diamonds are missing
  // Pressing the object shows tips of the award.
  static void AddOnPressEvent(const Rec<Award>& award, const Ref<SceneObject>& o);
};
