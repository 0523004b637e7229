/*
 * Turns raw game values into what the interface shows or loads: amounts, sizes and times become
 * text, ids become names, and ids or names become resource paths. Name, price and bag lookups fall
 * back to an empty string or 0 when nothing is found. The layout helpers measure the screen
 * against a canvas of 960 by 540 units. The settings helpers keep choices in Preferences, and the
 * background scale stored there is read back by ShowMainBgScale, which falls back to
 * Global->MainBgScale.
 */
#include "state/GameTool.h"

#include <array>
#include <cmath>
#include "config/XmlSysConfig.h"

#include "engine/Clock.h"
#include "engine/draw/Screen.h"
#include "engine/draw3d/Camera.h"
#include "engine/draw3d/SpaceQuality.h"
#include "engine/Preferences.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/UIRoot.h"
#include "engine/Window.h"
#include "entities/Award.h"
#include "entities/FuncMall.h"
#include "entities/HouseItem.h"
#include "entities/ItemBase.h"
#include "entities/Pack.h"
#include "entities/PlayerExtra.h"
#include "state/ChapterHelper.h"
#include "state/Global.h"
#include "state/UserInstance.h"

namespace {
// Joins without a separator, so the folder has to end with its own "/".
std::string Path(std::string_view folder, std::string_view name) { return std::string(folder).append(name); }
std::string Path(std::string_view folder, int id) { return Path(folder, std::to_string(id)); }

// An index outside the array gives an empty string, so callers may pass an unchecked id.
template <size_t N>
std::string At(const std::array<const char*, N>& names, int index) {
  return index >= 0 && index < static_cast<int>(N) ? names[static_cast<size_t>(index)] : "";
}

// An amount from 10,000 on, in ten thousands or hundred millions.
std::string Shortened(int64_t value) {
  // Decimals shrink as the amount grows, to keep the text short: 123,456 is 12.3456 and shows as
  // 12.35万, while 123,456,789 is divided by 10,000 twice and shows as 1.235亿. Rounding comes after
  // the choice of unit, so 999,999 shows as 100万.
  float tenThousands = static_cast<float>(value) / 10000;
  if (value <= 999'999) return Texts::Number(tenThousands, "0.##") + "万";
  if (value <= 99'999'999) return Texts::Number(tenThousands, "0.#") + "万";
  return Texts::Number(tenThousands / 10000, value <= 999'999'999 ? "0.###" : "0.##") + "亿";
}

// Screens within 5 units of 16:9 are left alone. The shift is added to the current position, so a
// second call moves the object again.
void MoveUp(const Ref<SceneObject>& o, float units) {
  if (o && std::abs(GameTool::ExtraHeight()) > 5) o->SetLocalPosition(o->LocalPosition() + glm::vec3(0, units, 0));
}

// Width to height in thousandths, rounded up: 1920 by 1080 is 1777.8 and gives 1778, 2436 by 1125
// gives 2166. getDeviceModel compares with these rounded figures. A height of 0 gives 0 instead of
// a division by zero.
int ScreenShape() {  // 1778 is 16:9
  if (Screen::Height() == 0) return 0;
  float ratio = static_cast<float>(Screen::Width()) / static_cast<float>(Screen::Height());
  return static_cast<int>(std::ceil(ratio * 1000));
}
}  // namespace

namespace GameTool {

std::string DisplayValue(int64_t value) { return value <= 9'999 ? std::to_string(value) : Shortened(value); }

// Stays exact up to 99,999, where DisplayValue already shortens from 10,000 on; only whole
// multiples of 10,000 are written with 万.
std::string DisplayValueResource(int64_t value) {
  if (value > 99'999) return Shortened(value);
  return value % 10'000 == 0 ? std::to_string(value / 10'000) + "万" : std::to_string(value);
}

// KB are cut to whole numbers, so 2047 bytes show as 1KB; MB keep two decimals.
std::string GetDisplaySize(int64_t bytes) {
  if (bytes < 1024) return std::to_string(bytes) + "B";
  if (bytes < 1024 * 1024) return std::to_string(bytes / 1024) + "KB";
  return Texts::Number(static_cast<float>(bytes) / 1024 / 1024, "F2") + "MB";
}

int64_t TimeStamp() { return Clock::DeviceMs() / 1000; }
// The 8 hours are built into the starting point, so adding server milliseconds gives the UTC+8
// clock directly: 0 ms reads 08:00 on the first day. Times made this way must not be shifted
// again.
DateTime GetUTCStart() { return DateTime{} + TimeSpan::OfHours(8); }
DateTime GetNowTime(int64_t serverMs) { return GetUTCStart() + TimeSpan{serverMs}; }
std::string GetTimeStr(int64_t serverMs) { return GetNowTime(serverMs).Format("yyyy年MM月dd日HH时mm分"); }

std::string GetActivityDisplayTime(int64_t startMs, int64_t endMs) {
  constexpr std::string_view pattern = "yyyy年MM月dd日HH:mm";
  return "活动时间：" + GetNowTime(startMs).Format(pattern) + "-" + GetNowTime(endMs).Format(pattern);
}

std::string GetLocalTodayString() { return DateTime::Device().Format("yyyyMMdd"); }

std::string DisplayTimeCountdown(TimeSpan t) {
  if (t.Days() >= 1) return Texts::Format("{0}天 {1:00}:{2:00}:{3:00}", t.Days(), t.Hours(), t.Minutes(), t.Seconds());
  return Texts::Format("{0:00}:{1:00}:{2:00}", t.Hours(), t.Minutes(), t.Seconds());
}

// Only the largest unit is named, so 1 day and 5 hours ago reads 1天前. Below two minutes it is 刚刚.
std::string ShowTimeSpanReadable(TimeSpan ago) {
  if (ago.Days() >= 1) return std::to_string(ago.Days()) + "天前";
  if (ago.Hours() >= 1) return std::to_string(ago.Hours()) + "小时前";
  return ago.Minutes() < 2 ? "刚刚" : std::to_string(ago.Minutes()) + "分钟前";
}

// The clamp makes ids above 4 read as 风 and negative ones as empty, unlike the two lookups below,
// which give an empty string for both.
std::string GetElementNameById(int id) { return At(std::array{"", "地", "水", "火", "风"}, std::clamp(id, 0, 4)); }
std::string GetPhaseStrByPhase(int quality) {
  return At(std::array{"白色", "绿色", "蓝色", "紫色", "橙色", "金色"}, quality);
}
std::string GetClassStrByClass(int roleClass) { return At(std::array{"", "攻击", "防守", "辅助", "治疗"}, roleClass); }
// Without a "/" rfind gives npos, and npos + 1 wraps to 0, so the whole path is returned.
std::string GetXmlNameByPath(std::string_view path) { return std::string(path.substr(path.rfind('/') + 1)); }
std::string Md5(std::string_view text) { return Texts::Md5(text); }

std::string GetNameByItemId(int itemId) {
  Rec<ItemBase> item = Global->GetItemBaseById(itemId);
  return item ? item->name : "";
}
bool isDoll(int itemId) {
  Rec<HouseItem> item = XmlSysConfig::FindHouseItemById(itemId);
  return item && item->typeDesc == "娃娃";
}
int GetFuncMallDataByKey(const std::string& key) {
  Rec<FuncMall> row = XmlSysConfig::ShowFuncMall(key);
  return row ? row->price : 0;
}
// A starting charm for the item's quality plus a step for each level, both from the function
// table: a start of 100 and a step of 20 give 180 at level 4. A missing row counts as 0.
int GetFurnitureFace(int id, int level) {
  Rec<ItemBase> item = Global->GetItemBaseById(id);
  if (!item) return 0;
  std::string quality = std::to_string(item->quality);
  return GetFuncMallDataByKey(FuncMall::RARE_START_FACE + quality) +
         level * GetFuncMallDataByKey(FuncMall::RARE_INCREASE_FACE + quality);
}

int GetBagPropNumById(int id) {
  Rec<Pack> pack = UserInstance::FindPackByGoodsId(id);
  return pack ? pack->goodsCount : 0;
}
// If two packs hold the same goodsId, the later one in the list replaces the earlier, so their
// counts are not added up.
std::unordered_map<int, Rec<Pack>> SnapBagToDict() {
  std::unordered_map<int, Rec<Pack>> all;
  if (const auto& extra = UserInstance::instance->playerExtra)
    for (const Rec<Pack>& pack : extra->packList)
      if (pack) all[pack->goodsId] = pack;
  return all;
}

std::string GetTextureByItemId(int itemId) { return Path(PREFIX_Props, ChapterHelper::IdToImg(itemId)); }
std::string GetTextureByName(std::string_view name) { return Path(PREFIX_Props, name); }
std::string GetBigHeadIconByItemId(int itemId) { return Path(PREFIX_BigHeadIco, itemId); }
std::string GetBigHeadIconByName(std::string_view name) { return Path(PREFIX_BigHeadIco, name); }
std::string GetBigHeadIconByAwardItemId(const Rec<Award>& award) {
  return Path(PREFIX_BigHeadIco, ChapterHelper::AwardToImg(award));
}
std::string GetSpecialHeadIconByItemId(int itemId) { return Path(PREFIX_SpecialHeadIco, itemId); }
// A special head of 1 or more wins over the ordinary one.
std::string GetShowUserHeadIcon(int head, int headPlus) {
  return headPlus >= 1 ? GetSpecialHeadIconByItemId(headPlus) : GetBigHeadIconByItemId(head);
}
std::string GetHeadIconByItemId(int itemId) { return Path(PREFIX_Head, itemId); }
std::string GetHPHeadIconByItemId(int itemId) { return Path(PREFIX_HP_Head, itemId); }
std::string GetBossIconByItemId(int itemId) { return Path(PREFIX_Boss, itemId); }
std::string GetModuleIconByName(std::string_view name) { return Path(PREFIX_Module, name); }
std::string GetChargeIconByItemId(int id) {
  return Path(id >= 13 && id <= 30 ? "Icos/Charge/" : PREFIX_Charge, id);  // these the program brings along
}
std::string GetSummonBGByItemId(int id) { return Path(PREFIX_SummonBG, id); }
std::string GetBattleDialogueIconByItemId(int id) { return Path(PREFIX_BattleDialogue, id); }
std::string GetTitleIconByTitleName(std::string_view name) { return Path(PREFIX_Title, name); }
// Level 95 gives title 9 and level 150 gives 15. Above that the step is 15 levels: 180 gives 15 +
// 2 = 17, and from 255 on it stays at 22. Negative levels give 0.
std::string GetFaceTitle(int sex, int faceLevel) {
  // One title for every 10 levels, from 150 on for every 15.
  int title = faceLevel <= 150 ? std::clamp(faceLevel / 10, 0, 50) : 15 + std::min((faceLevel - 150) / 15, 7);
  return GetTitleIconByTitleName(Texts::Format("face_{0}_{1}", sex, title));
}
std::string GetEquipIconByName(std::string_view name) { return Path(PREFIX_EquipIco, name); }
std::string GetSkillIconByItemId(int itemId) { return Path(PREFIX_SkillIco, itemId); }
std::string GetSkillIconByName(std::string_view name) { return Path(PREFIX_SkillIco, name); }
std::string GetBigBackground(std::string_view name) { return Path(PREFIX_BigBackground, name); }
std::string GetRoleModelPath(std::string_view name) { return Path("Assets/RoleModel/", name) + ".prefab"; }
// 0 stands for no chosen frame and falls back to background 1001.
std::string GetPlayerHeadBgSmall(int headFrameBg) { return Path("MainBg/", headFrameBg ? headFrameBg : 1001); }
std::string GetPlayerHeadBgBig(int headFrameBg) { return GetPlayerHeadBgSmall(headFrameBg) + "Plus"; }

void DeletChild(const Ref<SceneObject>& parent) {
  if (parent) parent->DestroyChildren();
}
void DeleteGridChild(const Ref<SceneObject>& grid) { DeletChild(grid); }
void DeleteChildFromParent(const Ref<SceneObject>& parent) { DeletChild(parent); }
// The canvas is 960 units wide: 1024 by 768 is 720 units high and gives 180, 2400 by 1080 is 432
// high and gives -108.
int ExtraHeight() { return Screen::Width() ? Screen::Height() * 960 / Screen::Width() - 540 : 0; }
// With 180 extra units and a rate of 2 the object rises by 90. On a wider screen the sign flips
// and it sinks, and GravityBottom does the reverse. The rate must not be 0.
void GravityTop(const Ref<SceneObject>& o, float rate) { MoveUp(o, static_cast<float>(ExtraHeight()) / rate); }
void GravityBottom(const Ref<SceneObject>& o, float rate) { MoveUp(o, static_cast<float>(-ExtraHeight()) / rate); }

// A selected index outside the list turns all tabs brown. Empty entries are skipped but still
// count as positions.
void ChangeButtonSelectState(const std::vector<Ref<Button>>& tabs, int selected) {
  for (size_t i = 0; i < tabs.size(); ++i)
    if (tabs[i]) tabs[i]->SetSprite(static_cast<int>(i) == selected ? "btn_yellow" : "btn_brown");
}

// Goes from pixels to canvas units, then through the root object to world space. Without a root
// the result is the origin.
glm::vec3 ClickPos2UIPos(glm::vec2 pixel) {
  Ref<UIRoot> root = UIRoot::Current();
  return root ? root->Object().ToWorld(glm::vec3(root->ToCanvas(pixel), 0)) : glm::vec3(0);
}
glm::vec3 WorldTransScreen(const glm::vec3& world, const Camera& stage) {
  return ClickPos2UIPos(stage.WorldToScreen(world));
}

// The Ref is taken by value because the coroutine outlives the call: a reference parameter could
// dangle after the wait. It is tested only after the wait, when the effect is about to be
// attached.
Routine LoadGameStartPageEffect(Ref<SceneObject> fxPoint) {
  co_await EndOfFrame();
  constexpr const char* kEffect = "UIPrefab/Login/Prefab_denglujiemian_UI_FX";
  if (fxPoint && Template::Exists(kEffect))
    if (Rec<SceneObject> effect = Template::Load(kEffect)) effect->Clone(fxPoint.get());
}

void LoadGraphicSetting(int level) {
  // A negative stored level ends the call below and leaves the current strategy and quality as
  // they are.
  if (level < 0) level = Preferences::GetInt("graphicSetting", 2);
  if (level < 0) return;
  Global->graphicStrategy = level == 0 ? GraphicLow : level == 1 ? GraphicMiddle : GraphicHigh;
  constexpr SpaceQuality kLow{.sharpness = .6f, .samples = 1, .outlines = false, .shadows = false};
  // Fields not named here keep the defaults of SpaceQuality, which are also what the high level
  // uses in full.
  constexpr SpaceQuality kMiddle{.sharpness = .8f, .samples = 2};
  *spaceQuality = level == 0 ? kLow : level == 1 ? kMiddle : SpaceQuality();
}
void SetTargetFrame(int frames) {
  Window::SetFrameRate(frames < -1 ? Preferences::GetInt("targetFrameRate", 60) : frames);
}

// The two exact shapes are tested first because 2166 and 2000 also lie inside the range from 1778
// to 4630, which would otherwise claim them.
DeviceModel getDeviceModel() {
  int shape = ScreenShape();
  if (shape == 2166) return DeviceModel::IphoneX;
  if (shape == 2000) return DeviceModel::Phone2160;
  return shape >= 1778 && shape <= 4630 ? DeviceModel::Phone2244 : DeviceModel::Default;
}
bool isIphoneX() { return getDeviceModel() == DeviceModel::IphoneX; }

// The last server is looked up by login, so loginID and that entry must be stored before this
// runs. The level is kept as text.
void SetTeamLevel(int level) {
  std::string login = Preferences::GetString("loginID");
  std::string server = Preferences::GetString("zub_last_service" + login);
  Preferences::SetString("zub_service_" + server + "_" + login, std::to_string(level));
}

// Mode 2 takes the height halfway between 1 and full, mode 3 the width two thirds of the way: a
// full scale of 1.6 by 1.3 gives 1.6 by 1.15 and 1.4 by 1. Other modes store 0 by 0, which
// ShowMainBgScale reads as full scale.
void SetMainBgScaleConfig(int mode) {
  glm::vec2 full = Global->MainBgScale;
  glm::vec2 scale(0);
  if (mode == 1) scale = {full.x, 1};
  if (mode == 2) scale = {full.x, (full.y + 1) / 2};
  if (mode == 3) scale = {(2 * full.x + 1) / 3, 1};
  Preferences::SetInt("mainBgMode", mode);
  SetMainBgScaleData(scale.x, scale.y);
}
void SetMainBgScaleData(float x, float y) {
  Preferences::SetFloat("mainBgScaleX", x);
  Preferences::SetFloat("mainBgScaleY", y);
}
// Each axis is judged alone: a stored scale counts only between 0 and 2.5, both excluded. Mode 0
// therefore follows the current MainBgScale, while modes 1 to 3 keep the figures from when they
// were chosen.
glm::vec3 ShowMainBgScale() {
  auto chosen = [](std::string_view key, float full) {
    float scale = Preferences::GetFloat(key);
    return scale > 0 && scale < 2.5f ? scale : full;
  };
  const glm::vec3& full = Global->MainBgScale;
  return {chosen("mainBgScaleX", full.x), chosen("mainBgScaleY", full.y), full.z};
}
}  // namespace GameTool
