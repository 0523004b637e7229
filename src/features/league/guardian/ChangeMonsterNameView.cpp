/*
 * Renames the guardian for diamonds. The typed name is checked, confirmed in a dialog with the
 * price and then sent; on success the local record is changed, the opener refreshed and the window
 * closed. monsterName carries the name through these steps, since dialog and reply come later than
 * the tap.
 */
#include "engine/Texts.h"
#include "engine/ui/InputField.h"
#include "features/league/guardian/ChangeMonsterNameController.h"
#include "features/league/guardian/LeagueMonsterInfoMgr.h"
#include "requests/ReqLeagueMonster.h"
#include "ui/View.h"

class ChangeMonsterNameView : public EasyBaseView<ChangeMonsterNameController> {
 public:
  FIELD(Label, diamondLabel);
  FIELD(InputField, inputLeagueNameLabel);
  HANDLER(OnClickConfirm);
  void InitView() override { diamondLabel->SetText(kPrice); }

 private:
  static constexpr int kPrice = 300, kLongest = 8;
  void Send();
  void Changed(bool done);
  std::string monsterName;
};
SCREEN(ChangeMonsterNameController, ChangeMonsterNameView, Window,
       PrefabAttr("LeagueMonster/Prefab_ChangeMonsterName", REMOTE), AppearEffect(SHRINK));

void ChangeMonsterNameView::OnClickConfirm() {
  monsterName = GameTool::getSpecialText(inputLeagueNameLabel->Text());
  // Written back so that the player sees the name that will be sent.
  inputLeagueNameLabel->SetText(monsterName);
  const std::string trimmed = Texts::Trim(monsterName);
  if (trimmed.empty()) return Toast("神兽名称输入不能为空,请输入要修改的昵称!");
  // Outer spaces count here because the name is sent with them; the trimmed copy serves the other
  // two checks.
  if (Texts::Length(monsterName) > kLongest) return Toast("神兽名称不能超过8个字");
  if (GameTool::checkSpecialWord(trimmed)) return Toast("神兽名称有违规词汇!");
  Dialog().Show("", fmt::format("更换名称需要{}钻石，是否确定更换？", kPrice), On(this, &ChangeMonsterNameView::Send),
                {});
}
void ChangeMonsterNameView::Send() {
  ReqLeagueMonster().ChangeName(On(this, &ChangeMonsterNameView::Changed), monsterName);
}
void ChangeMonsterNameView::Changed(bool done) {
  Toast(done ? "昵称修改成功" : "昵称修改失败");
  if (!done) return;
  // Goes before refreshCallBack, so that whoever redraws from this record finds the new name.
  LeagueMonsterInfoMgr::instance->leagueMonster->name = monsterName;
  GetController()->refreshCallBack();
  ClickBack();
}
