#include "entities/LeagueDyamicInfo.h"
#include "features/league/LeagueMainController.h"
#include "ui/ScreenHooks.h"
#include "ui/View.h"

class LeagueMainView : public EasyBaseView<LeagueMainController> {
 public:
  HANDLER(OnClickList);
  HANDLER(OnClickCreate);
};
SCREEN(LeagueMainController, LeagueMainView, PrefabAttr("League/Prefab_LeagueMain", REMOTE));

void LeagueMainView::OnClickList() { Open<LeagueListController>(); }

void LeagueMainView::OnClickCreate() {
  constexpr int kChargePanel = 0;
  const LeagueDyamicInfo& rules = *UserInstance::instance->leagueDyamicInfo;
  const UserData& me = *UserInstance::UserData();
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
