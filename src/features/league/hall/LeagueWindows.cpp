/*
 * Holds the small windows of the hall: appointing, renaming, the declaration, donations and the
 * notice. Each one checks the input locally, sends a request and acts on the answer. Those with a
 * refreshCallBack copy it out of their controller before ClickBack closes the window, and run it
 * or hand it on afterwards. The notice works without one: its text goes through the cache in
 * UserInstance.
 */
#include "features/league/hall/LeagueWindows.h"

#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "engine/ui/InputField.h"
#include "entities/FuncMall.h"
#include "entities/PriceConst.h"
#include "features/league/LeagueInfoMgr.h"
#include "requests/ReqLeague.h"
#include "requests/ReqLeagueMemberMgr.h"
#include "ui/HoldToRepeat.h"
#include "ui/MessageItemController.h"
#include "ui/View.h"

// --- To appoint somebody

class AppointLeaguePositionView : public EasyBaseView<AppointLeaguePositionController> {
 public:
  // Runs parallel to counts: both are read with the same index, so counts must be at least as
  // long.
  FIELDS(Button, positionBtns);
  FIELDS(Label, counts);  // how many hold that office, beside each button
  void InitView() override;

 private:
  std::string Held(int position) const;
};
SCREEN(AppointLeaguePositionController, AppointLeaguePositionView, Window, PrefabAttr("League/Prefab_Appoint", REMOTE));

// Deals offices out to the buttons in rising order, beginning with the deputy for the chief and
// one kind lower, the presbyter, for anybody else. So only the chief is offered a deputy's place.
// Buttons left over after the ordinary member are hidden.
void AppointLeaguePositionView::InitView() {
  const bool isChief = UserInstance::UserData()->title == LeaguePlayer::LEAGUE_MASTER;
  int position = isChief ? LeaguePlayer::LEAGUE_DEPUTY_OWNER : LeaguePlayer::LEAGUE_PRESBYTER;
  for (size_t i = 0; i < positionBtns.size(); ++i, ++position) {
    const bool offered = position <= LeaguePlayer::LEAGUE_MEMBER;
    positionBtns[i]->Object().SetActive(offered), counts[i]->Object().SetActive(offered);
    if (!offered) continue;
    positionBtns[i]->SetText(LeagueInfoMgr::PositionName(position));
    counts[i]->SetText(Held(position));
    auto appointed = On(this, [this](const Rec<LeaguePlayer>&) {
      // Copied first, as the controller that holds it belongs to the window being closed.
      const Callback<> refresh = GetController()->refreshCallBack;
      ClickBack();
      refresh();
    });
    // position is captured by value; the loop goes on changing it, and each button has to keep its
    // own office.
    positionBtns[i]->onClick.Set(
        On(this, [=, this] { ReqLeagueMemberMgr().AppointPosition(appointed, GetController()->playerId, position); }));
  }
}
std::string AppointLeaguePositionView::Held(int position) const {
  const AppointLeaguePositionController& c = *GetController();
  // Ordinary members have no cap in the table below, so their text is the league's own member
  // count.
  if (position == LeaguePlayer::LEAGUE_MEMBER) return LeagueInfoMgr::Members(*LeagueInfoMgr::Instacne->League);
  // Indexed by the position's number, so the order must follow the offices; slot 0 is a filler.
  // With a maxElder of 4 and two players holding position 3 the text is "2/4".
  const int caps[] = {0, 1, c.lmc->maxViceAdmin, c.lmc->maxElder, c.lmc->maxOwner};
  const auto held = std::ranges::count_if(c.leaguePlayers, [&](auto& p) { return p->position == position; });
  return fmt::format("{}/{}", held, caps[position]);
}

// --- To rename the league

class ChangeLeagueNameView : public EasyBaseView<ChangeLeagueNameController> {
 public:
  FIELD(Label, priceLabel);
  FIELD(InputField, nameInput);
  HANDLER(OnClickOK);
  void InitView() override { priceLabel->SetText(PriceConst::CHANGE_LEAGUE_NAME_DIAMON_PRICE); }
};
SCREEN(ChangeLeagueNameController, ChangeLeagueNameView, Window, PrefabAttr("League/Prefab_ChangeLeagueName", REMOTE));

void ChangeLeagueNameView::OnClickOK() {
  constexpr size_t kLongest = 6;
  const std::string name = nameInput->Text();
  if (name.empty()) return Toast("家族名输入不能为空,请输入要修改的昵称!");
  // Length counts characters where name.size() would count bytes: six Chinese characters are 18
  // bytes in UTF-8.
  if (Texts::Length(name) > kLongest) return Toast("家族名不能超过6个字");
  if (GameTool::checkSpecialWord(name)) return Toast("家族名有非法内容!");
  // A failure leaves the window open with the typed name, so the player can try again.
  auto renamed = [this](bool done) {
    Toast(done ? "昵称修改成功" : "昵称修改失败");
    if (!done) return;
    const Callback<> refresh = GetController()->refreshCallBack;
    ClickBack();
    refresh();
  };
  // Carries a copy of the name that passed the checks; typing while the question is open does not
  // alter what is sent.
  auto rename = [=, this] {
    ReqLeague().ChangeLeagueName(On(this, renamed), LeagueInfoMgr::Instacne->LeagueId(), name);
  };
  Dialog().Show("", fmt::format("更换昵称需要{}钻石，是否更换？", int{PriceConst::CHANGE_LEAGUE_NAME_DIAMON_PRICE}),
                On(this, rename), {});
}

// --- Its declaration

class ChangeLeagueSloganView : public EasyBaseView<ChangeLeagueSloganController> {
 public:
  FIELD(InputField, sloganInput);
  HANDLER(OnClickOK);
  void InitView() override {
    const std::string& slogan = LeagueInfoMgr::Instacne->League->slogan;
    // A blank declaration leaves the input as the prefab has it.
    if (!Texts::Trim(slogan).empty()) sloganInput->SetText(slogan);
  }
};
SCREEN(ChangeLeagueSloganController, ChangeLeagueSloganView, Window,
       PrefabAttr("League/Prefab_ChangeLeagueSlogan", REMOTE));

void ChangeLeagueSloganView::OnClickOK() {
  // The checks run before the request, and the same copy of the text is then sent.
  const std::string slogan = sloganInput->Text();
  if (slogan.empty()) return Toast("宣言不能为空,请输入新的宣言!");
  if (GameTool::checkSpecialWord(slogan)) return Toast("宣言中有非法内容,请重新输入!");
  auto changed = [this](bool done, const std::string&) {
    Toast(done ? "修改成功" : "修改失败");
    const Callback<> refresh = GetController()->refreshCallBack;
    ClickBack();
    refresh();
  };
  ReqLeague().ChangeLeagueSlogan(On(this, changed), LeagueInfoMgr::Instacne->LeagueId(), slogan);
}

// --- Donations

class UpgradeLeagueLevelView : public EasyBaseView<UpgradeLeagueController> {
 public:
  FIELD(Label, diamondLabel);
  FIELD(Label, expLabel);
  FIELD(Label, goldLabel);
  FIELD(Label, contributionLabel);
  FIELDS(Button, stepBtns);  // 10, 100 and 1000 more, 10 less
  HANDLER(OnClickUpgrade);
  void InitView() override;

 private:
  void Step(int step);
  void Show();
  // The amount chosen so far. It begins at 10 whatever the player owns, hence the second check in
  // OnClickUpgrade.
  int diamod_ = 10;
  int baseExp_ = 0, baseGold_ = 0, baseContribution_ = 0;  // for each diamond
};
SCREEN(UpgradeLeagueController, UpgradeLeagueLevelView, Window, PrefabAttr("League/Prefab_UpgradeLeague", REMOTE));

// Reads what one diamond yields from the mall's row. An extra of "2,100,1" makes 10 diamonds show
// 20 experience, 1000 gold and 10 contribution. A missing row or part counts as 0 through the
// resize.
void UpgradeLeagueLevelView::InitView() {
  constexpr int kSteps[] = {10, 100, 1000, -10};
  const auto price = XmlSysConfig::ShowFuncMall(FuncMall::LEAGUE_UPGRADE_LEVEL);
  std::vector<int> each = Texts::Ints(price ? price->extra : "");
  each.resize(3);
  baseExp_ = each[0], baseGold_ = each[1], baseContribution_ = each[2];
  // The shorter of the two lists decides, so a prefab with fewer buttons still works; the order of
  // stepBtns must match kSteps.
  for (size_t i = 0; i < std::min(stepBtns.size(), std::size(kSteps)); ++i)
    HoldToRepeat::Bind(stepBtns[i], On(this, [this, step = kSteps[i]](int) { Step(step); }), 1);
  Show();
}
// A step that would go too far is dropped whole, not cut down: at 10 with a balance of 500, +1000
// does nothing and +100 gives 110.
void UpgradeLeagueLevelView::Step(int step) {
  if (diamod_ + step < UserInstance::UserData()->diamond) diamod_ += step, Show();
}
void UpgradeLeagueLevelView::Show() {
  // Widened before multiplying, as 100,000 diamonds at 50,000 each make 5,000,000,000, too much
  // for a 32-bit int.
  diamondLabel->SetText(diamod_), expLabel->SetText(int64_t{diamod_} * baseExp_);
  goldLabel->SetText(int64_t{diamod_} * baseGold_), contributionLabel->SetText(int64_t{diamod_} * baseContribution_);
}
void UpgradeLeagueLevelView::OnClickUpgrade() {
  if (diamod_ < 1) return Dialog().Show("钻石参数错误");
  // Compared with the balance at the moment of the click, which may have changed since the last
  // step.
  if (diamod_ > UserInstance::UserData()->diamond) return Dialog().Show("钻石不足，无法提升家族等级");
  auto risen = [this](const Rec<League>& league) {
    // Without a league in the answer nothing was raised, and the window stays open.
    if (!league) return;
    const std::string text = fmt::format("感谢您提升家族等级经验：[ffd200]{}[-]\n获得家族贡献：[ffd200]{}",
                                         int64_t{diamod_} * baseExp_, int64_t{diamod_} * baseContribution_);
    const Callback<> refresh = GetController()->refreshCallBack;
    ClickBack();
    // The refresh goes along with the message instead of running here.
    GlobalManager::instance->messageItemTextController->Show(text, refresh);
  };
  ReqLeague().UpgradeLeagueLevel(On(this, risen), LeagueInfoMgr::Instacne->LeagueId(), diamod_);
}

// --- The notice

class LeagueNoticeView : public EasyBaseView<LeagueNoticeController> {
 public:
  FIELD(InputField, noticeInput);
  FIELD(Button, editBtn);
  HANDLER(OnClickEdit);
  HANDLER(OnClickOK);
  HANDLER(OnClickCancel);
  void InitView() override;

 private:
  void Edit(bool on);
  void Save();
  void AskToLeave();
  bool editing_ = false;
};
SCREEN(LeagueNoticeController, LeagueNoticeView, Window, PrefabAttr("League/Prefab_LeagueNotice", REMOTE));

void LeagueNoticeView::InitView() {
  // The cached text is shown at once, and a missing one is asked for. The answer may come after
  // the player has begun to write, so it is always cached but put into the input only while nobody
  // is editing.
  if (!UserInstance::IsLeagueNoticeCached())
    ReqLeague().ShowLeagueNotice(On(this, [this](const std::string& text, bool) {
      UserInstance::DoCacheLeagueNotice(text);
      if (!editing_) noticeInput->SetText(text);
    }));
  noticeInput->SetText(UserInstance::instance->cachingNotice);
  const int title = UserInstance::UserData()->title;
  // The chief and the deputies may edit; others just read.
  editBtn->Object().SetActive(title == LeaguePlayer::LEAGUE_MASTER || title == LeaguePlayer::LEAGUE_DEPUTY_OWNER);
  Edit(false);
}
void LeagueNoticeView::Edit(bool on) {
  editing_ = on;
  // The input is enabled before StartTyping, which needs a field that accepts text.
  noticeInput->SetEnabled(on);
  editBtn->SetText(on ? "保存" : "编辑");
  if (on) noticeInput->StartTyping();
}
void LeagueNoticeView::OnClickEdit() {
  if (editing_) Save();
  else Edit(true);
}
void LeagueNoticeView::Save() {
  constexpr size_t kLongest = 140;
  // This copy is checked, sent and cached, so the cache matches what was saved even if the input
  // changes meanwhile. When a check or the request fails, editing goes on.
  const std::string text = noticeInput->Text();
  if (Texts::Length(text) > kLongest) return Toast("不能超过140个字符");
  if (text.empty()) return Toast("内容不能为空");
  if (GameTool::checkSpecialWord(text)) return Toast("文字中有不规范内容,请重新输入!");
  auto saved = [this, text](bool done) {
    if (!done) return;
    Toast("公告保存成功");
    UserInstance::DoCacheLeagueNotice(text);
    Edit(false);
  };
  ReqLeague().EditLeagueNotice(On(this, saved), text);
}
// Reached from both OK and cancel while editing. The unsaved text is given up only after a yes.
void LeagueNoticeView::AskToLeave() {
  Dialog().Show("放弃编辑", "确认要放弃编辑公告内容并关闭本窗口？", On(this, &LeagueNoticeView::ClickBack), {});
}
void LeagueNoticeView::OnClickOK() {
  if (editing_) return AskToLeave();
  // OK reports the notice as read and closes on the answer, whatever it says; cancel closes
  // without reporting.
  ReqLeague().ReadLeagueNotice(On(this, [this](bool) { ClickBack(); }));
}
void LeagueNoticeView::OnClickCancel() {
  if (editing_) AskToLeave();
  else ClickBack();
}
