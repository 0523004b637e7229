/*
 * Sends the current arrangement to the server and makes its answer the player's saved house, or
 * drops the changes and puts back the last saved rooms. ClassfiySingleRoomData supplies the
 * records, Save or the guide's branch sends them, and Took spreads the answer to the player's
 * list, the scene and the piece counts. Ask stands before each way out and shows its dialog only
 * if isChange_ or newItemList tells of a change, so both must be reset whenever the house equals
 * its saved state again. A timer offers the same save to those who stay long.
 */
#include "entities/DollHouse.h"
#include "entities/PlayerExtra.h"
#include "features/house/DollHouseView.h"
#include "net/Message.h"
#include "requests/ReqDollHouse.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/ScreenHooks.h"

// Saving the house, and leaving it as it was. After a save nothing is built anew: the house already looks like it.
namespace {
List<DollHouse>& PlayersRooms() { return UserInstance::instance->playerExtra->dollHouseList; }
// Writes both lists into messages and compares the resulting text, so two lists built separately
// count as equal when their contents match.
bool Equal(const List<DollHouse>& a, const List<DollHouse>& b) {
  Message first, second;
  first.Send(a), second.Send(b);
  return first.FormatLocal() == second.FormatLocal();
}

// The variable exists only so that Set runs at program start. The hook returns false when this
// screen is not open or has nothing to save; goOn is then left to the caller.
[[maybe_unused]] const bool registered = ScreenHooks::asksToSave.Set([](const Callback<>& goOn) {
  const Ref<DollHouseView> view = DollHouseView::Instance();
  return view && view->AsksToSave(goOn);
});
}  // namespace

List<DollHouse> DollHouseView::RoomsOf(const List<HouseDecorateInfo>& saved) {
  List<DollHouse> rooms;
  for (auto& info : saved) {
    auto room = New<DollHouse>();
    room->addressId = info->addressId, room->houseId = info->houseId, room->items = info->items;
    room->active = true;
    rooms.push_back(room);
  }
  return rooms;
}

void DollHouseView::SaveDollHouse() {
  if (!isGuider) return Save(On(this, &DollHouseView::Leave));
  // The guide saves room 0 alone and gets one room back. It replaces the entry with the same
  // houseId, and the whole list then goes through Took like after a normal save.
  ReqDollHouse().FirstDecorate(On(this,
                                  [this](bool success, const Rec<DollHouse>& room) {
                                    if (!success || !room) return Toast("家私保存失败!!!");
                                    List<DollHouse> rooms = PlayersRooms();
                                    for (auto& own : rooms)
                                      if (own->houseId == room->houseId) own = room;
                                    Took(rooms);
                                    Leave();
                                  }),
                               currHouseFloor->ClassfiySingleRoomData()[0]);
}

// The follow-up runs only after success and after Took. A failed save leaves the change marks
// standing, so the player is asked again on the way out.
void DollHouseView::Save(Callback<> then) {
  auto saved = [this, then](bool success, const List<HouseDecorateInfo>& rooms) {
    if (!success) return Toast("家私保存失败!!!");
    Took(RoomsOf(rooms));
    then();
  };
  ReqDollHouse().Decorate(On(this, saved), currHouseFloor->ClassfiySingleRoomData());
}

// The copy from before a paste goes first: once saved, the pasted house is the one to return to,
// and GiveUpChanges must not bring back an older one.
void DollHouseView::Took(const List<DollHouse>& rooms) {
  beforePaste_.reset();
  PlayersRooms() = rooms;
  MangeDollHouse::Instance()->SetRooms(rooms);
  CountPieces();
  NothingIsNew();
}
void DollHouseView::NothingIsNew() {
  isChange_ = false;
  currHouseFloor->newItemList.clear();
}
void DollHouseView::GiveUpChanges() {
  // The exchange empties beforePaste_ while reading it, so a second call cannot restore the same
  // rooms again.
  if (beforePaste_) PlayersRooms() = *std::exchange(beforePaste_, {});
  NothingIsNew();
}

void DollHouseView::Leave() {
  currHouseFloor->UnSelect();
  MangeDollHouse::Instance()->SetMiddleObjetVisibleState(false);
  EasyBaseView::ClickBack();
}

// Goes back one layer per tap. With a kind's list open and a piece selected, the first tap shows
// the kinds again and the next is refused until the piece is dealt with.
void DollHouseView::ClickBack() {
  if (isModifyDecroate) return replaceRoomId_ ? Toast("请完成家私操作") : EndChoice();
  if (isChild_) return InitBigType();
  if (currHouseFloor->currSelect) return Toast("请完成家私操作");
  if (!Ask(On(this, &DollHouseView::SaveDollHouse), On(this, &DollHouseView::LeaveWithoutSaving))) Leave();
}

// True means that the dialog is open and one of the callbacks will carry on. After false neither
// is called, and the caller has to go on itself.
bool DollHouseView::Ask(Callback<> save, Callback<> dont) {
  if (!isChange_ && currHouseFloor->newItemList.empty()) return false;
  Dialog().Show("编辑娃娃屋", "娃娃屋布置已经改变，是否保存？", "保存", "取消", save, dont);
  return true;
}
bool DollHouseView::AsksToSave(const Callback<>& goOn) {
  return Ask(On(this, [this, goOn] { Save(goOn); }), On(this, [this, goOn] { GiveUpChanges(), goOn(); }));
}

// The last saved house comes back: at once as the client knows it, and again if the server knows another one.
void DollHouseView::LeaveWithoutSaving() {
  // Must come before Rebuild, which reads the player's rooms: after a paste they are still the
  // pasted ones.
  GiveUpChanges();
  MangeDollHouse::Instance()->Rebuild(PlayersRooms());
  // Bound to the login and not to this screen, which closes right after the request. The player's
  // data takes the server's rooms in any case, but the scene is rebuilt only if Garments is empty
  // and the decorate screen has not been opened again.
  auto servers = [](const List<DollHouse>& rooms) {
    if (rooms.empty() || Equal(rooms, PlayersRooms())) return;
    PlayersRooms() = rooms;
    const Ref<MangeDollHouse> scene = MangeDollHouse::Instance();
    if (scene && MangeDollHouse::Garments().empty() && !DollHouseView::Instance()) scene->Rebuild(rooms);
  };
  ReqDollHouse().QueryAllHouses(On(UserInstance::Login(), servers));
  Leave();
}

// --- Who stays long is asked to save in between

Routine DollHouseView::NeedSaveDollHouse() {
  // In seconds, so 50 minutes. Declining starts the same wait again, as does a finished save.
  constexpr double kLong = 3000;
  co_await Seconds(kLong);
  Dialog().Show("提示", "您已经操作蛮久了，是否先保存观看一下！？", "保存", "取消",
                On(this, &DollHouseView::SaveOnTheWay), On(this, [this] { StartRoutine(NeedSaveDollHouse()); }));
}

// The cancel comes before Save, since Save reads the floor at once. Unlike SaveDollHouse this
// stays on the screen.
void DollHouseView::SaveOnTheWay() {
  itemControl->OnClickCancelButton();
  Save(On(this, [this] {
    Toast("家私保存成功!!!");
    StartRoutine(NeedSaveDollHouse());
  }));
}
