/*
 * Lets a new player choose a name and a head, and creates him on the game server. InitView
 * suggests a random name, fills the grid with heads and selects the first; a click on a head comes
 * back through its callback to ChooseHead, which updates the whole grid. OnClick sends the choice,
 * and the answer goes to BeginGame::AfterLoginAccount, just as after an ordinary login.
 */
#include "boot/entry/BeginGame.h"
#include "boot/entry/ServerController.h"
#include "boot/entry/StartGameNameFont.h"
#include "engine/ui/InputField.h"
#include "engine/ui/UITexture.h"
#include "entities/Player.h"
#include "net/Route.h"
#include "requests/ReqLogin.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "ui/FillGrid.h"
#include "ui/MsgToastController.h"

// One of the heads to choose from.
class StartGameHeadItemView : public Component {
 public:
  FIELD(UITexture, spImage);
  FIELD(Transform, spSelect);
  FIELD(Transform, spNotSelect);
  Callback<int> back;
  int id = 0;

  void InitView(Callback<int> chosen, int head, bool isSelect) {
    back = chosen, id = head;
    spImage->SetPath(GameTool::GetHeadIconByItemId(id));
    changeState(isSelect);
  }
  void changeState(bool isSelect) { spSelect->SetActive(isSelect), spNotSelect->SetActive(!isSelect); }
  HANDLER(ClickItem);
};
COMPONENT(StartGameHeadItemView);
void StartGameHeadItemView::ClickItem() { back(id); }

class EnterHall : public EasyBaseView<ServerController> {
 public:
  FIELD(InputField, inputName);
  FIELD(Transform, grid);
  FIELD(Transform, headItem);

  void InitView() override;
  HANDLER(RandomName);
  HANDLER(OnClick);

 private:
  void ChooseHead(int id);
  int head = 0;
  bool made = false;  // he enters: another press would do it twice
};
SCREEN(ServerController, EnterHall, PrefabAttr("ServerSelect/Prefab_Server"), NoStaticTop, AppearEffect(NONE),
       BeforeGame);

static constexpr int kHeads[] = {1, 2, 3, 4, 5, 6};  // the girls that everybody meets first

void EnterHall::InitView() {
  RandomName();
  FillGrid<StartGameHeadItemView>(grid, headItem, kHeads, [this](StartGameHeadItemView& item, int id) {
    // Heads start unselected; ChooseHead below marks the first, and has to come after the grid is
    // filled because it walks through its items.
    item.InitView(On(this, &EnterHall::ChooseHead), id, false);
  });
  ChooseHead(kHeads[0]);
}
void EnterHall::RandomName() { inputName->SetText(StartGameNameFont::getNameByRandom()); }
void EnterHall::ChooseHead(int id) {
  head = id;
  // Setting every item, not just the clicked one, clears the earlier choice.
  for (auto& item : grid->GetAllInChildren<StartGameHeadItemView>()) item->changeState(item->id == id);
}

// A name that the server refuses is told by its code; the player tries another one.
void EnterHall::OnClick() {
  if (made) return;
  if (inputName->Text().empty()) return Toast("名字不能为空");
  const GameLogin me = Route::login();
  auto answered = On(this, [this](int status, int64_t id, const Rec<Player>& player) {
    // A refusal brings no player, so made stays false and the button works again. It is set first,
    // because AfterLoginAccount already leads on to other screens.
    made = static_cast<bool>(player);
    BeginGame::AfterLoginAccount(status, id, player);
  });
  // The name is read at the press, so a random name and a typed one are treated alike.
  ReqLogin().CreatePlayer(answered, me.logicServerId, inputName->Text(), me.username, head, Global->publishChannel,
                          Global->DeviceId, Global->terminal, "terminalDetail");
}
