/*
 * Lists the saved accounts and passes the chosen name to the login panel, which it finds among its
 * parents.
 */
#include "boot/login/SelectAccountPanel.h"

#include "boot/account/AccountModel.h"
#include "boot/login/LoadingButtonView.h"
#include "ui/FillGrid.h"

COMPONENT(SelectAccountPanel);
COMPONENT(MyAccountItem);

LoadingButtonView& SelectAccountPanel::Panel() const { return *Object().GetInParents<LoadingButtonView>(); }

void SelectAccountPanel::ShowFullAccount() {
  Object().SetActive(true);
  InitGrid();
}
void SelectAccountPanel::InitGrid() {
  FillGrid<MyAccountItem>(
      grid, baseItem, AccountModel::LastLoginFirst(),
      [this](MyAccountItem& line, const std::string& slot) { line.Init(this, slot); }, noItem);
}

void SelectAccountPanel::OnSelectItem(const std::string& name) {
  Panel().ChooseAccount(name);
  Object().SetActive(false);
}
// Closing chooses the name that already stands in the input, so its saved password is filled in
// again.
void SelectAccountPanel::OnClosePanel() { OnSelectItem(Panel().inputUserName->Text()); }

// The slot refers to the line's own offsetKey, so it is used before the grid is filled anew. The
// login panel then rereads its list, or its drop-down would still offer the account.
void SelectAccountPanel::Remove(const std::string& slot) {
  AccountModel::Forget(slot);
  InitGrid();
  Panel().InitLoginList();
}

void MyAccountItem::Init(SelectAccountPanel* panel, const std::string& slot) {
  selectAccountPanel = panel, offsetKey = slot;
  nameLabel->SetText(AccountModel::NameIn(slot));
}
void MyAccountItem::OnSelect() { selectAccountPanel->OnSelectItem(nameLabel->Text()); }
void MyAccountItem::OnClickRemove() { selectAccountPanel->Remove(offsetKey); }
