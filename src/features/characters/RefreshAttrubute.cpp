/*
 * Fills one cell from a ring skill or from a slot of the golden lion and switches it between two
 * faces, the attribute and the hole. The Init overloads and InitGoldLion choose the face from the
 * effect id or the level. Where a face is shown, its normal background goes into background_, so
 * that ResetBg can bring it back after SetBgSprite has put another one on.
 */
#include "features/characters/RefreshAttrubute.h"

#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "entities/RingPassiveSkill.h"
#include "entities/RoleLionData.h"
#include "entities/RoleLionDataWithAttr.h"
#include "features/characters/RoleNameRebirthColor.h"
#include "state/UserInstance.h"

namespace {
COMPONENT(RefreshAttrubute);
constexpr float kOutline = 0.5f;
constexpr const char* kLionPower = "-97";
enum Background { Plain = 1, Locked = 2 };
}  // namespace

bool RefreshAttrubute::IsAttribute(const RingPassiveSkill& rps) {
  return rps.effectId != RingPassiveSkill::SKILL_LOCK && rps.effectId != RingPassiveSkill::SKILL_NONE;
}

// A value strictly between 0 and 1 is a fraction and shows as a percentage: 0.125 gives "+12.5%",
// but 1 gives "+1". Ten digits hide the rounding noise of the multiplication, so 0.07 gives "+7%".
std::string RefreshAttrubute::ValueText(double value) {
  return value > 0 && value < 1 ? fmt::format("+{:.10g}%", value * 100) : fmt::format("+{:.10g}", value);
}

// A level of 0 or less, like the initial -1, stands for the player's own level.
int RefreshAttrubute::BindingUserLevel() const { return userLevel_ > 0 ? userLevel_ : UserInstance::UserData()->level; }

void RefreshAttrubute::Init(const Rec<RingPassiveSkill>& rps, int userLevel) {
  // Stored first, because Init(rps) may reach ShowAttribute, which reads it through
  // BindingUserLevel. It also stays in force for later calls without a level.
  userLevel_ = userLevel;
  Init(rps);
}

void RefreshAttrubute::Init(const Rec<RingPassiveSkill>& rps) {
  skill_ = rps;
  if (!rps) {
    // Clears what an earlier skill left, so that IsVeryRare is false for an empty cell.
    rarity_ = 0;
    attr->SetActive(false), hole->SetActive(false);
    ResetBg();
  } else if (IsAttribute(*rps)) ShowAttribute();
  else if (rps->effectId == RingPassiveSkill::SKILL_LOCK) ShowHole("small_lock", "未开启", Locked);
  else ShowHole("small_hole", "已开启", Plain);
}

void RefreshAttrubute::ShowAttribute() {
  attr->SetActive(true), hole->SetActive(false);
  rarity_ = XmlSysConfig::ShowRarityRingConfDataByLvAndType(BindingUserLevel(), skill_->effectId, skill_->val);
  refreshLogo->SetName(std::to_string(skill_->effectId));
  auto name = XmlSysConfig::SophiAttrInfo().find(skill_->effectId);
  // An effect without a name in the table shows an empty text; its icon and value are still set.
  refreshAttType->SetText(name == XmlSysConfig::SophiAttrInfo().end() ? "" : name->second);
  refteshAttNum->SetText(ValueText(skill_->val));
  // For rarities 0 to 3 the outline comes with alpha 0 and stays invisible; for 4 to 7 it comes
  // with 0.5 and is made opaque.
  glm::vec4 outline = RoleNameRebirthColor::GetRoleRingRarityWrapperByQuality(rarity_);
  if (outline.a > 0) outline.a = 1;  // on paper, bright letters need all of it
  for (Label* label : {refreshAttType.get(), refteshAttNum.get()}) {
    label->SetColour(RoleNameRebirthColor::GetRoleRingRarityByQuality(rarity_));
    label->SetOutline({kOutline, outline});
  }
  background_ = Plain;
  ResetBg();
}

void RefreshAttrubute::ShowHole(const char* icon, const std::string& text, int background) {
  rarity_ = 0;
  attr->SetActive(false), hole->SetActive(true);
  holeIco->SetName(icon);
  label_enable->SetText(text);
  background_ = background;
  ResetBg();
}

void RefreshAttrubute::InitGoldLion(const Rec<RoleLionDataWithAttr>& data, const std::string& color) {
  lion_ = data;
  if (!color.empty()) colour_ = color;
  // The level doubles as a state: three special values lead to a hole and return early, other
  // values are shown as a number. The data must be there, as it is read without a test.
  const int level = data->data->lv;
  if (level == RoleLionData::LV_LOCK) return ShowHole("small_lock", "升级到" + colour_ + "色开启", Locked);
  if (level == RoleLionData::LV_DISABLE) return ShowHole("small_lock", "未开放", Locked);
  if (level == RoleLionData::LV_EMPTY) return ShowHole("small_hole", "已开启", Plain);
  attr->SetActive(true), hole->SetActive(false);
  refreshLogo->SetName(kLionPower);
  refteshAttNum->SetText(fmt::format("等级 {}", level));
  background_ = Plain;
  ResetBg();
}

void RefreshAttrubute::SetBgSprite(int index) { bgSprite->SetName(fmt::format("attribute_bg_0{}", index)); }
void RefreshAttrubute::ResetBg() { SetBgSprite(background_); }
void RefreshAttrubute::OnClickBg() { OnClick(*this); }
