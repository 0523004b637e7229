/*
 * Shows the first of the ranking as a model with name and likes, and lets the player like him. The
 * controller creates the window, starts the query and shows the window; GetFirst fills it once the
 * answer comes. A like goes out with the id from that answer, and its reply brings the new count
 * and the awards.
 */
#include "engine/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "entities/Award.h"
#include "entities/DailyInfo.h"
#include "features/pvp/ranks/NumberOneController.h"
#include "requests/ReqRank.h"
#include "requests/ReqSuperPvp.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/MessageController.h"
#include "ui/ModelAnchor.h"
#include "ui/StageView.h"

class NumerOneView : public EasySmallView {
 public:
  FIELD(StageView, stage);
  FIELD(Label, NameLabel);
  FIELD(Label, NumLabel);
  FIELD(Button, btn);
  FIELD(SceneObject, tweenGo);
  HANDLER(OnClickLike);
  HANDLER(Close);

  void Init() { ReqRank().QueryFirstRank(On(this, &NumerOneView::GetFirst)); }

 private:
  void GetFirst(const std::string& info);
  void CallBackSupport(const List<Award>& awards, int32_t times);
  // Stays 0 until the answer has come, and OnClickLike does nothing so long.
  int64_t playerId = 0;
  bool liked = false;
};
POPUP(NumerOneView);

void NumberOneController::ShowNumberOnePanel() {
  CreateViewAysc("NumberOne/Prefab_NumberOneView", On(this, [this](const Ref<NumerOneView>& view) {
                   view->Init();
                   ShowWindow();
                 }));
}

// "id,character,name,suit,likes": the name may hold commas, so the last two are taken from the end. Only numbers become part
// of the model's path.
void NumerOneView::GetFirst(const std::string& info) {
  const std::vector<std::string> all = Texts::Split(info, ",");
  if (all.size() < 5) return;
  playerId = Texts::ParseOr<int64_t>(all[0], 0);
  // "7,3,Ann,Lee,2,15" splits into six parts: character 3, suit 2, name "Ann,Lee", 15 likes, and
  // the model "M3S2". With suit 0 it would be "M3". A character that is no number becomes 2.
  const int role = Texts::ParseOr<int>(all[1], 2), suit = Texts::ToInt(all[all.size() - 2]);
  // The name is a player's own text, so markup is off before it is set.
  NameLabel->SetMarkup(false);
  NameLabel->SetText(Texts::Join({all.begin() + 2, all.end() - 2}, ","));
  const std::string name = "M" + std::to_string(role) + (suit ? "S" + std::to_string(suit) : "");
  ModelAnchor::Show(
      stage->Place(),
      {.path = GameTool::GetRoleModelPath(name), .fallbacks = {GameTool::GetRoleModelPath("M2")}, .angles = {0, 0, 0}});
  const Rec<DailyInfo> today = UserInstance::DailyInfo();
  liked = today && today->hasSupport;
  // The number of likes shows only to those who have liked today; others see the invitation.
  NumLabel->SetText(liked ? all.back() : "点赞");
}

void NumerOneView::OnClickLike() {
  if (!playerId) return;
  if (liked) return Dialog().Show("每天只能点赞一次！");
  ReqSuperPvp().SupportFirstRank(On(this, &NumerOneView::CallBackSupport), playerId);
}
void NumerOneView::CallBackSupport(const List<Award>& awards, int32_t times) {
  liked = true;
  NumLabel->SetText(times);
  Object().SetActive(false);  // while what it brought shows
  // Off and on again, so that what runs on activation starts anew when the window returns.
  auto back = [this] { Object().SetActive(true), tweenGo->SetActive(false), tweenGo->SetActive(true); };
  ShowAwards(awards, On(this, back));
}
void NumerOneView::Close() { CloseWindow(); }
