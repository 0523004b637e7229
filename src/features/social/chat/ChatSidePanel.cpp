/*
 * Shows one of three panels beside the chat: the feelings, the loudspeaker or the shielded
 * players. Pressing the button of the loudspeaker or of the shield list a second time leads back
 * to the feelings. A chosen feeling goes to the owner through sendEmote, while the loudspeaker and
 * the lifting of a shield send their own requests. What the player typed and the local shield list
 * change only after the server has agreed.
 */
#include "features/social/chat/ChatSidePanel.h"

#include "config/ItemIds.h"
#include "engine/Texts.h"
#include "entities/Mall.h"
#include "entities/PlayerExtra.h"
#include "features/shop/GoodsAttributeController.h"
#include "features/social/chat/ChatController.h"
#include "features/social/chat/ChatMsgMgr.h"
#include "features/social/chat/ChatRows.h"
#include "requests/ReqPack.h"
#include "requests/ReqZubChat.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(EmotionUserSpeakerView);

class ShieldItem : public Component {
 public:
  FIELD(Label, shieldName);
  FIELD(TapArea, liftShieldBtn);
};
}  // namespace

void EmotionUserSpeakerView::Awake() {
  std::vector<std::string> names;
  for (int i = 1; i <= Emote::kCount; ++i) names.push_back("emote_" + std::to_string(i));
  FillGrid<Emote>(emotionGrid, emotionItem, names, [this](Emote& emote, const std::string& name) {
    emote.Show(name);
    // The name is copied, since the list dies with this method. sendEmote is read at the tap, so
    // the owner may set it later or replace it.
    emote.Object().Get<TapArea>()->onClick.Set(On(this, [this, name] { sendEmote(name); }));
  });
  Show(emotionObj.get());
}

void EmotionUserSpeakerView::Show(SceneObject* panel) {
  // Exactly one panel is on, which lets the handlers ask ActiveSelf which one it is.
  for (auto* each : {emotionObj.get(), userSpeakObj.get(), shieldListPanel.get()}) each->SetActive(each == panel);
  title->SetText(panel == emotionObj ? "表情" : panel == userSpeakObj ? "小喇叭" : "屏蔽");
}
void EmotionUserSpeakerView::OnClickSendEmotion() { Show(emotionObj.get()); }

// --- The loudspeaker

void EmotionUserSpeakerView::OnClickSendUserSpeak() {
  if (userSpeakObj->ActiveSelf()) return Show(emotionObj.get());
  // Without a loudspeaker in the pack the shop's offer opens in place of the input.
  if (UserInstance::GetCountInPack(ItemIds::kLoudspeaker) < 1) return BuyHorn();
  Show(userSpeakObj.get());
}
void EmotionUserSpeakerView::BuyHorn() {
  const Rec<Mall> offer = UserInstance::instance->playerExtra->mallInfo.Find(
      [](auto& mall) { return mall->goodsId == ItemIds::kLoudspeaker; });
  if (!offer) return Dialog().Show("该商品已下架");
  GlobalManager::instance->goodsAttributeController->Show(offer);
}
void EmotionUserSpeakerView::OnClickSendBtn() {
  const std::string text = GameTool::getSpecialText(ContentInput->Text());
  // Tested after getSpecialText, so a text of which nothing is left is refused too.
  if (text.empty()) return Toast("输入不能为空!");
  const int needed = GameTool::GetFuncMallDataByKey("CANTALK");
  if (UserInstance::UserData()->level < needed) return Toast("需要" + std::to_string(needed) + "级才能使用小喇叭");
  // The colour is the place of the toggle that is on: the third gives 2, and with none on it stays
  // 0.
  int colour = 0;
  for (size_t i = 0; i < ToggleColorList.size(); ++i)
    if (ToggleColorList[i]->IsOn()) colour = static_cast<int>(i);
  auto sent = [this](bool done) {
    // After a failure the text stays for another try.
    if (done) ContentInput->SetText(""), Show(emotionObj.get());
  };
  ReqPack().Loudspeaker(On(this, sent), colour, text);
}

// --- Shielded players

void EmotionUserSpeakerView::onClickShieldList() {
  if (shieldListPanel->ActiveSelf()) return Show(emotionObj.get());
  Show(shieldListPanel.get());
  initBlockList();
}
void EmotionUserSpeakerView::initBlockList() {
  FillGrid<ShieldItem>(
      shieldGrid, shieldItem, ChatMsgMgr::chatMsgMgr->GetShieldPlayers(),
      [this](ShieldItem& row, const Rec<SuperPlayerInfo>& player) {
        row.shieldName->SetMarkup(false), row.shieldName->SetText(player->name);
        // The id stands as text in extral; the name doesn't identify a player.
        const int64_t id = Texts::ParseOr<int64_t>(player->extral, 0);
        row.liftShieldBtn->onClick.Set(On(this, [this, id] { Lift(id); }));
      },
      noShield);
}
void EmotionUserSpeakerView::Lift(int64_t playerId) {
  auto lifted = [playerId](bool done) {
    // The player is taken from the local list before the reload, because the window fills its
    // shield list from there.
    if (done) ChatMsgMgr::chatMsgMgr->RemoveShieldPlayer(playerId), ChatController::Reload();
  };
  ReqZubChat().RemoveShieldPlayers(On(this, lifted, &EmotionUserSpeakerView::initBlockList), playerId);
}
