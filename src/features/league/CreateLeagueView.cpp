/*
 * Founds a league in two steps within one window: a name and a slogan are entered first, then a
 * guardian is picked, and that pick sends the request. InitView fills both panels at once,
 * OnClickNext checks the texts and swaps the panels, and Choose reads the texts from the input
 * fields again. Only a reply that carries a league leads on into it.
 */
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "engine/ui/InputField.h"
#include "entities/LeagueDyamicInfo.h"
#include "entities/LeagueMonsterConfig.h"
#include "features/league/LeagueMainController.h"
#include "requests/ReqLeague.h"
#include "ui/Frames.h"
#include "ui/View.h"

namespace {
// One guardian among which a new league chooses.
class ChooseMonsterItem : public Component {
 public:
  FIELD(Sprite, element);
  FIELD(Label, powerLabel);
  FIELD(Label, description);
  FIELD(UITexture, head);
  FIELD(Button, chooseBtn);

  void Show(const LeagueMonsterConfig& guardian, Callback<int> choose) {
    constexpr std::pair<const char*, const char*> kPowers[] = {{"", ""},
                                                               {"element_d", "攻击力量"},
                                                               {"element_s", "防御力量"},
                                                               {"element_h", "血量力量"},
                                                               {"element_f", "速度力量"}};
    // Elements 1 to 4 pick a sprite and its caption, so 3 gives "element_h". Entry 0 only fills
    // the place before them; for it and for values out of range both widgets stay as they are.
    if (guardian.element > 0 && guardian.element < static_cast<int>(std::size(kPowers)))
      element->SetName(kPowers[guardian.element].first), powerLabel->SetText(kPowers[guardian.element].second);
    description->SetText(guardian.description);
    head->mainTextureLater(GameTool::GetHeadIconByItemId(guardian.modelId));
    // The id is copied, because the handler runs long after the reference to the guardian has
    // ended.
    chooseBtn->onClick.Set([choose, id = guardian.id](TapArea&) { choose(id); });
  }
};
COMPONENT(ChooseMonsterItem);
}  // namespace

class CreateLeagueView : public EasyBaseView<CreateLeagueController> {
 public:
  FIELD(SceneObject, infoPanel);
  FIELD(SceneObject, monsterPanel);
  FIELD(InputField, nameInput);
  FIELD(InputField, sloganInput);
  FIELD(Label, nameHint);
  FIELD(Label, sloganHint);
  FIELD(Label, diamondLabel);
  FIELD(Label, goldLabel);
  FIELDS(ChooseMonsterItem, monsterItems);
  HANDLER(OnClickNext);
  void InitView() override;

 private:
  void Choose(int guardian);
};
SCREEN(CreateLeagueController, CreateLeagueView, Window, PrefabAttr("League/Prefab_CreateLeague", REMOTE));

void CreateLeagueView::InitView() {
  const LeagueDyamicInfo& rules = *UserInstance::instance->leagueDyamicInfo;
  diamondLabel->SetText(rules.consumeDiamon), goldLabel->SetText(rules.consumeGold);
  nameHint->SetText("最多输入6字"), sloganHint->SetText("最多输入50字");
  const auto& guardians = XmlSysConfig::LeagueMonsterConfig();
  // The shorter list sets the end: with 5 guardians and 4 items, 4 are shown. Items without a
  // guardian are left untouched.
  for (int i = 0; i < std::min(guardians.size(), static_cast<int>(monsterItems.size())); ++i)
    monsterItems[static_cast<size_t>(i)]->Show(*guardians[i], On(this, &CreateLeagueView::Choose));
}

void CreateLeagueView::OnClickNext() {
  const std::string name = nameInput->Text(), slogan = sloganInput->Text();
  // The first check that fails ends the step with its toast. Trimming serves only the test for
  // emptiness; the texts are sent as typed, outer spaces included.
  if (Texts::Trim(name).empty()) return Toast("家族名不能为空!");
  if (GameTool::checkSpecialWord(name)) return Toast("家族名有不规范内容!");
  if (Texts::Trim(slogan).empty()) return Toast("宣言不能为空!");
  if (GameTool::checkSpecialWord(slogan)) return Toast("宣言有有不规范内容!");
  infoPanel->SetActive(false), monsterPanel->SetActive(true);
  Get<WindowFrame>()->SetSize({916, 470}), Get<WindowFrame>()->SetTitle("选择神兽");
}

void CreateLeagueView::Choose(int guardian) {
  auto founded = [](const Rec<League>& league) {
    // Without a league in the reply the window stays open, so another guardian can be picked.
    if (league) LeagueMainController::EnterLeague("创建成功");
  };
  ReqLeague().CreateLeague(On(this, founded), nameInput->Text(), sloganInput->Text(), guardian);
}
