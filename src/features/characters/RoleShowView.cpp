/*
 * Runs the screen of one character: her model, data, equipment, tabs and red points, and the steps
 * of the newbie guide. InitView chooses the list for the arrows, shows the character and then
 * follows the jump that the opener asked for. A change of character goes through ShowCharacter,
 * which refreshes isHave_ before the parts that depend on it. A change of tab ends in ShowTab,
 * which keeps tabIndex_ and the controller's openTab in step. Tabs from Ring on, the equipment
 * panel and the experience panel open only for a character whom the player has.
 */
#include "features/characters/RoleShowView.h"

#include "assets/FashionModels.h"
#include "engine/Texts.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "features/characters/EquipmentPanel.h"
#include "features/characters/ExperiencebottlePanel.h"
#include "features/characters/Fashion.h"
#include "features/characters/PlayerProperty.h"
#include "features/characters/RoleNameRebirthColor.h"
#include "features/characters/SkillShow.h"
#include "state/DisplayHelper.h"
#include "state/EventController.h"
#include "state/GlobalManager.h"
#include "state/RoleRedPoint.h"
#include "state/UserInstance.h"
#include "ui/NewbieGuideView.h"
#include "ui/UIManager.h"

namespace {
SCREEN(RoleShowController, RoleShowView, PrefabAttr("RoleShow/Prefab_RoleShow", REMOTE));

constexpr float kRedPoints = 2;  // seconds between two looks at them
}  // namespace

void RoleShowController::reClickRebirthToggle() {
  if (view) view->Jump(RoleController::GRADE);
}

void RoleShowView::InitView() {
  // The tabs get their links before ShowCharacter below calls Init on one of them.
  for (auto& tab : tabList) tab->roleShow = this, tab->roleModel = roleModelShow;
  // Keeps the order of the slots, so that slot 1 is the first place for
  // PlayEquipmentUpLevelEffect.
  for (auto& slot : equpment) roleModelShow->eqpEffectPos.push_back(&slot->Object());
  // Comes before ShowCharacter, which needs the list and the place in it to know who is current.
  ChooseList();
  JoinGuide();
  // First after one second, then at the interval of kRedPoints.
  Invoke(&RoleShowView::UpdateRedPointInfo, 1, kRedPoints);
  GlobalManager::instance->eventController->PushFighterUpdateEvent.Add(On(this, &RoleShowView::ShowModelInfo));
  RoleShowController& opened = *GetController();
  // ShowCharacter opens the tab it finds here, so the last one comes back before any jump.
  tabIndex_ = opened.openTab;
  ShowCharacter();
  // The request is taken out as it is read, so it works once and a later opening goes by openTab.
  // The jump to the ring comes last and wins if both are set.
  Jump(std::exchange(opened.gotoType, RoleController::NON));
  if (std::exchange(opened.goToRoleSophis, false)) Jump(RoleController::SOPHI);
}

void RoleShowView::InitData() {
  ShowTopBar();
  // Compares with what the screen last showed, so the model is loaded again only when ownership
  // has changed.
  if (isHave_ != static_cast<bool>(UserInstance::MyRole(CurrentRole()->id))) ShowCharacter();  // she has just come
}

// The arrows step through those that the player has, or through the others; from the book through all of them.
void RoleShowView::ChooseList() {
  const RoleShowController& opened = *GetController();
  auto placeIn = [&](const List<TempRole>& list) {
    for (int i = 0; i < list.size(); ++i)
      if (list[i]->roleId == opened.roleConfig->id) return i;
    // Tells "not on this list" apart from place 0; the choice below depends on it.
    return -1;
  };
  // A filled tempList goes first, then the list of owned characters if she is on it, and otherwise
  // the list of the others.
  showRoleList_ = !opened.tempList.empty()             ? opened.tempList
                  : placeIn(opened.myOwnRoleList) >= 0 ? opened.myOwnRoleList
                                                       : opened.noMyOwnRoleList;
  // Turns -1 into 0, which is also the place of the entry that an empty list gets below.
  index_ = std::max(placeIn(showRoleList_), 0);
  if (showRoleList_.empty()) {  // a character who is on no list stands for herself
    auto entry = New<TempRole>();
    entry->roleConfig = opened.roleConfig, entry->roleId = opened.roleConfig->id;
    showRoleList_.push_back(entry);
  }
}

// --- The character

void RoleShowView::Next() { Step(1); }
void RoleShowView::Previous() { Step(-1); }
void RoleShowView::Step(int by) {
  const int count = showRoleList_.size();
  if (count < 2 || !clicks.Pass()) return;
  // Adding count keeps the remainder from going negative: from 0 by -1 in a list of 5 gives 4.
  index_ = (index_ + by + count) % count;
  // Read before ShowCharacter, because that reaches ShowTab, which closes the equipment panel.
  const int slot = Property()->ShownSlot();  // stays open for the next one
  ShowCharacter();
  // Slot 0 means that none was open. A character whom the player lacks gets no panel.
  if (slot && isHave_) Property()->SetEquipmentInfoShow(slot);
}

void RoleShowView::ShowCharacter() {
  GetController()->roleConfig = CurrentRole();
  isHave_ = static_cast<bool>(UserInstance::MyRole(CurrentRole()->id));
  // Relies on the tabs for owned characters standing together from Ring to Strengthening.
  for (int i = Ring; i <= Strengthening; ++i) toggleList[static_cast<size_t>(i)]->Object().SetActive(isHave_);
  ShowModelInfo();
  SetRedPoint();
  SetModel();
  // Falls back to the first tab if none was open or if the last one isn't for a character the
  // player lacks.
  const int tab = tabIndex_ < 0 || (!isHave_ && tabIndex_ >= Ring) ? Attributes : tabIndex_;
  // Without this ShowTab would return early on an unchanged index, and the tab would go on showing
  // the character before.
  tabIndex_ = -1;
  SetTab(tab);
}

// Also runs on PushFighterUpdateEvent, so it refreshes texts, icons and slots but leaves the model
// alone, which would otherwise load again at each update.
void RoleShowView::ShowModelInfo() {
  const RoleConfig& row = *CurrentRole();
  Rec<PlayerRole> role = UserInstance::MyRole(row.id);
  const int grade = role ? role->rebirth : row.quality;
  roleName->SetText(row.name + RoleNameRebirthColor::Suffix(grade));
  roleName->SetColour(RoleNameRebirthColor::GetRoleNameColorByRebirth(grade));
  roleLevel->SetText(role ? fmt::format("Lv.{}", role->level) : "");
  starIcon->SetName(fmt::format("element_{}", row.element));
  attributeIcon->SetName(fmt::format("class_{}", row.roleClass));
  roleClassSp->SetName(row.isMaster ? "human" : "fairy");
  sexIcon->SetName(row.sex == RoleConfig::SEX_MAN ? "male" : "female");
  bianshenWord->SetText(row.isMaster ? "变身" : "解封");
  for (int type = 1; const auto& slot : equpment) {
    // Owned equipment shows at least level 1, even where LevelOf gives 0; a character the player
    // lacks passes 0.
    slot->Show(row, type, role ? std::max(EquipSlot::LevelOf(row.id, type), 1) : 0);
    ++type;
  }
}

void RoleShowView::SetModel() {
  const Rec<RoleConfig>& row = CurrentRole();
  Rec<PlayerRole> role = UserInstance::MyRole(row->id);
  // Set before the loading, which drops a model whose id isn't that of the current config.
  roleModelShow->SetModelConfig(row);
  // An owned character wears her chosen garment, another one the model named after her id, such as
  // "M12" for 12.
  roleModelShow->LoadRoleModel(row->id, role ? FashionModels::GetGarmentModleName(*role) : fmt::format("M{}", row->id));
}

// --- The tabs

void RoleShowView::GoToOtherPanel(const UiEvent& e) {
  // A toggle that goes off reports here too; only the one that goes on opens a tab.
  if (!e.on) return;
  for (int i = 0; i < static_cast<int>(toggleList.size()); ++i)
    if (&toggleList[static_cast<size_t>(i)]->Object() == e.source.get()) ShowTab(i);
}

void RoleShowView::SetTab(int index) {
  // ShowTab is called directly instead of through the toggle's event, so the tab also opens when
  // its toggle was on already.
  toggleList[static_cast<size_t>(index)]->SetQuietly(true);
  ShowTab(index);
}

void RoleShowView::ShowTab(int index) {
  if (tabIndex_ == index) return;
  tabIndex_ = GetController()->openTab = index;
  // Each real change of tab closes the equipment panel, so callers that want it open must ask for
  // it after SetTab.
  Property()->CloseEquipmentInfo();
  for (int i = 0; i < static_cast<int>(tabList.size()); ++i)
    if (i != index) tabList[static_cast<size_t>(i)]->Object().SetActive(false);
  RoleTab& tab = *tabList[static_cast<size_t>(index)];
  tab.Object().SetActive(true);
  tab.Init(CurrentRole(), isHave_);
  ShowTopBar();
}

void RoleShowView::ShowTopBar() {
  if (tabIndex_ < 0) return;  // none is open yet
  StaticModelController::SetLabelState(tabList[static_cast<size_t>(tabIndex_)]->TopBar());
}

void RoleShowView::Jump(RoleController::GotoType gotoType) {
  static const std::map<RoleController::GotoType, int> kTabs{
      {RoleController::SKILL, Skills},         {RoleController::SOPHI, Ring},  {RoleController::FASHION, Garments},
      {RoleController::SHIFT, Transformation}, {RoleController::GRADE, Grade}, {RoleController::RELATION, Relations},
      {RoleController::STRONG, Strengthening}};
  if (gotoType == RoleController::EQUIP) return ToucEquipment();
  if (gotoType == RoleController::LEVELUP) return TouchExp();
  // NON isn't in the table and leaves the tab as it is. Tabs from Ring on are refused for a
  // character the player lacks.
  auto tab = kTabs.find(gotoType);
  if (tab != kTabs.end() && (isHave_ || tab->second < Ring)) SetTab(tab->second);
}

// --- Her equipment stands beside her, the panel that raises it on the first tab

Ref<PlayerProperty> RoleShowView::Property() const { return TabOf<PlayerProperty>(Attributes); }

void RoleShowView::OnToucEquipment(const UiEvent& e) {
  const int type = Texts::ToInt(e.text);
  if (!isHave_) return;
  // A second touch on the same slot closes its panel. This is tested before SetTab, which may
  // itself close the panel and lose the answer.
  if (Property()->ShownSlot() == type) return Property()->CloseEquipmentInfo();
  SetTab(Attributes);
  Property()->SetEquipmentInfoShow(type);
}

// Slots count from 1, so type 0 takes the mark off all of them.
void RoleShowView::ChooseSlot(int type) {
  for (int i = 0; i < static_cast<int>(equpment.size()); ++i)
    equpment[static_cast<size_t>(i)]->SetChosen(i + 1 == type);
}

void RoleShowView::ToucEquipment() {
  if (!isHave_) return;
  SetTab(Attributes);
  Property()->SetEquipmentInfoShow(1);
}
void RoleShowView::TouchExp() {
  if (!isHave_) return;
  SetTab(Attributes);
  Property()->ShowExperience(true);
}

// --- Red points

void RoleShowView::UpdateRedPointInfo() {
  if (!isHave_) return;
  auto dots = UserInstance::GetRoleRedPoint(CurrentRole()->id);
  // Done before SetRedPoint, so that the garments mark goes while its tab is open.
  if (dots && tabIndex_ == Garments) dots->isShowFashionRedPoint = false;  // seen
  SetRedPoint();
}

void RoleShowView::SetRedPoint() {
  static const RoleRedPoint kNone;
  // A character the player lacks, or one without a record, falls back to kNone.
  const Rec<RoleRedPoint> own = isHave_ ? UserInstance::GetRoleRedPoint(CurrentRole()->id) : nullptr;
  const RoleRedPoint& dots = own ? *own : kNone;
  auto show = [this](int tab, bool on) {
    DisplayHelper::ShowRedPoint(&toggleList[static_cast<size_t>(tab)]->Object(), on);
  };
  const Rec<PlayerRole> role = UserInstance::MyRole(CurrentRole()->id);
  // This mark is worked out from the character herself and not read from her record like those of
  // the other tabs.
  show(Attributes, role && PlayerProperty::CanRise(*role));
  show(Skills, dots.isShowSkillRedPoint()), show(Garments, dots.isShowFashionRedPoint);
  show(Transformation, dots.isShowHenshinRedPoint), show(Grade, dots.isShowChangelifeRedPoint);
  // equipRedPoint holds slot numbers from 1: with 2 and 5 in it, the slots at index 1 and 4 are
  // marked.
  for (int i = 0; i < static_cast<int>(equpment.size()); ++i)
    DisplayHelper::ShowRedPoint(&equpment[static_cast<size_t>(i)]->Object(),
                                std::ranges::count(dots.equipRedPoint, i + 1) > 0);
}

// --- The newbie guide

void RoleShowView::JoinGuide() {
  auto tab = [](int index) { return [index](RoleShowView* view) { view->SetTab(index); }; };
  auto raise = [](auto step) {  // and the next lesson comes when its effects have shown
    // The step is captured by value, because the function returned here outlives the call of
    // raise.
    return [step](RoleShowView* view, int seconds) {
      step(*view);
      view->StartRoutine(view->WaitForGuide(seconds));
    };
  };
  NewbieGuideView::Join(
      "roleShowView", this,
      {{"ToucEquipment", &RoleShowView::ToucEquipment},
       {"ToucSkillTab", tab(Skills)},
       {"TouchFashion",
        [](RoleShowView* view) {
          // The tab is opened first, so that it has been set up for the current character before
          // its own step runs.
          view->SetTab(Garments);
          view->TabOf<Fashion>(Garments)->SkipWhatIsDone();
        }},
       {"TouchRELATION", tab(Relations)},
       {"TouchSHIFT", tab(Transformation)},
       {"TouchSophTab", tab(Ring)},
       {"TouchGRADE", tab(Grade)},
       {"TouchStrong", tab(Strengthening)},
       {"TouchExp", &RoleShowView::TouchExp},
       {"BuyFashion", [](RoleShowView* view) { view->TabOf<Fashion>(Garments)->Buy(); }},
       {"DressFashion", [](RoleShowView* view) { view->TabOf<Fashion>(Garments)->Dress(); }},
       {"UpgradeEquopment", raise([](RoleShowView& v) { v.Property()->Equipment().OnClickUpLevel(); })},
       {"UpgradeAllEquipment", raise([](RoleShowView& v) { v.Property()->Equipment().OnClickUpLevelAll(); })},
       {"UpgradeSkill", raise([](RoleShowView& v) { v.TabOf<SkillShow>(Skills)->UpgradeFirst(); })},
       {"UpgradeRoleFiveLevel", raise([](RoleShowView& v) { v.Property()->Bottles().OnClickLevelUpFive(); })},
       {"ClickBack", &RoleShowView::ClickBack},
       {"ClickHome", &RoleShowView::ClickHome}});
}

Routine RoleShowView::WaitForGuide(int seconds) {
  co_await Seconds(seconds);
  // Asked only after the wait, since the guide may have been opened in the meantime.
  if (!NewbieGuideView::Shows()) NewbieGuideView::Open();
}
