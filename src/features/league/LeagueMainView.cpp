/*
 * Leads a player without a league to the list or to founding one, and onwards once there is a
 * league. EnterLeague is the common way in, used here when pushed player info brings a league id
 * and by the founding screen after its success.
 */
#include "entities/LeagueDyamicInfo.h"
#include "features/league/LeagueMainController.h"
#include "ui/GotoHelper.h"
#include "ui/ScreenHooks.h"
#include "ui/View.h"

class LeagueMainView : public EasyBaseView<LeagueMainController> {
 public:
  HANDLER(OnClickList);
  HANDLER(OnClickCreate);
  void InitView() override;

 private:
  void GoOn();
};
SCREEN(LeagueMainController, LeagueMainView, PrefabAttr("League/Prefab_LeagueMain", REMOTE));

// Whoever is taken in while he looks at the leagues goes on into his own.
void LeagueMainView::InitView() {
  GlobalManager::instance->eventController->PushPlayerInfoEvent.Add(On(this, &LeagueMainView::GoOn));
}
void LeagueMainView::GoOn() {
  const auto top = UIManager::getCurrUIController();
  // Only this screen and the list are left in this way. With the founding screen on top nothing
  // happens here, as its own reply calls EnterLeague.
  const bool looks = top == controller || dynamic_cast<const LeagueListController*>(top.get());
  if (looks && UserInstance::UserData()->leagueId) LeagueMainController::EnterLeague("已加入家族");
}

namespace {
// The text is taken by value, because the routine goes on after EnterLeague has returned and its
// reference may have ended.
Routine ToLeague(std::string news) {
  co_await NextFrame();
  Toast(news);
  GotoHelper(UIManager::instance().get()).OnClickLeague();
}
}  // namespace
// These screens are gone by then, so the rest of the way runs on the screen manager.
void LeagueMainController::EnterLeague(const std::string& news) {
  UIManager::BackUIMainGameView();
  UIManager::instance()->StartRoutine(ToLeague(news));
}

void LeagueMainView::OnClickList() { Open<LeagueListController>(); }

void LeagueMainView::OnClickCreate() {
  constexpr int kChargePanel = 0;
  const LeagueDyamicInfo& rules = *UserInstance::instance->leagueDyamicInfo;
  const UserData& me = *UserInstance::UserData();
  // Level, diamonds and gold are tested in this order and the first shortage decides the dialog.
  // Having exactly the price is enough.
  if (me.level < rules.createLeagueLv)
    return Dialog().Show(fmt::format("您还不够强大，请提升等级至{}级再来吧", rules.createLeagueLv));
  if (me.diamond < rules.consumeDiamon) {
    const std::string text = fmt::format("创建家族需钻石{0},你的钻石不足{0}，无法创建家族", rules.consumeDiamon);
    return Dialog().ShowChargeDialog(text, kChargePanel, "确定", text);
  }
  if (me.gold < rules.consumeGold)
    return Dialog().Show("", fmt::format("您的金币不足{}，无法创建家族", rules.consumeGold), "购买", "取消",
                         [] { ScreenHooks::buyGold(); }, {});
  Open<CreateLeagueController>();
}
