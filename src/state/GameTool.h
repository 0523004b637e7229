#pragma once
#include <glm/glm.hpp>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/SceneObject.h"
#include "state/DateTime.h"

struct Award;
struct Pack;
class Button;
class Camera;

// How the game shows its values: short numbers, times, names, and the paths of pictures and models; and small services
// for layout and device. What needs loaded content adds its own functions to this namespace in its own header.
namespace GameTool {

// --- Numbers
std::string DisplayValue(int64_t value);          // 9999, 1.23万, 150万, 1.235亿
std::string DisplayValueResource(int64_t value);  // of an amount to spend: 12345, 5万, 12.35万
std::string GetDisplaySize(int64_t bytes);        // 512B, 20KB, 1.50MB

// --- Times. A server time is in milliseconds since 1970 and shows on the UTC+8 clock.
int64_t TimeStamp();  // the device clock in whole seconds since 1970
DateTime GetUTCStart();
DateTime GetNowTime(int64_t serverMs);
std::string GetTimeStr(int64_t serverMs);  // 2024年05月01日20时30分
std::string GetActivityDisplayTime(int64_t startMs, int64_t endMs);
std::string GetLocalTodayString();               // 20240501, by the device
std::string DisplayTimeCountdown(TimeSpan t);    // 02:30:05, 3天 02:30:05
std::string ShowTimeSpanReadable(TimeSpan ago);  // 刚刚, 5分钟前, 3小时前, 2天前

// --- Names
std::string GetElementNameById(int id);               // 地 水 火 风 for 1 to 4
std::string GetPhaseStrByPhase(int quality);          // 白色 … 金色 for 0 to 5
std::string GetClassStrByClass(int roleClass);        // 攻击 防守 辅助 治疗 for 1 to 4
std::string GetXmlNameByPath(std::string_view path);  // what follows the last "/"
std::string Md5(std::string_view text);               // 32 lower-case hexadecimal digits

// --- Items, furniture and prices: empty, 0 or false for an unknown id
std::string GetNameByItemId(int itemId);
bool isDoll(int itemId);                             // furniture that is a doll
int GetFuncMallDataByKey(const std::string& key);    // a price of the function table
int GetFurnitureFace(int id, int level);             // its charm
int GetBagPropNumById(int id);                       // how many the player has
std::unordered_map<int, Rec<Pack>> SnapBagToDict();  // the bag's stacks by item

// --- Pictures and models. The loaders add their own root.
constexpr std::string_view PREFIX_BigHeadIco = "bundle/Icos/BigHeadIco/";
constexpr std::string_view PREFIX_SpecialHeadIco = "bundle/Icos/RoleCardHead/";
constexpr std::string_view PREFIX_EquipIco = "bundle/Icos/EquipIco/";
constexpr std::string_view PREFIX_SkillIco = "bundle/Icos/SkillIco/";
constexpr std::string_view PREFIX_Props = "bundle/Icos/Props/";
constexpr std::string_view PREFIX_Head = "bundle/Icos/HeadIco/";
constexpr std::string_view PREFIX_HP_Head = "bundle/Icos/HPHeadIco/";
constexpr std::string_view PREFIX_Boss = "bundle/Icos/Boss/";
constexpr std::string_view PREFIX_Module = "bundle/Icos/Module/";
constexpr std::string_view PREFIX_Charge = "bundle/Icos/Charge/";
constexpr std::string_view PREFIX_SummonBG = "bundle/Icos/SummonBG/";
constexpr std::string_view PREFIX_BattleDialogue = "bundle/Icos/BattleDialogue/";
constexpr std::string_view PREFIX_Title = "bundle/Icos/Title/";
constexpr std::string_view PREFIX_BigBackground = "bundle/BigBackground/";

std::string GetTextureByItemId(int itemId);  // the icon of an item: fragments and others share one
std::string GetTextureByName(std::string_view name);
std::string GetBigHeadIconByItemId(int itemId);
std::string GetBigHeadIconByName(std::string_view name);
std::string GetBigHeadIconByAwardItemId(const Rec<Award>& award);
std::string GetSpecialHeadIconByItemId(int itemId);
std::string GetShowUserHeadIcon(int head, int headPlus);  // a player's head
std::string GetHeadIconByItemId(int itemId);
std::string GetHPHeadIconByItemId(int itemId);
std::string GetBossIconByItemId(int itemId);
std::string GetModuleIconByName(std::string_view name);
std::string GetChargeIconByItemId(int id);
std::string GetSummonBGByItemId(int id);
std::string GetBattleDialogueIconByItemId(int id);
std::string GetTitleIconByTitleName(std::string_view name);
std::string GetFaceTitle(int sex, int faceLevel);  // the title that a charm level earns
std::string GetEquipIconByName(std::string_view name);
std::string GetSkillIconByItemId(int itemId);
std::string GetSkillIconByName(std::string_view name);
std::string GetBigBackground(std::string_view name);
std::string GetRoleModelPath(std::string_view name);
std::string GetPlayerHeadBgSmall(int headFrameBg);
std::string GetPlayerHeadBgBig(int headFrameBg);

// --- Words that players may not use. The server decides; the client's own list is empty.
inline bool checkSpecialWord(std::string_view) { return false; }
inline std::string getSpecialText(std::string_view text) { return std::string(text); }

// --- Scene objects. A grid lays itself out anew by itself.
void DeleteGridChild(const Ref<SceneObject>& grid);
void DeletChild(const Ref<SceneObject>& parent);
void DeleteChildFromParent(const Ref<SceneObject>& parent);
int ExtraHeight();  // how many canvas units the screen is taller than 16:9; below 0 when it is wider
// On a taller or wider screen, moves the object up (down) by this height / rate.
void GravityTop(const Ref<SceneObject>& o, float rate);
void GravityBottom(const Ref<SceneObject>& o, float rate);

void ChangeButtonSelectState(const std::vector<Ref<Button>>& tabs, int selected);

// Where to put an interface object (SetPosition) so that it lies at a point of the screen, or over a point of the stage.
glm::vec3 ClickPos2UIPos(glm::vec2 pixel);
glm::vec3 WorldTransScreen(const glm::vec3& world, const Camera& stage);

Routine LoadGameStartPageEffect(Ref<SceneObject> fxPoint);  // the login page's effect, from the next frame on

// --- Device and settings
void LoadGraphicSetting(int level);  // 0 low, 1 middle, 2 high; below 0 the stored choice
void SetTargetFrame(int frames);     // per second; -1 is the display's own, below that the stored choice
enum class DeviceModel { Default, IphoneX, Phone2160, Phone2244 };
DeviceModel getDeviceModel();  // by the screen's shape
bool isIphoneX();
void SetTeamLevel(int level);  // keeps the level beside the last server, for the list of servers

// The scale of the hub's background.
void SetMainBgScaleConfig(int mode);  // 0 to 3, as the settings offer them
void SetMainBgScaleData(float x, float y);
glm::vec3 ShowMainBgScale();
}  // namespace GameTool
