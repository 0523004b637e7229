/*
 * Fills and opens two pop-ups, one for a list of awards and one for a line of text. A request for
 * awards passes through Fill, which refills the open view, joins the request to one whose prefab
 * is still loading, or starts a load and keeps the request in coming_ until the view is made. The
 * text pop-up keeps no such state: its request travels inside the callback. Each view lays itself
 * out in Show and passes its stored callback to Answer when a button is tapped.
 */
#include "ui/MessageItemController.h"

#include "entities/Pack.h"
#include "net/Log.h"
#include "state/DataHelper.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessageItemView.h"
#include "ui/PropItem.h"

class MessageItemTextView : public AnsweredView {
 public:
  FIELD(Label, infoLabel);
  FIELD(Transform, fx);
  Callback<> actionOK;

  void Show(const std::string& content) {
    Log::i(content);
    Open(UIManager::kObtainedDepth);
    infoLabel->SetText(content);
    fx->SetActive(false);
    Invoke(&MessageItemTextView::Shine, kBeforeEffect);
  }
  void Shine() { fx->SetActive(true); }
  HANDLER(ClickOK);

 private:
  static constexpr float kBeforeEffect = 0.3f;
};

POPUP(MessageItemView, OverAll, AppearEffect(SHRINK, true));
POPUP(MessageItemTextView, OverAll, AppearEffect(SHRINK, true));

namespace {
constexpr int kOneRow = 4, kTwoRows = 8;
constexpr float kTop = 126;  // of the paper, which grows downwards
constexpr float kFrame = 46, kLowHeight = 106, kHighHeight = 206;
constexpr float kButtonsBelow = 44, kHalfPair = 90;  // from the middle of two buttons to one of them
constexpr int kAdTicket = 88;                        // its item
}  // namespace

// --- Things

void MessageItemView::Show(const List<Award>& awards, bool canDouble) {
  Open(UIManager::kObtainedDepth);
  const List<Award> merged = DataHelper::MergeAward(awards);
  // Rows are counted after merging. Up to four awards give 46 + 106 = 152, five or more give 46 +
  // 206 = 252.
  const float height = kFrame + (merged.size() > kOneRow ? kHighHeight : kLowHeight);
  // Follows the lower edge of the paper: 126 - 152 - 44 = -70 for the low one, -170 for the high
  // one.
  const float buttons = kTop - height - kButtonsBelow;
  bg->SetHeight(height);
  // The position is that of the middle, so half the height is taken off to hold the upper edge at
  // kTop.
  bg->Object().SetLocalPosition({0, kTop - height / 2, 0});
  btnOK->SetLocalPosition({canDouble ? -kHalfPair : 0, buttons, 0});
  btnDouble->SetLocalPosition({kHalfPair, buttons, 0});
  FillGrid<PropItem>(grid, goItem, merged, [](PropItem& item, const Rec<Award>& award) { item.Show(award); });
  // Dragging starts with the ninth merged award, as eight fill both visible rows.
  list->SetEnabled(merged.size() > kTwoRows);
  btnDouble->SetActive(canDouble);
  adLabel->SetText(UserInstance::GetCountInPack(kAdTicket));
}
void MessageItemView::ClickOK() { Answer(actionOK); }
void MessageItemView::ClickDouble() { Answer(actionDouble); }

Ref<MessageItemView> MessageItemController::view() const { return goView && goView->MessageEnabled ? goView : nullptr; }

void MessageItemController::Show(const List<Award>& list, Callback<> actionOK) {
  Fill({list, std::move(actionOK), {}, false});
}
void MessageItemController::ShowDoubleAward(const List<Award>& list, Callback<> actionOK, Callback<> actionDouble) {
  Fill({list, std::move(actionOK), std::move(actionDouble), true});
}
void MessageItemController::Fill(Request request) {
  auto fill = [](MessageItemView& view, const Request& r) {
    view.actionOK = r.ok, view.actionDouble = r.twice;
    view.Show(r.awards, r.canDouble);
  };
  if (view()) return fill(*view(), request);
  // Only a load for the present UIManager can be joined. One begun for another scene's is given up
  // here: the lines below overwrite its request and load again. The first test keeps two empty
  // references from counting as a match.
  if (comingTo_ && comingTo_ == UIManager::instance()) return Join(request);
  coming_ = std::move(request), comingTo_ = UIManager::instance();
  CreateViewAysc("Common/Prefab_Messager_Item", On(this, [this, fill](Ref<MessageItemView> made) {
                   // Cleared before filling, so that a request made from now on doesn't join one
                   // that has already been used. The exchange leaves coming_ empty for the next
                   // load.
                   comingTo_ = nullptr;
                   fill(*made, std::exchange(coming_, {}));
                 }));
}
void MessageItemController::Join(const Request& more) {
  // Holds copies of both callbacks and runs them in the order of the requests, so one tap answers
  // everybody who joined.
  auto both = [](Callback<> first, Callback<> second) { return [first, second] { first(), second(); }; };
  for (const auto& award : more.awards) coming_.awards.push_back(award);
  coming_.ok = both(coming_.ok, more.ok), coming_.twice = both(coming_.twice, more.twice);
  // One request with a second button is enough to show it for the whole joined list.
  coming_.canDouble |= more.canDouble;
}
void MessageItemController::CloseWindow() { EasySmallController::CloseWindow(); }

// --- A text

void MessageItemTextView::ClickOK() { Answer(actionOK); }

void MessageItemTextController::Show(const std::string& content, Callback<> actionOK) {
  // Captures by copy, since the view may be made after Show has returned and its arguments are
  // gone.
  auto fill = [=](Ref<MessageItemTextView> view) {
    view->actionOK = actionOK;
    view->Show(content);
  };
  if (goView && goView->MessageEnabled) fill(goView);
  else CreateViewAysc("Common/Prefab_Messager_ItemText", fill);
}
void MessageItemTextController::CloseWindow() { EasySmallController::CloseWindow(); }
