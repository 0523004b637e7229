/*
 * Sells a fund once and then pays it back by thresholds on two tracks, one for the player's level
 * and one for the number of buyers. ShowOpenFundsPanel builds both tracks anew at each opening,
 * change of tab, purchase and claim, since the red points need both, while the grid shows the
 * chosen one. A purchase replaces the whole activity info and a claim only its pf. Either is to be
 * stored before the panel is drawn again.
 */
#include "engine/Texts.h"
#include "engine/ui/Toggle.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerFund.h"
#include "features/activities/ActivityItem.h"
#include "features/activities/ActivityPanel.h"
#include "features/activities/AwardPacks.h"
#include "requests/ReqActivity.h"
#include "state/DisplayHelper.h"
#include "ui/Awards.h"
#include "ui/FillGrid.h"
#include "ui/MsgToastController.h"

namespace {
constexpr int kPaysInAll = 10000;  // diamonds, on the player's own track

// A track's rows pay at thresholds: of the player's level, or of how many players have bought the fund.
struct Track {
  int type;  // of its rows in the awards' table
  // Points to the list in PlayerFund of the thresholds already taken, so that one function can
  // serve both tracks.
  List<int> PlayerFund::* taken;
  const char* title;
};
// The two tracks are told apart by address. Pass them on by reference, because a copy of kSelf
// would be treated as the server's track.
const Track kSelf{AwardConfig::TYPE_个人基金, &PlayerFund::receiveSelfLevels,
                  "[956A44]等级达到[-][FF0000]|tag|级[-]\n[956A44]即可领取[-]"};
const Track kServer{AwardConfig::TYPE_全服基金, &PlayerFund::receiveServerLevels,
                    "[956A44]购买人数达到[-][FF0000]|tag|[-]\n[956A44]即可领取[-]"};

// Bought once, it pays on two tracks.
class OpenFundActivity : public ActivityPanel {
 public:
  FIELD(SceneObject, openFundsGrid);
  FIELD(SceneObject, openFundsItem);
  FIELD(Button, openFundsBuyBtn);
  FIELD(SceneObject, openFundsPrice);
  FIELD(Toggle, openFundsTabSelfGet);
  FIELD(Toggle, openFundsTabserverGet);
  FIELDS(Label, lbBuyCount);  // a digit on each
  FIELD(Label, lbDescribe);
  HANDLER(OnClickTopTab);
  HANDLER(OnClickBuyFundsBtn);
  void Open() override { ShowOpenFundsPanel(); }

 private:
  void ShowOpenFundsPanel();
  void ShowPanelAwardList(const Track& track, const List<AwardPack>& packs);
  void Claim(int threshold);
  void ClaimFromServer(int threshold);
  auto Paid();
};
COMPONENT(OpenFundActivity);

// A row can be reached only if the fund is bought and the number is at least its subType: at level
// 30 the row for 30 counts and the row for 31 does not. Without a pf nothing has been taken yet.
List<AwardPack> GetFundData(const FullActivityInfo& info, const List<AwardConfig>& rows, const Track& track) {
  const int number = &track == &kSelf ? UserInstance::UserData()->level : info.serverBaughtFundCount;
  List<AwardPack> packs;
  for (const Rec<AwardConfig>& row : rows)
    packs.push_back(AwardPacks::Of(*row, info.baughtFund && number >= row->subType,
                                   info.pf ? (*info.pf).*track.taken : List<int>()));
  return AwardPacks::InOrder(packs);
}

void OpenFundActivity::ShowOpenFundsPanel() {
  const FullActivityInfo& info = Info();
  const auto self = GetFundData(info, Rows(kSelf.type), kSelf), server = GetFundData(info, Rows(kServer.type), kServer);
  // Only the player's own track is summed, as kPaysInAll covers that one alone. Taken rows of 500
  // and 800 give 1300 received and 8700 still to come.
  int got = 0;
  for (const Rec<AwardPack>& pack : self)
    if (pack->status == Award::ALEADY_GET)
      for (const Rec<Award>& award : pack->awards) got += award->num;
  lbDescribe->SetText("你已经领取了[ff4e00]" + std::to_string(got) + "钻石[-]，\n还可以领取[ff4e00]" +
                      std::to_string(kPaysInAll - got) + "钻石");
  // Zeros in front fill the number up to five digits, so 123 buyers become 00123 and the labels
  // show 0, 0, 1, 2, 3 from the left.
  const std::string count = Texts::Number(info.serverBaughtFundCount, "00000");
  for (size_t i = 0; i < lbBuyCount.size(); ++i) lbBuyCount[i]->SetText(count.substr(i, 1));
  openFundsBuyBtn->SetEnabled(!info.baughtFund);
  openFundsBuyBtn->SetText(info.baughtFund ? "已购买" : "马上购买");
  openFundsPrice->SetActive(!info.baughtFund);
  DisplayHelper::ShowRedPoint(&openFundsTabSelfGet->Object(), AwardPacks::AnyToTake(self));
  DisplayHelper::ShowRedPoint(&openFundsTabserverGet->Object(), AwardPacks::AnyToTake(server));
  // The activity's point covers both tracks, so an award on the hidden tab is announced too.
  Points().hasFundAward = AwardPacks::AnyToTake(self) || AwardPacks::AnyToTake(server);
  // The toggle itself is the record of the chosen tab, so a redraw after a claim stays on the same
  // track.
  if (openFundsTabserverGet->IsOn()) ShowPanelAwardList(kServer, server);
  else ShowPanelAwardList(kSelf, self);
}

void OpenFundActivity::ShowPanelAwardList(const Track& track, const List<AwardPack>& packs) {
  FillGrid<ActivityItem>(openFundsGrid, openFundsItem, packs, [&](ActivityItem& card, const Rec<AwardPack>& pack) {
    const std::string title = Texts::Replace(track.title, "|tag|", std::to_string(pack->id));
    // Claims on the player's own track go straight to the server. Those on the other may go
    // through an advertisement first, hence the different last argument.
    if (&track == &kSelf) card.InitItem(title, "兑换", "兑换", pack, On(this, &OpenFundActivity::Claim), false);
    else card.InitItem(title, "兑换", "兑换", pack, On(this, &OpenFundActivity::ClaimFromServer));
  });
}

void OpenFundActivity::OnClickTopTab() { ShowOpenFundsPanel(); }

void OpenFundActivity::OnClickBuyFundsBtn() {
  // The whole info is replaced, so the purchase, the number of buyers and the fund's record change
  // together.
  auto keep = [](const Rec<FullActivityInfo>& info) { UserInstance::instance->playerExtra->fullActivityInfo = info; };
  ReqActivity().BuyFund(On(this, keep, [this] {
    Toast("成功购买基金");
    ShowOpenFundsPanel();
  }));
}

// Both claims share this reply. Its return type is deduced, so the body has to stand above the
// functions that call it.
auto OpenFundActivity::Paid() {
  auto keep = [](const Rec<PlayerFund>& fund) { Info().pf = fund; };
  return On(this, keep, [this](const Rec<PlayerFund>&, const List<Award>& awards) {
    ShowOpenFundsPanel();
    ShowAwards(awards);
  });
}
void OpenFundActivity::Claim(int threshold) { ReqActivity().ReceiveSelfFund(Paid(), threshold); }
void OpenFundActivity::ClaimFromServer(int threshold) {
  // The reply handler is made only when the request is sent, after the advertisement if there is
  // one.
  if (!ADPlayHelper::IsOpen()) return ReqActivity().ReceiveServerFund(Paid(), threshold);
  ADPlayHelper::CallPlayAD(AdConfig::TYPE_ALL_WELFARE_AD,
                           On(this, [this, threshold] { ReqActivity().ReceiveServerFund(Paid(), threshold); }));
}
}  // namespace
