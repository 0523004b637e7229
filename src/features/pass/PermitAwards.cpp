/*
 * Shows what each level of the pass pays and lets the player claim it. A reply with both tracks is
 * stored, fills the rows, sets the red dots and scrolls the list to the row that matters. Claims
 * go to the server, and their pop-up gets a callback that asks for the whole panel again, so a
 * row's state comes from the server and isn't changed here. The same row code also draws the next
 * big award beside the list, which follows the scroll position, and the end of the season is shown
 * with a countdown.
 */
#include "entities/ActivityControl.h"
#include "entities/PlayerExtra.h"
#include "features/activities/Obtained.h"
#include "features/pass/PermitView.h"
#include "requests/ReqPlayerPermit.h"
#include "state/DataHelper.h"
#include "state/TimeHelper.h"
#include "ui/Countdown.h"

// What the levels pay, on the track that everybody has and on the magic one.
namespace {
// The arithmetic for scrolling and for the big award assumes that each row is this wide, so it
// must agree with the row's prefab.
constexpr float kLevelWidth = 93;
// The values index the awards of a row and also go to the server with a claim, so their order
// matters.
enum Track { Ordinary, Magic };

class PermitReward : public Component {
 public:
  FIELD(Button, award);
  FIELD(PropItem, propIcon);
  FIELD(SceneObject, claimed);
  FIELD(SceneObject, lock);
  FIELD(SceneObject, canClaim);
  VALUE(std::string, track, "");  // "_magic" has colours of its own

  // What is reached on a track that is still locked leads to the offer that unlocks it.
  void Show(const PermitAwardInfo& reward, bool unlocked, Callback<> claim, Callback<> unlock = {});
};
COMPONENT(PermitReward);

void PermitReward::Show(const PermitAwardInfo& reward, bool unlocked, Callback<> claim, Callback<> unlock) {
  // A reward can be reached and still not claimable, when its track is locked.
  const bool isReached = reward.status == PlayerPermit::STATUS_可领, can = isReached && unlocked,
             had = reward.status == PlayerPermit::STATUS_已领;
  auto thing = New<Award>();
  thing->type = static_cast<uint8_t>(reward.type), thing->itemId = reward.itemId, thing->num = reward.count;
  propIcon->InitTexture(thing);
  // The suffix belongs to the second branch alone: a claimed magic reward uses "get_magic", but a
  // claimable one uses "canGet" on both tracks.
  award->SetSprite(can ? "canGet" : (had ? "get" : "cannotGet") + track.value);
  claimed->SetActive(had);
  lock->SetActive(!unlocked);
  canClaim->SetActive(can);
  // Cells are shown again after a reload, and old handlers would otherwise fire along with the new
  // one.
  award->onClick.Clear();
  // A reward that is not yet reached, or already claimed, shows its item on a tap instead.
  if (isReached) award->onClick.Add([action = can ? claim : unlock](TapArea&) { action(); });
  else DataHelper::BindOnClickItem(thing, &award->Object());
}
}  // namespace

class PermitLevel : public Component {
 public:
  FIELD(Label, level);
  FIELD(Sprite, lvSprite);
  FIELD(Sprite, reached);  // the line below the levels
  // Indexed by Track, so the prefab must list the ordinary cell first.
  FIELDS(PermitReward, awards);
};
COMPONENT(PermitLevel);

void PermitView::ReqAwardPanelDate() { ReqPlayerPermit().QueryPermitAward(On(this, &PermitView::InitAwardItems)); }

void PermitView::InitAwardItems(const Rec<PlayerPermit>& record, const List<PermitAwardInfo>& ordinaryTrack,
                                const List<PermitAwardInfo>& magicTrack) {
  // Comes first because the rows compare their levels with the player record that this call
  // replaces.
  GetPlayerPermit(record);
  ordinary = ordinaryTrack, magic = magicTrack;
  FillGrid<PermitLevel>(awardGrid, awardItem, ordinary, [this](PermitLevel& row, auto&, int i) { Show(row, i); });
  // Makes UpdateBigAward draw its row anew even for the same level, since the state of the rewards
  // may have changed.
  shownBigAward = 0;
  ScrollToItem(UpdateCurrentItem());
}

void PermitView::Show(PermitLevel& row, int index) {
  const int lv = ordinary[index]->lv;
  const bool isReached = lv <= player->level, isBig = ordinary[index]->isBigAward == 1;
  row.level->SetText(lv);
  row.lvSprite->SetName(isBig ? "lv_gold" : isReached ? "lv_red" : "lv");
  // At level 7 the line is full for levels 1 to 6, half for 7 and empty from 8 on.
  row.reached->SetFillAmount(lv < player->level ? 1 : lv == player->level ? .5f : 0);
  row.awards[Ordinary]->Show(*ordinary[index], true, On(this, [=, this] { Claim(ordinary[index], Ordinary); }));
  // The magic track may be shorter than the ordinary one; its cell is then hidden and its list
  // isn't read.
  row.awards[Magic]->Object().SetActive(index < magic.size());
  if (index < magic.size())
    row.awards[Magic]->Show(*magic[index], player->buySeniorMagicCard == PlayerPermit::BUY_已购买,
                            On(this, [=, this] { Claim(magic[index], Magic); }), On(this, &PermitView::ClickLock));
}

// --- Claims

void PermitView::Claim(const Rec<PermitAwardInfo>& award, int track) {
  ReqPlayerPermit().ReceiveAward(On(this, &PermitView::CallBackLevelGetAward), award->lv, track);
}
void PermitView::OneClickCollection() {
  ReqPlayerPermit().ReceiveAllAward(On(this, &PermitView::CallBackLevelGetAward));
}
void PermitView::CallBackLevelGetAward(const List<Award>& awards) {
  // An empty list opens no pop-up and asks for no reload.
  const auto reload = On(this, &PermitView::ReqAwardPanelDate);
  if (awards.size() == 1) ShowObtained(awards, reload);
  else if (!awards.empty()) ShowAwards(awards, reload);
}
void PermitView::ClickLock() {
  Dialog().Show("", "购买魔法通行证，获取更多超值奖励， 是否前往购买", On(this, &PermitView::ClickBuyPassPort), {});
}

// --- Where the list stands: at the first that can be claimed, else at the next level

int PermitView::UpdateCurrentItem() {
  const bool hasMagic = player->buySeniorMagicCard == PlayerPermit::BUY_已购买;
  int first = 0;
  const auto can = [](const PermitAwardInfo& award) { return award.status == PlayerPermit::STATUS_可领; };
  // Magic rewards count only once the pass is bought, since until then a tap on them leads to the
  // offer. The size check guards a shorter magic list.
  while (first < ordinary.size() && !can(*ordinary[first]) && !(hasMagic && first < magic.size() && can(*magic[first])))
    ++first;
  const bool any = first < ordinary.size();
  clickAwardBtn->Object().SetActive(any);
  ShowDot(Awards, any);
  UserInstance::instance->RedPoint.hasPassportAward = any;
  // Level n stands at index n - 1, so at level 7 with nothing to claim the index 7 is the row of
  // level 8.
  return any ? first : player->level;
}

void PermitView::ScrollToItem(int index) {
  // With 50 levels and a view of 930, 4650 - 930 = 3720 is hidden. Index 10 scrolls to 930 / 3720
  // = 0.25, and index 45 is capped at 1. If all rows fit there is nothing to scroll and no
  // division.
  const float hidden = kLevelWidth * static_cast<float>(ordinary.size()) - awardScrollView->Area().Width();
  if (hidden > 0) awardScrollView->SetValue(std::min(1.f, kLevelWidth * static_cast<float>(index) / hidden));
}

// Beside the list stands the next level that pays more and is not wholly in sight.
void PermitView::UpdateBigAward() {
  const float width = kLevelWidth * static_cast<float>(ordinary.size()), seen = awardScrollView->Area().Width();
  // The right edge of what is in sight. With the same 50 levels at 0.25 it is 0.25 * 3720 + 930 =
  // 1860, so level 20 is wholly visible and level 30 may be next. The half unit below absorbs
  // rounding.
  const float right = awardScrollView->Value() * std::max(0.f, width - seen) + seen;
  const auto next = ordinary.Find(
      [&](auto& award) { return award->isBigAward == 1 && kLevelWidth * static_cast<float>(award->lv) > right + .5f; });
  // This runs each frame, so the row is rebuilt only when the level changes.
  if (shownBigAward == (next ? next->lv : 0)) return;
  shownBigAward = next ? next->lv : 0;
  bigAward->SetActive(!!next);
  if (next) Show(*bigAward->Get<PermitLevel>(), next->lv - 1);
}

// --- The season's end

int64_t PermitView::SeasonEnd() {
  const auto season = UserInstance::instance->playerExtra->activityList.Find(
      [](auto& activity) { return activity->id == ActivityControl::TYPE_通行证活动 && activity->isActive; });
  return season ? season->endTime : 0;
}

void PermitView::ShowEnd() {
  const auto over = [this] { time->SetText("活动已结束"); };
  // Stored before the early return, as LateUpdate compares it with the current end to decide
  // whether to call this again.
  shownEnd = SeasonEnd();
  if (!shownEnd) return over();
  deadline->SetText(GameTool::GetNowTime(shownEnd).Format("yyyy年MM月dd日 HH:mm"));
  Countdown::Until(time, shownEnd, On(this, over), [](TimeSpan left) {
    return fmt::format("{:02}天{:02}时{:02}分{:02}秒", left.Days(), left.Hours(), left.Minutes(), left.Seconds());
  });
}
