/*
 * Shows a festival's days with their gifts and lets the player claim them. Opening the window sets
 * title and picture from the player's own activity list, then asks the server for the state of
 * each day, and the answer fills the grid. A claim sends the day and names the same request as its
 * follow-up, so the rows are rebuilt from an answer and not changed in place.
 */
#include "engine/Texts.h"
#include "entities/ActivityControl.h"
#include "entities/AwardConfig.h"
#include "entities/AwardPack.h"
#include "entities/FullActivityInfo.h"
#include "entities/PlayerExtra.h"
#include "features/activities/ActivityItem.h"
#include "features/activities/AwardPacks.h"
#include "features/gifts/SignInController.h"
#include "requests/ReqActivity.h"
#include "ui/View.h"

class SignInView : public EasyBaseView<SignInController> {
 public:
  FIELD(UITexture, bg);
  FIELD(Label, title);
  FIELD(SceneObject, AwardGrid);
  FIELD(SceneObject, AwardItem);
  void InitView() override;

 private:
  void ReqSignInPanelData() { ReqActivity().QueryFestivalAward(On(this, &SignInView::ShowSignInPanel)); }
  void ShowSignInPanel(const List<AwardPack>& status);
  void OnClickSignInGetAward(int day) { ReqActivity().GetAward(Claimed(this, &SignInView::ReqSignInPanelData), day); }
};
SCREEN(SignInController, SignInView, Window, PrefabAttr("Activity/Prefab_SignIn", REMOTE), NoStaticTop);

// The activity names the festival's picture; the hub's button shows another one, which stands behind it.
void SignInView::InitView() {
  const PlayerExtra& extra = *UserInstance::instance->playerExtra;
  if (auto festival = extra.activityList.Find([](auto& a) { return a->id == ActivityControl::TYPE_节日福利; })) {
    title->SetText(festival->name);
    // Only the part before the first comma counts: "a.png,b.png" gives "a.png".
    const std::string picture = Texts::Split(festival->description, ",")[0];
    if (!picture.empty()) bg->mainTextureWebLateCache(picture);
  }
  ReqSignInPanelData();
}

// What the gifts are came with the player's activities; the server tells how far each is, in the same order.
void SignInView::ShowSignInPanel(const List<AwardPack>& status) {
  constexpr int kFewest = 2;
  // A shorter answer leaves the grid as it was.
  if (status.size() < kFewest) return;
  List<AwardPack> packs;
  int next = 0;
  for (const Rec<AwardConfig>& row : UserInstance::instance->playerExtra->fullActivityInfo->list) {
    // Only festival rows use up an entry of the answer: with the types festival, other, festival,
    // the third row takes status[1].
    if (row->type != AwardConfig::TYPE_节日活动 || next >= status.size()) continue;
    auto pack = New<AwardPack>();
    pack->id = row->subType, pack->status = status[next++]->status;
    pack->awards = AwardText::stringToAwardList(row->lootInfo);
    // Checked after the entry is taken, so that a day left out here doesn't shift the states of
    // those behind it.
    if (pack->status >= Award::CANNOT_GET && pack->status <= Award::ALEADY_GET) packs.push_back(pack);
  }
  FillGrid<ActivityItem>(AwardGrid, AwardItem, packs, [this](ActivityItem& row, const Rec<AwardPack>& pack) {
    row.InitItem(std::to_string(pack->id), "领取", "[4E3D36]未达到[-]", pack,
                 On(this, &SignInView::OnClickSignInGetAward), false);
  });
  AwardPacks::ScrollToFirst(*AwardGrid, packs);
}
