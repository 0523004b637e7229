/*
 * Lists what happened around the doll house in a popup with two toggles, one for the player's own
 * deeds and one for those of friends. Show creates the view and fills it before the window
 * appears; from then on each toggle asks the server for its type, and LogCallBack turns the answer
 * into rows. The wording of a row depends on both the list it is in and its event type. Closing
 * clears the mailbox's marks in SweepManager's data.
 */
#include "engine/draw/TextLayout.h"
#include "engine/Texts.h"
#include "engine/ui/Arrangement.h"
#include "entities/LogDollHouseEventInfo.h"
#include "features/house/MainDollHouseView.h"
#include "features/house/MangeDollHouse.h"
#include "features/house/SweepLogController.h"
#include "features/house/SweepManager.h"
#include "requests/ReqDollHouseEvent.h"
#include "ui/Replies.h"
#include "ui/View.h"

class SweepLogView : public EasySmallView {
 public:
  FIELDS(Toggle, toggleList);  // the player's own deeds, those of his friends
  FIELD(Grid, grid);
  FIELD(SceneObject, item);
  FIELD(Label, label_non);

  HANDLER(OnClickClose);
  void InitData() override;

 private:
  void Ask(int type);
  void LogCallBack(const List<LogDollHouseEventInfo>& list);
  // The type asked for last. LogCallBack goes by it, as the answer itself does not tell which list
  // it is.
  int type = 0;
  Newest newest_;
};

namespace {
POPUP(SweepLogView, AppearEffect(SHRINK, true));

// These numbers go to the server as they are, so they must not be renumbered.
enum LogType { Friends = 1, Own = 2 };
// By toggle: index 0 is the player's own list, index 1 that of friends. It has to match
// toggleList.
constexpr int typeList[] = {Own, Friends};
constexpr int kTreeGrew = 4;

// What was done, and what it brought: with an amount unless the unit is empty.
struct Phrase {
  const char *done, *unit;
};
Phrase OfFriend(int eventType) {
  switch (eventType) {
    case 1: return {"帮你打扫房间成功,你获得", "金币"};
    case 2: return {"帮你维修家私成功,你获得", "友情勋章"};
    case 3: return {"帮你摇钱树浇水成功，摇钱树提高了经验值!!!", ""};
    case kTreeGrew: return {"帮你摇钱树浇水且升级成功!!!", ""};
  }
  // An unknown type still gives a readable row: the name, then an amount with this unit.
  return {"", "金币"};
}
// There is no case for kTreeGrew, since InitLog words that event itself before it comes here.
Phrase OfMine(int eventType) {
  switch (eventType) {
    case 1: return {"打扫房间成功,获得", "友情勋章"};
    case 2: return {"维修家私成功,获得", "友情勋章"};
    case 3: return {"的摇钱树浇水成功，获得", "友情勋章"};
  }
  return {"", "友情勋章"};
}

class LogItem : public Component {
 public:
  FIELD(Label, label_desc);
  FIELD(Label, label_time);
  FIELD(UITexture, texture_icon);

  void Init(const LogDollHouseEventInfo& line, bool mine) {
    label_desc->SetText(mine ? InitLog(line) : InitVisit(line));
    label_time->SetText(GameTool::GetTimeStr(line.logTime));
    MangeDollHouse::LoadDollHouseTexture2D(
        MangeDollHouse::path + ("Log/" + std::to_string(line.eventType)),
        On(this, [this](const Rec<Texture>& picture) { texture_icon->SetMainTexture(picture); }));
  }

 private:
  static constexpr const char *normalC = "[2F2117FF]", *lightC = "[a36e1eFF]";
  static std::string Text(const std::string& before, const std::string& name, const Phrase& phrase,
                          const List<Award>& awards) {
    // The name loses its markup, because brackets in it could otherwise change the colours of the
    // rest of the line.
    std::string text = normalC + before + lightC + WithoutMarkup(name) + normalC + phrase.done;
    if (!*phrase.unit) return text;
    // Only the first award is told, and 0 if there is none. For a friend's visit of type 1 with 20
    // as its amount, the row ends in 20金币.
    return text + lightC + std::to_string(awards.empty() ? 0 : awards[0]->num) + normalC + phrase.unit;
  }
  static std::string InitVisit(const LogDollHouseEventInfo& line) {
    return Text("玩家", line.helpPlayerName, OfFriend(line.eventType), line.helpedAward);
  }
  static std::string InitLog(const LogDollHouseEventInfo& line) {
    if (line.eventType != kTreeGrew)
      return Text("你为好友", line.helpedPlayerName, OfMine(line.eventType), line.helpAward);
    // The level is the part after the first colon: "a:5" gives 5. Without a colon the level stays
    // blank.
    const std::vector<std::string> parts = Texts::Split(line.info, ":");
    return std::string(normalC) + "你的摇钱树升级成功，目前等级为 " + lightC + (parts.size() > 1 ? parts[1] : "") +
           normalC + "级";
  }
};
}  // namespace

void SweepLogController::Show() {
  CreateViewAysc("DollHouse/Log/Prefab_Log", On(this, [this] {
                   goView->InitData();
                   ShowWindow();
                 }));
}

void SweepLogView::InitData() {
  // The index leads into typeList, so toggleList must not be longer than its two entries.
  for (size_t i = 0; i < toggleList.size(); ++i) toggleList[i]->onClick.Set(On(this, [this, i] { Ask(typeList[i]); }));
  const Ref<SweepManager> house = SweepManager::Ins();
  const bool friendWasHere = house && house->drp && (house->drp->log || house->drp->log1);
  // The bool serves as index: a friend's visit picks toggle 1, otherwise the own deeds at 0 open.
  // Ask is called separately, as the handlers hang on onClick.
  toggleList[friendWasHere]->Set(true);
  Ask(typeList[friendWasHere]);
}
void SweepLogView::Ask(int which) {
  type = which;
  ReqDollHouseEvent().Log(newest_(On(this, &SweepLogView::LogCallBack)), type);
}

void SweepLogView::LogCallBack(const List<LogDollHouseEventInfo>& list) {
  label_non->Object().SetActive(list.empty());
  label_non->SetText(type == Friends ? "还木有好友帮你打扫，快去邀请吧" : "你当前还木有任何操作哟!!!");
  FillGrid<LogItem>(grid, item, list,
                    [this](LogItem& row, const Rec<LogDollHouseEventInfo>& line) { row.Init(*line, type == Own); });
}

// The marks go at closing and not at opening, since InitData needs them to choose the first list.
// The main screen then redraws its red points from the same record.
void SweepLogView::OnClickClose() {
  if (const Ref<SweepManager> house = SweepManager::Ins(); house && house->drp) {
    house->drp->log = house->drp->log1 = false;
    if (MainDollHouseView::Instance()) MainDollHouseView::Instance()->SetAllRedPointState();
  }
  CloseWindow();
}
