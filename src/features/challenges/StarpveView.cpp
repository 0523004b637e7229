/*
 * Runs a board of cards that hide lucky finds, fights and bombs, with aids that can be used once.
 * The server owns the board: a tap sends a request, and the reply replaces ps before anything is
 * drawn from it. OpenBack then turns the card, with colliderObj holding back taps until Turned
 * redraws the board and shows what was won. Fights leave for the battle screen instead.
 * selectedStunt holds the aid that the next request takes along, while ps->stuntState has the bits
 * of those already used.
 */
#include "battle_screens/BattleStart.h"
#include "config/XmlSysConfig.h"
#include "engine/Tween.h"
#include "entities/BattlePosInfo.h"
#include "entities/NpcRole.h"
#include "entities/OtherPlayer.h"
#include "entities/PlayerPet.h"
#include "entities/PlayerStar.h"
#include "entities/StarCard.h"
#include "entities/TinyPlayerRole.h"
#include "entities/VipConst.h"
#include "features/challenges/StarpveController.h"
#include "features/shop/ChargeAndVIPController.h"
#include "requests/ReqPlayerStar.h"
#include "ui/HeadInfo.h"
#include "ui/NewbieGuideView.h"
#include "ui/SoundPlayer.h"
#include "ui/View.h"

class StarCardView;

class StarpveView : public EasyBaseView<StarpveController> {
 public:
  FIELD(Button, doubleBtn);
  FIELD(Button, resetBtn);
  FIELD(Button, clearBtn);
  FIELD(Button, helpBtn);
  FIELD(SceneObject, grid);
  FIELD(SceneObject, cardGo);
  FIELD(SceneObject, colliderObj);  // takes the taps on the board while a card turns
  FIELD(SceneObject, tipsArea);
  FIELD(Label, yellowLabel);
  FIELD(Label, whiteLabel);
  FIELD(SceneObject, friendPanel);
  FIELD(SceneObject, friendGrid);
  FIELD(SceneObject, friendGo);
  FIELD(SceneObject, noFriends);
  HANDLER(OnClickDouble);
  HANDLER(OnClickClear);
  HANDLER(OnClickHelp);
  HANDLER(OnClickReset);
  HANDLER(ClosePanel);

  // The last board from the server. The aids and the turning read it unchecked, so it must have
  // arrived before they are used.
  Rec<PlayerStar> ps;
  // One aid at a time, or 0 for none, though its values are bits that are also tested against
  // stuntState.
  int selectedStunt = 0;  // the aid chosen for the next card

  void InitView() override;
  void ShowInfo(const Rec<PlayerStar>& board);
  void TouchCard(int index);  // the guide's: the first one is lucky, the second a fight
  void Touch(StarCardView& card);
  void HelpMeFight(int64_t playerId);

 private:
  using Opened = Callback<const Rec<PlayerStar>&, const List<Award>&>;
  // Makes the handler for replies that change a single card, for taps and for the guide alike.
  Opened OpenBack(int index);
  void Fight(int index, int64_t helper);
  void Turned(bool bomb, const List<Award>& awards);
  void Choose(int aid, const char* yellow, const char* white);
  void ShowAids();
  void Highlight();
  void ShowSelectFriend(const List<OtherPlayer>& list);
  void AskForReset();
  Ref<StarCardView> CardAt(int index) const;
  // Kept while the friend list is open, since the list itself knows nothing of the card.
  int helped_ = 0;  // the card for whose fight a friend is chosen
};

class StarCardView : public Component {
 public:
  FIELD(Sprite, back);
  FIELD(Sprite, front);
  FIELD(SceneObject, face);
  FIELD(Label, cardName);
  FIELD(Sprite, topIcon);
  FIELD(UITexture, picture);
  FIELD(SceneObject, portrait);  // around the head of whom one would fight
  FIELD(SceneObject, bomb);
  FIELD(SceneObject, FxBattle);    // a fight waits
  FIELD(SceneObject, FxTurnBack);  // it was turned
  FIELD(SceneObject, FxBoom);
  FIELDS(SceneObject, stars);
  FIELD(SceneObject, battleVictory);
  FIELD(SceneObject, cleaned);
  FIELD(SceneObject, dark);
  HANDLER(BtnOnClick);

  // Its place in ps->cardList, and also the number by which the server knows it.
  int index = 0;
  // What the card shows now. During a request it still has the old state, and OpenBack relies on
  // that to see whether a turn is needed.
  Rec<StarCard> sc;
  Ref<StarpveView> superView;
  void Show(const Rec<StarCard>& card);
  void Turn(const Rec<StarCard>& card, Callback<> turned);
  bool IsClosed() const { return sc->state == StarCard::STATE_CLOSE; }
  // A lost fight counts as waiting, so it can be tried again.
  bool AwaitsFight() const {
    return sc->type == StarCard::TYPE_BATTLE &&
           (sc->state == StarCard::STATE_OPEN || sc->state == StarCard::STATE_LOSE);
  }
  // Built from the star number and the player's level in steps of 20. Levels 1 to 20 add 0, and
  // level 45 adds 44 / 20 * 10 = 20, so with 3 stars the gate is 11123. It reads sc, which must be
  // set.
  int GetGateId() const;

 private:
  Routine Shine(Callback<> then);
};

namespace {
SCREEN(StarpveController, StarpveView, PrefabAttr("Starpve/Prefab_Starpve", REMOTE));
COMPONENT(StarCardView);

constexpr int kLesson = 25;

Rec<VipConst> FirstVipWithMore(int resets) {
  // The first row in list order that allows more than was used: with 2 resets used and allowances
  // of 1, 2 and 3 it is the third. Null if none does.
  return XmlSysConfig::VipConst().Find([&](auto& vip) { return vip->starPve > resets; });
}
}  // namespace

// --- The board

void StarpveView::InitView() {
  SoundPlayer::PlayBGM("Main_background");
  ReqPlayerStar().Query(On(this, &StarpveView::ShowInfo));
}

void StarpveView::ShowInfo(const Rec<PlayerStar>& board) {
  ps = board;
  // A fresh board starts without a chosen aid, and its tip is closed to match.
  selectedStunt = 0;
  // Also frees the board if it is replaced while a card is turning and Turned has not run.
  colliderObj->SetActive(false);
  tipsArea->SetActive(false);
  FillGrid<StarCardView>(grid, cardGo, ps->cardList, [this](StarCardView& view, const Rec<StarCard>& card, int index) {
    // The index must be set before the card can be tapped or found by CardAt.
    view.superView = this, view.index = index;
    view.Show(card);
  });
  // Comes after ps and selectedStunt are set, because the buttons are drawn from both.
  ShowAids();
  UserInstance::CheckSubGuide(kLesson);
  if (NewbieGuideView::Open()) NewbieGuideView::Join("starpveView", this, {{"TouchCard", &StarpveView::TouchCard}});
}

Ref<StarCardView> StarpveView::CardAt(int index) const {
  // Searches by the stored index, so the order of the grid's children does not matter. The result
  // is empty if the card is gone.
  for (auto& card : grid->GetAllInChildren<StarCardView>())
    if (card->index == index) return card;
  return {};
}

void StarpveView::TouchCard(int index) {
  if (index == 0) ReqPlayerStar().NewbieGuideOpenLucky(OpenBack(index));
  else ReqPlayerStar().NewbieGuideOpenBattle(OpenBack(index));
}

void StarpveView::Touch(StarCardView& card) {
  const bool fights = card.AwaitsFight();
  // A closed card is opened with whatever aid is chosen. A waiting fight takes this way only with
  // the clearing aid, which removes it without a battle.
  if (card.IsClosed() || (fights && selectedStunt == PlayerStar::STUNT_CLEAR))
    return ReqPlayerStar().Open(OpenBack(card.index), card.index, selectedStunt);
  // Cards that are won, cleared or switched off do not react.
  if (!fights) return;
  helped_ = card.index;
  // The helping aid first asks for friends, and the fight follows in HelpMeFight. Other choices
  // fight at once.
  if (selectedStunt == PlayerStar::STUNT_HELP) ReqPlayerStar().Help(On(this, &StarpveView::ShowSelectFriend));
  else Fight(card.index, 0);
}

StarpveView::Opened StarpveView::OpenBack(int index) {
  return On(this, [this, index](const Rec<PlayerStar>& board, const List<Award>& awards) {
    ps = board;
    // Once the server marks the aid as used, the choice is dropped so that it is not sent a second
    // time.
    if (ps->stuntState & selectedStunt) selectedStunt = 0, tipsArea->SetActive(false);
    ShowAids();
    const Rec<StarCard> now = ps->cardList[index];
    // Looked up now and not before the request, as the grid may have been filled again in the
    // meantime.
    const Ref<StarCardView> card = CardAt(index);
    if (!card) return;
    // The view still has the state from before the reply. If that was not closed, its face is
    // already up and a redraw is enough.
    if (!card->IsClosed()) return card->Show(now), Highlight();  // a fight was cleared away
    colliderObj->SetActive(true);
    // Both tests are needed: a bomb in another state, such as one cleared by an aid, does not end
    // the game.
    const bool bomb = now->type == StarCard::TYPE_BOMB && now->state == StarCard::STATE_OPEN;
    card->Turn(now, On(this, [this, bomb, awards] { Turned(bomb, awards); }));
  });
}

void StarpveView::Turned(bool bomb, const List<Award>& awards) {
  // Other cards may have changed with the same reply, and they are redrawn now that the turn is
  // over.
  for (auto& card : grid->GetAllInChildren<StarCardView>()) card->Show(ps->cardList[card->index]);
  Highlight();
  colliderObj->SetActive(false);
  // A bomb's message takes precedence, and awards that came with it are not shown.
  if (bomb) Dialog().Show("游戏结束");
  else if (!awards.empty()) ShowAwards(awards);
}

// --- Fights

void StarpveView::Fight(int index, int64_t helper) {
  const Ref<StarCardView> card = CardAt(index);
  if (!card) return;
  // Worked out now and carried along, so the battle gets the gate that belonged to the card when
  // it was asked for.
  const int gate = card->GetGateId();
  auto begin = [index, gate](const Rec<BattlePosInfo>& lineUps, const List<PlayerPet>& pets) {
    // The card's index travels as the mode.
    BattleStart::Enter(
        {.type = RoleExecuteType::PVE_STARPVE, .lineUps = lineUps, .gate = gate, .mode = index, .lentPets = pets});
  };
  // Doubling is asked for only without a helper.
  ReqPlayerStar().StartFight(On(this, begin), index, helper, !helper && selectedStunt == PlayerStar::STUNT_DOUBLE);
}

void StarpveView::ShowSelectFriend(const List<OtherPlayer>& list) {
  friendPanel->SetActive(true);
  FillGrid<SceneObject>(
      friendGrid, friendGo, list,
      [this](SceneObject& row, const Rec<OtherPlayer>& who) {
        row.Child("Label_Name")->Get<Label>()->SetText(fmt::format("[5d411d]{}", who->name));
        row.Child("Label_Level")->Get<Label>()->SetText(fmt::format("[a36e1e]Lv{}", who->level));
        row.Child("Label_fighting")->Get<Label>()->SetText(fmt::format("[2f2117]{}", who->fighting));
        // Counts the heads in use and not the places in the list, so an empty place leaves no gap:
        // nobody, A, B fills the first two heads.
        int shown = 0;
        // Hidden ones must be included, since they are switched on below as they are needed.
        const auto heads = row.GetAllInChildren<HeadInfo>(Hidden::Include);
        for (const Rec<TinyPlayerRole>& role : who->list)
          if (role && role->roleId > 0 && shown < static_cast<int>(heads.size())) {
            heads[static_cast<size_t>(shown)]->Init(role);
            heads[static_cast<size_t>(shown++)]->Object().SetActive(true);
          }
        // The id is copied into the handler, because the row's data is out of scope when the tap
        // comes.
        row.Get<TapArea>()->onClick.Set(On(this, [this, id = who->playerId](TapArea&) { HelpMeFight(id); }));
      },
      noFriends);
}
void StarpveView::HelpMeFight(int64_t playerId) {
  // Closes the list first, then fights for the card that Touch put into helped_.
  ClosePanel();
  Fight(helped_, playerId);
}
void StarpveView::ClosePanel() { friendPanel->SetActive(false); }

// --- Aids

void StarpveView::OnClickDouble() {
  Choose(PlayerStar::STUNT_DOUBLE, "双倍锦囊每天只能使用一次", "使用后可获得双倍的星座碎片数量");
}
void StarpveView::OnClickHelp() {
  Choose(PlayerStar::STUNT_HELP, "求助锦囊每天只能使用一次", "使用后可求助好友进行战斗");
}
void StarpveView::OnClickClear() {
  Choose(PlayerStar::STUNT_CLEAR, "消除锦囊每天只能使用一次", "使用后可消除一张塔罗牌");
}

// A second tap takes the choice back.
void StarpveView::Choose(int aid, const char* yellow, const char* white) {
  // The aids share one tip, so its text tells whose it is. This must be read before the labels are
  // overwritten.
  const bool again = tipsArea->ActiveSelf() && yellowLabel->Text() == yellow;
  yellowLabel->SetText(yellow), whiteLabel->SetText(white);
  tipsArea->SetActive(!again);
  // A used aid still shows its tip but cannot be chosen. Otherwise a tap on another aid replaces
  // the choice, and a tap on the chosen one sets it to 0.
  if (!(ps->stuntState & aid)) selectedStunt = selectedStunt == aid ? 0 : aid;
  ShowAids();
  Highlight();
}

void StarpveView::ShowAids() {
  const std::tuple<int, Ref<Button>, const char*> aids[] = {{PlayerStar::STUNT_DOUBLE, doubleBtn, "aid_double"},
                                                            {PlayerStar::STUNT_RESET, resetBtn, "aid_reset"},
                                                            {PlayerStar::STUNT_CLEAR, clearBtn, "aid_clear"},
                                                            {PlayerStar::STUNT_HELP, helpBtn, "aid_help"}};
  // The ending is 3 for a used aid, 2 for the chosen one and 1 for one that is free, so a chosen
  // doubling aid gives aid_double2. Used is tested first.
  for (const auto& [aid, button, sprite] : aids)
    button->SetSprite(sprite + std::string(ps->stuntState & aid ? "3" : selectedStunt == aid ? "2" : "1"));
}

// A chosen aid points at the fight that waits, else at all cards that can be turned.
void StarpveView::Highlight() {
  const auto cards = grid->GetAllInChildren<StarCardView>();
  // The first waiting fight, or the end of the list. It is compared with cards below, so both must
  // come from the same list.
  const auto fight = std::ranges::find_if(cards, [](auto& card) { return card->AwaitsFight(); });
  for (auto& card : cards) {
    const bool fights = fight != cards.end() && *fight == card;
    // Each card gets a name in both cases, which also takes back an earlier mark.
    card->front->SetName(selectedStunt && fights ? "card_front_02" : "card_front_01");
    card->back->SetName(selectedStunt && fight == cards.end() && card->IsClosed() ? "card_back_02" : "card_back_01");
  }
}

void StarpveView::OnClickReset() {
  // The word for resetting occurs in no other aid's tip, so finding it means that this tip is
  // already open.
  const bool again = tipsArea->ActiveSelf() && yellowLabel->Text().find("重置") != std::string::npos;
  yellowLabel->SetText("重置锦囊每天只能使用一次"), whiteLabel->SetText("提升VIP等级可获得重置次数 !");
  tipsArea->SetActive(!again);
  // The reset acts through its own dialog and does not become selectedStunt, so an aid chosen
  // before stays chosen until the new board arrives.
  if (!(ps->stuntState & PlayerStar::STUNT_RESET)) AskForReset();
  ShowAids();
}

void StarpveView::AskForReset() {
  constexpr int kHighestVip = 25;
  const int level = UserInstance::UserData()->vipLevel;
  const Rec<VipConst> mine = XmlSysConfig::FindVipByLevel(level), more = FirstVipWithMore(ps->resetCount);
  // The VIP row gives the total, from which the used ones are taken: 3 allowed and 1 used leaves
  // 2. Without a row it is 0.
  const int left = mine ? mine->starPve - ps->resetCount : 0;
  // The order of these cases matters. Players below VIP 1 are sent to the shop before the
  // remainder is looked at, and the later messages suppose that nothing is left.
  if (level < 1 && more)
    return Dialog().OfferCharge("重置次数已用完", "",
                                fmt::format("当前VIP无法在进行重置，请升级您的VIP至VIP{}", more->vipLevel), "查看VIP",
                                [] { Open<ChargeAndVIPController>(); });
  if (left > 0)
    return Dialog().Show("", fmt::format("当前剩余重置次数为{} ,是否确认重置星座副本?", left),
                         On(this, [this] { ReqPlayerStar().Reset(On(this, &StarpveView::ShowInfo)); }), Callback<>());
  if (level >= kHighestVip) return Dialog().Show("重置次数已用完，无法在进行重置");
  // Names the next level that allows more, or says that there is none if the search found nothing.
  Dialog().Show(more ? fmt::format("Vip{}可重置{}次", more->vipLevel, more->starPve)
                     : "VIP已经是最大等级，无法在进行重置");
}

// --- A card

int StarCardView::GetGateId() const { return 11100 + sc->starNum + (UserInstance::UserData()->level - 1) / 20 * 10; }

void StarCardView::BtnOnClick() { superView->Touch(*this); }

void StarCardView::Show(const Rec<StarCard>& card) {
  // Must come first, for IsClosed, AwaitsFight and GetGateId all read it.
  sc = card;
  // A cleared card counts as open: its face is shown, darkened and marked as cleaned.
  const bool open = !IsClosed() && sc->state != StarCard::STATE_OFF;
  const bool isBomb = sc->type == StarCard::TYPE_BOMB, fights = sc->type == StarCard::TYPE_BATTLE;
  face->SetActive(open);
  back->Object().SetActive(!open);
  dark->SetActive(sc->state == StarCard::STATE_OFF || sc->state == StarCard::STATE_CLEAN);
  battleVictory->SetActive(fights && sc->state == StarCard::STATE_WIN);
  cleaned->SetActive(sc->state == StarCard::STATE_CLEAN);
  FxBattle->SetActive(AwaitsFight());
  // The face is hidden, so its parts may keep what they had.
  if (!open) return;
  cardName->SetText(sc->name);
  topIcon->SetName(fights ? "icon_battle" : isBomb ? "icon_shit" : "icon_lucy");
  bomb->SetActive(isBomb);
  picture->Object().SetActive(!isBomb);
  // A fight shows a round head within a frame, a lucky card its plain goods picture.
  picture->SetRound(fights), portrait->SetActive(fights);
  // With starNum 3 the first three stars are lit and the rest are switched off.
  for (size_t i = 0; i < stars.size(); ++i) stars[i]->SetActive(static_cast<int>(i) < sc->starNum);
  if (fights) {
    const List<NpcRole>& enemies = XmlSysConfig::ShowNpcRole(GetGateId(), 0);
    // The first enemy stands for the group. Without enemies the picture stays as it was.
    if (!enemies.empty()) picture->mainTextureLater(GameTool::GetBigHeadIconByItemId(enemies[0]->modelId));
  } else if (!isBomb) {
    picture->mainTextureLater(GameTool::GetTextureByItemId(sc->goodsId));
  }
}

// Half a turn away, then back with its other side, which shines or explodes.
void StarCardView::Turn(const Rec<StarCard>& card, Callback<> turned) {
  constexpr float kAway = 0.5f, kBack = 0.35f;
  // At 88 degrees the card is almost edge-on, so the change of face in Show is hardly seen. The
  // new card must not be shown earlier, or it would give itself away.
  Tween::RotateLocal(&Object(), {0, 88, 10}, kAway)->EndWith(this)->OnDone(On(this, [this, card, turned] {
    Show(card);
    // The caller's callback waits for the effect too, so taps stay blocked for about 0.5 + 0.35 +
    // 0.3 = 1.15 seconds, or 1.35 for a bomb.
    auto shine = [this, turned] { StartRoutine(Shine(turned)); };
    Tween::RotateLocal(&Object(), {0, 0, 0}, kBack)->EndWith(this)->OnDone(On(this, shine));
  }));
}
Routine StarCardView::Shine(Callback<> then) {
  // Reads sc, which Show has replaced by now. A bomb that is not in the open state gets the
  // ordinary effect.
  const bool explodes = sc->type == StarCard::TYPE_BOMB && sc->state == StarCard::STATE_OPEN;
  (explodes ? FxBoom : FxTurnBack)->SetActive(true);
  // Leaves the effect time to be seen before Turned redraws the board and may open a dialog over
  // it.
  co_await Seconds(explodes ? 0.5 : 0.3);
  then();
}
