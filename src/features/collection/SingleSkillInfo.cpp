/*
 * Fills one skill row: icon, name, level and text when the skill is open, otherwise a greyed icon
 * and the condition that opens it. Init picks between the two and keeps the skill and its level,
 * which the click handler later passes to the tips pop-up, so Init has to run before a click.
 */
#include "features/collection/SingleSkillInfo.h"

#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "entities/SingleSkillLevel.h"
#include "entities/SkillConst.h"
#include "state/GlobalManager.h"
#include "ui/CommTipsController.h"

namespace {
COMPONENT(SingleSkillInfo);

// The grade from which she knows it, and what stands there before.
struct Opening {
  int rebirth;
  const char* text;
};
constexpr Opening kOpenings[] = {{0, "获得角色开启"},
                                 {2, "[a36e1e]角色晋升[3f92dc]蓝色[-]开启"},
                                 {3, "[a36e1e]角色晋升[a35fd6]紫色[-]开启"},
                                 {5, "[a36e1e]角色晋升[ee7d2b]橙色[-]开启"}};
constexpr size_t kLongest = 52, kShortened = 50;
}  // namespace

void SingleSkillInfo::Init(const Rec<SkillConst>& skill, int lv, int place, int rebirth) {
  skillConst = skill, level = lv;
  const Opening& opening = kOpenings[place];
  // The first skill is open at any grade. Place 2 needs rebirth 3, so with rebirth 2 it stays
  // grey.
  const bool open = place == 0 || rebirth >= opening.rebirth;
  label_name->SetText(skill->name);
  spIcon->InitSkillTexture(std::to_string(skill->id));
  spIcon->textureIco->TurnGray(!open);
  label_lv->SetText(open ? "Lv" + std::to_string(lv) : "");
  label_desc->SetText(open ? Description(*skill, lv) : opening.text);
}

std::string SingleSkillInfo::Description(const SkillConst& skill, int lv) {
  const auto& levels = XmlSysConfig::SkillLevelList();
  // Levels below 1 are looked up as level 1.
  const auto level = levels.find(SingleSkillLevel::GetKey(skill.id, std::max(lv, 1)));
  if (level == levels.end()) return "";
  std::vector<Texts::Value> values;
  for (const std::string& value : Texts::Split(level->second, ",")) values.emplace_back(value);
  std::string text = skill.info + "。" + Texts::FormatAll(skill.effect, values.data(), values.size());
  // Line breaks turn into full stops; the outer replacement merges the pair that arises where a
  // sentence already ended in one.
  text = Texts::Replace(Texts::Replace(text, "\n", "。"), "。。", "。");
  // The marks go before the text is measured, so they take up none of the length below.
  for (const char* mark : {"[-]", "[f763c6]", "[f21126]", "[7fc306]"}) text = Texts::Replace(text, mark, "");
  return Texts::Length(text) > kLongest ? Texts::Part(text, 0, kShortened) + "..." : text;
}

void SingleSkillInfo::OnClickSkillInfo() {
  GlobalManager::instance->commTipsController->ShowSkillTips(skillConst, level);
}
