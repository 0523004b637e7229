/*
 * Joins the configured characters with the player's own records into one list and opens the detail
 * screen for whichever is chosen. GetRoleList builds the full list; the filter then splits it into
 * owned and unowned, and each split is followed by a sort and a refill of both grids. The cells
 * keep only an id and a way back to the view, which looks the entry up in the full list. Wishes
 * left in the controller by whoever opened the screen are carried out last, because they need the
 * finished lists.
 */
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Toggle.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "features/characters/RoleController.h"
#include "features/characters/RoleNameRebirthColor.h"
#include "features/characters/RoleShowController.h"
#include "features/collection/HandBookController.h"
#include "state/DisplayHelper.h"
#include "state/Global.h"
#include "state/RoleRedPoint.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/HeadIconItem.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/UIManager.h"

class RoleView : public EasyBaseView<RoleController> {
 public:
  FIELD(SceneObject, roleItem);
  FIELD(SceneObject, roleItemSpist);  // between those that the player has and the others
  FIELD(Grid, grid);
  FIELD(Grid, bottomGrid);
  FIELD(Table, lists);
  FIELD(ScrollView, scrollView);
  HANDLER(OnClickToggle, const UiEvent& e);
  HANDLER(HandBookClick);

  void InitView() override;
  void InitData() override;
  void GetRoleItemThenGoToDetail(int roleId, RoleController::GotoType gotoType);

 private:
  void GetRoleList(const List<PlayerRole>& owned);
  void InitDate();
  void SortMyOwnRoleList();
  void UpdateRoleViewData();
  void OpenAtOnce();
  void TouchCell(int place);

  int index_ = 0;  // of the filter
  List<TempRole> tempRoleList_, myOwnRoleList_, NoOwnRoleList_;
};

namespace {
SCREEN(RoleController, RoleView, PrefabAttr("Role/Prefab_Role", REMOTE), NoBackAppearEffect, PARAM(goToDetailRole),
       PARAM(RoleId));

// Indexed by index_, so its order must match the numbers on the filter toggles. The 0 in front is
// not compared with anything, as InitDate lets everybody through when index_ is 0.
constexpr int kClassOfFilter[] = {0, RoleConfig::ROLE_CLASS_DPS, RoleConfig::ROLE_CLASS_T, RoleConfig::ROLE_CLASS_HEAL,
                                  RoleConfig::ROLE_CLASS_HELP};
constexpr int kLessonOfSecond = 21, kSecondOfLesson = 4;  // the guide taps the second cell to reach this character

class RoleItem : public Component {
 public:
  FIELD(Label, roleName);
  FIELD(Label, roleLevelInfo);
  FIELD(Label, starlabel);
  FIELD(Sprite, starSprite);
  FIELD(Sprite, roleTypeIcon);
  FIELD(Sprite, roleTypeBg);
  FIELD(Sprite, card);
  FIELD(SceneObject, isInBattle);
  FIELD(SceneObject, clipSp);  // over the head of somebody who isn't owned
  FIELD(HeadIconItem, headItem);
  HANDLER(OnTouchRole);

  void Init(RoleView& list, const Rec<TempRole>& entry) {
    list_ = &list, roleId_ = entry->roleId;
    const RoleConfig& row = *entry->roleConfig;
    // An owned character is coloured by the rebirth she has reached, one that isn't owned by the
    // quality in her row. Name and head icon share this grade.
    const int grade = entry->isHave ? entry->rebirth : row.quality;
    isInBattle->SetActive(entry->isInBattle);
    clipSp->SetActive(!entry->isHave);
    if (!entry->isHave) card->SetName("card_faint");
    roleLevelInfo->SetText(fmt::format("{}级", std::max(entry->level, 1)));
    RoleNameRebirthColor::SetDarkColor(*roleName, grade, row.name);
    headItem->SetHeadIcon(row.id, grade);
    starlabel->SetText(row.star);
    starSprite->SetName("star_" + std::to_string(row.starId));
    const bool man = row.sex == RoleConfig::SEX_MAN;
    roleTypeIcon->SetName(std::string(row.isMaster ? "human" : "fairy") + (man ? "_male" : "_female"));
    roleTypeBg->SetName(man ? "Book clip_blue" : "Book clip");
    // The red point is set in either case, with false for somebody who isn't owned or has no
    // record of points.
    auto dots = entry->isHave ? UserInstance::GetRoleRedPoint(row.id) : nullptr;
    DisplayHelper::ShowRedPoint(&Object(), dots && dots->isShowPoint());
  }

 private:
  Ref<RoleView> list_;
  int roleId_ = 0;
};
void RoleItem::OnTouchRole() { list_->GetRoleItemThenGoToDetail(roleId_, RoleController::NON); }
}  // namespace

// The guide's lessons up to 9, and 21, are about this list.
void RoleView::InitView() {
  const auto& guide = UserInstance::Guider();
  // The guide's view is opened only when the step fits. What it taps is a place in the owned list,
  // not an id, so its lessons depend on the order that SortMyOwnRoleList leaves.
  if ((guide.BigStep() <= 9 || guide.IsBigStep(kLessonOfSecond)) && NewbieGuideView::Open())
    NewbieGuideView::Join("roleView", this,
                          {{"OnTouchRole", &RoleView::TouchCell}, {"ClickBack", &RoleView::ClickBack}});
}

void RoleView::InitData() {
  // GetRoleList reads playerExtra again without a check, so it may only be called behind this one.
  if (const auto& extra = UserInstance::instance->playerExtra) GetRoleList(extra->fighters);
  OpenAtOnce();
}

void RoleView::OpenAtOnce() {
  RoleController& opened = *GetController();
  // The flag is cleared before the list is tested, so the wish is used up even when nobody is
  // owned, and a later InitData doesn't jump again. The first entry is the head of the sorted
  // list.
  if (std::exchange(opened.isAutoSelectRole, false) && !myOwnRoleList_.empty())
    GetRoleItemThenGoToDetail(myOwnRoleList_[0]->roleId, opened.gotoType);
  if (std::exchange(opened.goToDetailRole, false)) GetRoleItemThenGoToDetail(opened.RoleId, RoleController::NON);
}

// --- Who is on the list

void RoleView::GetRoleList(const List<PlayerRole>& owned) {
  const List<int>& team = UserInstance::instance->playerExtra->playerDefaultRole->rIds;
  tempRoleList_.clear();
  for (const Rec<RoleConfig>& row : XmlSysConfig::RoleList()) {
    // A row that isn't displayed gets no entry, so even an owned character can't be opened from
    // here without it.
    if (!row->display) continue;
    auto entry = New<TempRole>();
    entry->roleConfig = row, entry->roleId = row->id, entry->roleClass = row->roleClass,
    entry->roleType = row->isMaster;
    entry->isInBattle = team.Contains(row->id);
    entry->role = owned.Find([&](auto& role) { return role->roleId == row->id; });
    // Level and rebirth are copied for the sort and the cells; a newer record shows only after the
    // list has been built again.
    if (entry->role) entry->isHave = 1, entry->level = entry->role->level, entry->rebirth = entry->role->rebirth;
    tempRoleList_.push_back(entry);
  }
  InitDate();
  // Others get the unfiltered list; a change of the filter doesn't write it again.
  Global->g_tempRole = tempRoleList_;
}

void RoleView::OnClickToggle(const UiEvent& e) {
  // The toggle that goes off reports too, and only the one that goes on may set the filter. Its
  // text is the number used as index into kClassOfFilter, so it has to lie between 0 and 4.
  if (!e.on) return;
  index_ = Texts::ToInt(e.text);
  InitDate();
}

void RoleView::InitDate() {
  // Both lists are filled from the full one each time, so going from one filter to another loses
  // nobody.
  myOwnRoleList_.clear(), NoOwnRoleList_.clear();
  for (const Rec<TempRole>& entry : tempRoleList_)
    if (!index_ || entry->roleClass == kClassOfFilter[index_])
      (entry->isHave ? myOwnRoleList_ : NoOwnRoleList_).push_back(entry);
  SortMyOwnRoleList();
  UpdateRoleViewData();
}

void RoleView::SortMyOwnRoleList() {
  // The tuple sorts ascending: false comes before true, which puts the team first, and the minus
  // signs put high rebirth and level first. Within the team, rebirth 3 at level 10 gives -3 and
  // stands before rebirth 2 at level 50 with -2. The id settles ties.
  auto order = [](const Rec<TempRole>& r) { return std::tuple(!r->isInBattle, -r->rebirth, -r->level, r->roleId); };
  std::ranges::sort(myOwnRoleList_, {}, order);
  // For this lesson the sorted order is bent afterwards: the character trades places with whoever
  // is second. With fewer than three owned the order stays as sorted.
  if (!UserInstance::Guider().IsBigStep(kLessonOfSecond) || myOwnRoleList_.size() < 3) return;
  for (Rec<TempRole>& entry : myOwnRoleList_)
    if (entry->roleId == kSecondOfLesson) return std::swap(entry, myOwnRoleList_[1]);
}

void RoleView::UpdateRoleViewData() {
  auto fill = [this](RoleItem& cell, const Rec<TempRole>& entry) { cell.Init(*this, entry); };
  FillGrid<RoleItem>(grid, roleItem, myOwnRoleList_, fill);
  FillGrid<RoleItem>(bottomGrid, roleItem, NoOwnRoleList_, fill);
  roleItemSpist->SetActive(!NoOwnRoleList_.empty());
  // The table is laid out once both grids and the divider have their final contents, and the
  // scroll position is reset last, over the finished layout.
  lists->Reposition();
  scrollView->ResetPosition();
}

// --- What opens from it

void RoleView::GetRoleItemThenGoToDetail(int roleId, RoleController::GotoType gotoType) {
  // Searches the full list, so a character whom the filter hides can still be opened by id. The
  // detail screen, however, receives the two lists as they are filtered now.
  auto entry = tempRoleList_.Find([roleId](auto& e) { return e->roleId == roleId; });
  if (!entry || As<RoleShowController>(UIManager::getCurrUIController())) return;  // a second tap opens no second one
  Open<RoleShowController>([&](auto& detail) {
    detail.myOwnRoleList = myOwnRoleList_, detail.noMyOwnRoleList = NoOwnRoleList_;
    detail.roleConfig = entry->roleConfig, detail.gotoType = gotoType;
    // Handed on once: the exchange clears the wish, so the next character opened from here doesn't
    // inherit it.
    detail.goToRoleSophis = std::exchange(GetController()->goToSophi, false);
  });
}

void RoleView::TouchCell(int place) {
  if (place >= 0 && place < myOwnRoleList_.size())
    GetRoleItemThenGoToDetail(myOwnRoleList_[place]->roleId, RoleController::NON);
}

void RoleView::HandBookClick() { Open<HandBookController>(); }
