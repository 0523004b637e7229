/*
 * Asks how many of a pack are to be used or sold and hands the number to a callback. Show stores
 * the price and the callback before it resets the inputer, since ShowCount reads the price when
 * the count changes.
 */
#include "features/shop/UseCountPanel.h"

#include "engine/Template.h"
#include "ui/HoldToRepeat.h"

namespace {
COMPONENT(UseCountPanel);
constexpr int kMany = 10;
}  // namespace

void UseCountPanel::Awake() {
  auto step = [this](int by) {
    // Several steps may arrive at once: three steps of the minus button change the count by -30.
    return On(this, [this, by](int steps) { inputer->OnClickPlusButtonByCount(by * steps); });
  };
  HoldToRepeat::Bind(plusTen, step(kMany));
  HoldToRepeat::Bind(minusTen, step(-kMany), 2);
  inputer->OnUseCountChanged = On(this, &UseCountPanel::ShowCount);
}

void UseCountPanel::Show(const Rec<Pack>& pack, int sellGold, Callback<int> confirmed) {
  sellGold_ = sellGold, confirmed_ = std::move(confirmed);
  Object().SetActive(true);
  title->SetText(sellGold ? "出售" : "使用");
  lbHave->SetText(fmt::format("{}个", pack->goodsCount));
  inputer->Init(pack->goodsId);
  inputer->DoReset();
}

void UseCountPanel::ShowCount(int count) {
  // Enabled from 11 on, so taking ten away leaves at least one.
  minusTen->SetEnabled(count > kMany);
  // Widened before the multiplication: 300000 gold times 10000 pieces is 3000000000, which does
  // not fit into a 32-bit int.
  lbHint->SetText(sellGold_ ? fmt::format("可获得金币：{}", int64_t{sellGold_} * count)
                            : "请选择使用道具数量（长按快速添加）");
}

void UseCountPanel::OnClickConfirm() {
  // Hidden before the callback runs, so a callback that opens the panel again is not undone.
  Object().SetActive(false);
  confirmed_(inputer->useCount);
}
void UseCountPanel::OnClickCancelButton() { Object().SetActive(false); }
