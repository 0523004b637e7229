/*
 * Lists the prizes of two draw pools with their chances. When the panel is enabled without data, a
 * routine asks the account service, parses both texts into Prize vectors and shows the ordinary
 * pool. Rows are created in batches: Show clears the grid and adds the first, and a drag that
 * finishes at the end of the list adds the next. The number of rows in the grid is the only record
 * of how far the list has got.
 */
#include "features/shop/DisplayAwardPanel.h"

#include "boot/account/AccountService.h"
#include "boot/account/LoginHelper.h"
#include "engine/Texts.h"
#include "entities/Award.h"
#include "entities/ItemBase.h"
#include "state/Global.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(DisplayAwardPanel);
COMPONENT(LuckyDrawItem);
constexpr size_t kPage = 25;
}  // namespace

std::vector<Prize> Prize::CalculatePrizes(std::string_view text) {
  std::vector<Prize> prizes;
  for (const std::string& entry : Texts::Split(text, ";")) {
    const auto parts = Texts::Split(entry, ",");
    // Entries with fewer than four parts or an unreadable chance are dropped, the rest still
    // count. "1,1200,5,2.5%" gives type 1, goodsId 1200, num 5 and 2.5, with an empty prefix.
    if (parts.size() < 4) continue;
    // Without a percent sign find returns npos and substr keeps the whole part, so "2.5" reads the
    // same as "2.5%".
    const auto chance = Texts::Parse<float>(parts[3].substr(0, parts[3].find('%')));
    if (!chance) continue;
    prizes.push_back({Texts::ToInt(parts[0]), Texts::ToInt(parts[1]), Texts::ToInt(parts[2]), *chance,
                      parts.size() > 4 ? parts[4] : ""});
  }
  return prizes;
}

// The account service names currencies by their negative kind.
void LuckyDrawItem::Init(const Prize& prize) {
  auto award = New<Award>();
  // A goodsId of -3 becomes type 3 with itemId 0, a goodsId of 1200 an item with that id. The type
  // field of the prize plays no part here.
  award->type = static_cast<uint8_t>(prize.goodsId < 0 ? -prize.goodsId : Award::TYPE_ITEM);
  award->itemId = std::max(0, prize.goodsId), award->num = prize.num;
  propItem->Show(award);
  const auto row = Global->GetItemBaseByAward(award);
  propName->SetText(prize.prefixData + (row ? row->name : ""));
  probabiliy->SetText(fmt::format("{}{:g}%", prize.prefixData, prize.probability));
}

// --- The panel

void DisplayAwardPanel::Awake() { scrollView->onDragFinished.Add(On(this, &DisplayAwardPanel::OnDragFinished)); }
// It asks again if no answer came the last time, or the player had closed it before.
void DisplayAwardPanel::OnEnable() {
  if (ord_prizes.empty()) StartRoutine(GetServerListData());
}

Routine DisplayAwardPanel::GetServerListData() {
  auto request = AccountService::Post({{"terminal", Global->terminal},
                                       {"terminalVersion", Global->Version()},
                                       {"method", "queryContractLotteryProbability"},
                                       {"accountType", ::LoginHelper->accountType}});
  while (!request->Done()) co_await NextFrame();
  // Leaving here keeps ord_prizes empty, which is what makes OnEnable ask again.
  if (const std::string error = AccountService::Error(*request); !error.empty()) {
    Toast(AccountService::Explain(error, AccountService::kLoginFailures));
    co_return;
  }
  const Json reply = AccountService::Read(*request);
  ord_prizes = Prize::CalculatePrizes(AccountService::Text(reply, "ordinaryInfo"));
  pro_prizes = Prize::CalculatePrizes(AccountService::Text(reply, "seniorInfo"));
  OnOrdPrizesButtonClick();
}

void DisplayAwardPanel::OnOrdPrizesButtonClick() { Show(ord_prizes, "普通契约奖池"); }
void DisplayAwardPanel::OnProPrizesButtonClick() { Show(pro_prizes, "高级契约奖池"); }
void DisplayAwardPanel::OnCloseDiaplayButtonClick() { Object().SetActive(false); }

void DisplayAwardPanel::Show(const std::vector<Prize>& prizes, const char* title) {
  bigTitle->SetText(title);
  // Points at the member vector itself, not at its elements, so it stays valid when a reply
  // replaces the contents.
  shown_ = &prizes;
  // The old rows must be gone before AddItemToGrid, which counts the children to find where to go
  // on.
  grid->Object().DestroyChildren();
  AddItemToGrid();
  scrollView->ResetPosition();
}

void DisplayAwardPanel::AddItemToGrid() {
  // With 60 prizes the batches are 0 to 25, 25 to 50 and 50 to 60; after that begin equals end and
  // nothing is added. The grid must hold nothing but rows, or the count would skip prizes.
  const size_t begin = grid->Object().Children().size(), end = std::min(shown_->size(), begin + kPage);
  for (size_t i = begin; i < end; ++i) {
    Ref<SceneObject> row = luckyItem->Clone(&grid->Object());
    row->SetActive(true);
    row->Get<LuckyDrawItem>()->Init((*shown_)[i]);
  }
  grid->Reposition();
}
void DisplayAwardPanel::OnDragFinished() {
  // shown_ is null until the first Show, and a drag may finish before the reply is there.
  if (shown_ && scrollView->AtEnd()) AddItemToGrid();
}
