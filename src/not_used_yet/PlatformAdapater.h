/*
 * Declares the types of a platform layer and the list of currency sources; the little logic in it
 * is default answers and an error test. Messages come plain or with data, and each kind has a
 * handler that takes it by reference.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/Callback.h"
#include "engine/PerRun.h"

// The beginning of a common face for all platforms. Nothing asks it yet.
namespace PlatformAdapater {
// A platform that overrides nothing, as the two below, answers with these defaults.
struct PlatformBase : Counted {
  virtual std::string GetDeviceModel() const { return "default"; }
  virtual std::string GetPlatformName() const { return "Editor"; }
  virtual void RtcCallBack() {}
};
struct BytePlatform : PlatformBase {};
struct WxPlatform : PlatformBase {};
struct GGPlatform {
  inline static PerRun<Rec<PlatformBase>> platform;
};

struct VUser {
  std::string DisplayName, ImageUrl, ID;
};
struct PermissionResult {
  std::vector<std::string> AuthorizedPermissions;
  std::string AccessToken, UserID;
};
enum class PlatformInitializeResult {
  Unknown = -999,
  // The names after this count up by one: MissingImpl is -5, AlreadyInitialized is -1 and Success
  // is 0. A name put in between would move Success off 0.
  NetError = -6,
  MissingImpl,
  LoadImplFailed,
  InternalError,
  InvalidParams,
  AlreadyInitialized,
  Success
};

struct Message {
  using Handler = Callback<const Message&>;
  std::string errorMessage;
  int errorCode = 0;
  // Only the text decides: an errorCode of 5 with an empty message is no error.
  bool IsError() const { return !errorMessage.empty(); }
};
template <class T>
struct MessageWith : Message {
  using Handler = Callback<const MessageWith&>;
  T Data{};
};
}  // namespace PlatformAdapater

// Where currency came from, as statistics count it.
struct DataEyeController {
  enum ProduceSource {
    // Starting at -1 makes GMSend 0 and ShopMall 10. The numbers follow from the order, so a name
    // inserted in the middle changes all later ones; add new ones at the end.
    None = -1,
    GMSend,
    BuyVIPGift,
    FirstChager,
    BuyGold,
    BuyEnergy,
    Mail_Get,
    Active_Signin,
    Active_Level,
    Active_7Day,
    Active_Holiday,
    ShopMall,
    NormalTenLucky,
    NormalOneLucky,
    AdvancedTenLucky,
    AdvancedOneLucky,
    TaskGet,
    AchievementGet,
    LevelsLost,
    LevelsChest,
    Arena_Shop,
    GoldLevels,
    ExpLevels,
    StarLevels,
    FriendGive,
    BuyFashion,
    ChangeName,
    Rob,
    RadarSearch,
    Compound,
    UpgradeFurniture,
    RoleUpgrade,
    EquipUpgrade,
    SkillUpgrade,
    Henshin,
    SophisticationRefresh,
    SophisticationBuy,
    BuySophisticationHole,
    ChangeLife,
    LevelsSweep,
    LevelsRevive
  };
};
