/*
 * Compares the guardian's present grade with the next one, or shows the last grade alone, and
 * spends items to raise it. init draws the cost and then the grades from the stored guardian.
 * OnClickInject gets a count through the material and sends it to the server; Raised stores the
 * answer before it runs init again, so that the new grade and its cost are drawn together.
 */
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "engine/ui/ProgressBar.h"
#include "entities/FuncMall.h"
#include "entities/LeagueMonsterBase.h"
#include "entities/LeagueMonsterConfig.h"
#include "features/league/guardian/LeagueMonsterShowView.h"
#include "requests/ReqLeagueMonster.h"
#include "state/ChapterRules.h"
#include "ui/HeadIconItem.h"
#include "ui/View.h"

// The guardian at one grade.
class MonsterBaseInfo : public Component {
 public:
  FIELD(HeadIconItem, headIconItem);
  FIELD(Label, rebirthLabel);
  FIELDS(Label, values);  // attack, defence, speed, hit points

  // Grades count from 0. With 21 names, 20 gives the last one, and 21 or -1 gives an empty text.
  static std::string GetStrNameByLevel(int grade) {
    const auto& names = LeagueMonsterInfoMgr::RebirthInfo;
    return grade >= 0 && grade < static_cast<int>(names.size()) ? names[static_cast<size_t>(grade)] : "";
  }
  void init(int rebirth, int level, const LeagueMonsterConfig& config);
};

// Raises the guardian's grade.
class LeagueMonsterChangeLife : public GuardianPanel {
 public:
  FIELD(SceneObject, topAttr);  // this grade and the next one
  FIELD(SceneObject, maxAttr);  // the last one
  FIELD(MonsterBaseInfo, currentLvMInfo);
  FIELD(MonsterBaseInfo, nextLvMInfo);
  FIELD(MonsterBaseInfo, maxLvMInfo);
  FIELD(Label, procressLabel);
  FIELD(ProgressBar, slider);
  FIELD(GuardianMaterial, material);
  HANDLER(OnClickInject);
  void init() override;

 private:
  void ShowCost();
  void Raised(const Rec<LeagueMonster>& monster);
  // Stays 0 until ShowCost has read a price; OnClickInject uses it as the upper limit.
  int itemCount = 0;  // that the grade takes
};

namespace {
COMPONENT(MonsterBaseInfo);
COMPONENT(LeagueMonsterChangeLife);
}  // namespace

void MonsterBaseInfo::init(int rebirth, int level, const LeagueMonsterConfig& config) {
  headIconItem->setMonsterHeadIcon(config.modelId, rebirth);
  rebirthLabel->SetText(GetStrNameByLevel(rebirth));
  const auto base = ChapterHelper::showMonsterBase(rebirth, level, config);
  if (!base) return;
  const int64_t shown[] = {base->attack, base->defence, base->speed, base->maxhp};
  // Values and labels pair up by position and the shorter list ends the loop, so three labels
  // would leave out the hit points.
  for (size_t i = 0; i < std::min(values.size(), std::size(shown)); ++i)
    values[i]->SetText(GameTool::DisplayValue(shown[i]));
}

void LeagueMonsterChangeLife::init() {
  ShowCost();
  const LeagueMonster& monster = Monster();
  const auto row = XmlSysConfig::FindLeagueMonsterById(monster.monsterId);
  if (!row) return;
  // Grade 19 still has 20 after it. At 20 the sum reaches 21, the number of names, and there is no
  // next grade to compare with.
  const bool last = monster.rebirth + 1 >= static_cast<int>(LeagueMonsterInfoMgr::RebirthInfo.size());
  topAttr->SetActive(!last), maxAttr->SetActive(last);
  if (last) return maxLvMInfo->init(monster.rebirth, monster.level, *row);
  currentLvMInfo->init(monster.rebirth, monster.level, *row);
  nextLvMInfo->init(monster.rebirth + 1, monster.level, *row);
}

void LeagueMonsterChangeLife::ShowCost() {
  const LeagueMonster& monster = Monster();
  const auto price = XmlSysConfig::ShowFuncMall(fmt::format("LEAGUE_MONSTER_JINJIE-{}", monster.rebirth));
  // The text must hold exactly three numbers, of which the second is the item and the third the
  // amount. Otherwise the cost on show and itemCount stay as they were.
  const auto parts = price ? Texts::Ints(price->extra) : std::vector<int>();
  if (parts.size() != 3) return;
  itemCount = parts[2];
  material->Show(parts[1]);
  procressLabel->SetText(fmt::format("{}/{}", monster.rebirthExp, itemCount));
  // The casts keep the fraction, so 30 of 120 gives 0.25; the floor of 1 prevents a division by
  // zero.
  slider->SetValue(static_cast<float>(monster.rebirthExp) / static_cast<float>(std::max(itemCount, 1)));
  if (auto screen = LeagueMonsterShowView::instance(); screen && material->Owned() < 1)
    screen->setRedPoint(LeagueMonsterShowView::ChangeLife, false);
}

void LeagueMonsterChangeLife::OnClickInject() {
  material->Inject("道具数量不足", On(this, [this](int count) {
                     // With itemCount at 50, a choice of 80 sends 50.
                     ReqLeagueMonster().UpgradeMonsterRebirth(On(this, &LeagueMonsterChangeLife::Raised),
                                                              std::min(itemCount, count));
                   }));
}
void LeagueMonsterChangeLife::Raised(const Rec<LeagueMonster>& monster) {
  LeagueMonsterInfoMgr::instance->leagueMonster = monster;
  init();
  GuardianMaterial::Done();
}
