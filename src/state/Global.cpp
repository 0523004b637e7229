/*
 * Answers what this run may do and show from three sources: switches kept in Preferences, the
 * server's gameWorldConfig, and the player's data with the game tables. Setters store the new
 * value before they notify listeners or hooks, so whoever reacts can read it back. The notifying
 * ones need GlobalManager or UserInstance to exist already. World settings and player data may be
 * none, and ForgetPlayer drops the world settings again.
 */
#include "state/Global.h"

#include "config/XmlSysConfig.h"
#include "engine/Content.h"
#include "engine/Preferences.h"
#include "engine/Settings.h"
#include "engine/Texts.h"
#include "entities/Award.h"
#include "entities/Combine.h"
#include "entities/DollHouseItem.h"
#include "entities/GameWorldConfig.h"
#include "entities/HouseItem.h"
#include "entities/ItemBase.h"
#include "entities/PlayerExtra.h"
#include "state/EventController.h"
#include "state/GlobalManager.h"
#include "state/Hooks.h"
#include "state/UserInstance.h"

namespace {
// A switch that is on from its first reading on, until the player turns it off.
bool OnAtFirst(const char* readBefore, const char* key) {
  // The second key tells "not read yet" from "turned off", since both would read as 0 under one
  // key. The first reading writes to Preferences even though the getters are const.
  if (!Preferences::GetInt(readBefore)) {
    Preferences::SetInt(key, 1);
    Preferences::SetInt(readBefore, 1);
  }
  return Preferences::GetInt(key) != 0;
}
void SoundChanged() { GlobalManager::instance->eventController->sendSoundChangeEvent(); }
}  // namespace

std::string GlobalSettings::Version() const { return Texts::Trim(Content::Read("texts/Builds.txt").value_or("")); }

std::string GlobalSettings::hostUrl() const { return Settings::Get("accountService"); }
std::string GlobalSettings::resPath() const { return Settings::Get("contentService"); }

// The flag is set before the event, so a listener already finds isNewMail true. Each call with
// true raises the event again; false raises none.
void GlobalSettings::SetNewMail(bool on) {
  isNewMail_ = on;
  if (on) GlobalManager::instance->eventController->sendPushNewMail();
}

bool GlobalSettings::sound() const { return OnAtFirst("soundFirstTime", "sysSound"); }
void GlobalSettings::SetSound(bool on) {
  // Marks the switch as read. Without this, turning sound off before its first reading would be
  // undone, because OnAtFirst would set it to 1.
  Preferences::SetInt("soundFirstTime", 1);
  Preferences::SetInt("sysSound", on);
  SoundChanged();
}
bool GlobalSettings::soundEV() const { return OnAtFirst("soundEVFirstTime", "sysEVSound"); }
void GlobalSettings::SetSoundEV(bool on) {
  Preferences::SetInt("soundEVFirstTime", 1);
  Preferences::SetInt("sysEVSound", on);
  SoundChanged();
}

// The default of 1 keeps this on until it is turned off, so no second key is needed.
bool GlobalSettings::ShowBossCloseup() const { return Preferences::GetInt("BATTLE_CONFIG_BOSS_CLOSEUP", 1) != 0; }
void GlobalSettings::SetShowBossCloseup(bool on) { Preferences::SetInt("BATTLE_CONFIG_BOSS_CLOSEUP", on); }
bool GlobalSettings::ShowSkillCloseup() const { return Preferences::GetInt("BATTLE_CONFIG_SKILL_CLOSEUP", 1) != 0; }
void GlobalSettings::SetShowSkillCloseup(bool on) { Preferences::SetInt("BATTLE_CONFIG_SKILL_CLOSEUP", on); }
bool GlobalSettings::ShowSpeedRoleVoice() const { return Preferences::GetInt("BATTLE_CONFIG_SPEED_VOICE") != 0; }
void GlobalSettings::SetShowSpeedRoleVoice(bool on) {
  Preferences::SetInt("BATTLE_CONFIG_SPEED_VOICE", on);
  Hooks::ChangeVoiceSpeed(UserInstance::instance->battleSpeed);
}

// The digits of the server's iosControl are switches: the units digit for charging, the tens digit for the draw.
int GlobalSettings::IosControl() const { return gameWorldConfig->iosControl % 10; }
bool GlobalSettings::IsIos() const { return terminal == "ios" || terminalDetail.find("iP") != std::string::npos; }
// gameWorldConfig is tested first because IosControl reads through it unchecked. An iosControl of
// 13 has the odd units digit 3 and shows charging on iOS, 12 hides it. Other platforms show it
// regardless.
bool GlobalSettings::ShowCharge() const { return (gameWorldConfig && IosControl() % 2 != 0) || !IsIos(); }
// Shown only while iosControl has a single digit: 7 shows the club, 12 hides it, and so do missing
// world settings.
bool GlobalSettings::ShowClub() const {
  return gameWorldConfig && gameWorldConfig->iosControl >= -9 && gameWorldConfig->iosControl <= 9;
}
// Bit 2 of the tens digit closes the draw: 25 has the digit 2 and closes it, 45 has 4 and leaves
// it open. Without world settings it is open.
bool GlobalSettings::TenLuckyEnabled() const {
  return !gameWorldConfig || (gameWorldConfig->iosControl / 10 % 10 & 2) == 0;
}

const Rec<PlayerExtra>& GlobalSettings::playerExtra() const { return UserInstance::instance->playerExtra; }
Rec<ItemBase> GlobalSettings::GetItemBaseById(int id) const {
  const auto& items = XmlSysConfig::ItemDict();
  auto found = items.find(id);
  return found == items.end() ? nullptr : found->second;
}
// An award without an item id is looked up under its negated type, so type 3 finds row -3.
Rec<ItemBase> GlobalSettings::GetItemBaseByAward(const Rec<Award>& award) const {
  if (!award) return {};
  return GetItemBaseById(award->itemId ? award->itemId : -award->type);
}
Rec<DollHouseItem> GlobalSettings::GetHouseItemBaseById(int id) const {
  if (!playerExtra()) return {};
  return playerExtra()->houseItemList.Find([&](auto& item) { return item && item->itemId == id; });
}
Rec<HouseItem> GlobalSettings::GetHouseItem(int itemId) const { return XmlSysConfig::FindHouseItemById(itemId); }
bool GlobalSettings::IsDefalutFurniture(int id) const {
  Rec<HouseItem> item = GetHouseItem(id);
  for (const char* kind : {"floor", "wall"})
    for (const char* number : {"101", "201", "301"})
      if (item && item->texture == Texts::Format("default {0}_{1}", kind, number)) return true;
  return false;
}
// Only the first product of a recipe is compared, and the search ends at the first match. A
// category below 2 counts as no recipe.
int GlobalSettings::GetCombineTypeById(int id) const {
  Rec<Combine> recipe = XmlSysConfig::CombineList().Find(
      [&](auto& row) { return row && !row->toInfo.empty() && row->toInfo[0] && row->toInfo[0]->itemId == id; });
  return recipe && recipe->category >= 2 ? recipe->category : -1;
}

// Clears what belongs to the player who logged in. Build details, service addresses and the
// choices in Preferences stay for the next login.
void GlobalSettings::ForgetPlayer() {
  gameWorldConfig = {};
  BATTLE_END_DATA.clear();
  g_tempRole.clear();
  charMessageList.clear();
  newAchievementList.clear();
  isHaveNewAchievement = isNewMission = isNewMail_ = false;
  hasGuide = true;
  canIgnoreGuideAccount = false;
}
