/*
 * Carries out the profile changes that have a panel of their own: name, sex, head and exchange
 * codes. Each panel checks the input, sends a request and, when that succeeds, calls Done, which
 * finds the page above it and closes the panel. On a failed answer the panel stays open for
 * another try. The head panel has two tabs that share one pair of grids, and useSpecialHead
 * decides which ids they hold and which request a tap sends.
 */
#include "features/social/profile/ProfilePanels.h"

#include "boot/entry/StartGameNameFont.h"
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "engine/ui/UITexture.h"
#include "entities/Award.h"
#include "entities/DecorationConf.h"
#include "entities/LastingInfo.h"
#include "entities/Player.h"
#include "entities/PlayerDecoration.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerRole.h"
#include "entities/RoleConfig.h"
#include "features/social/profile/ArmyInformationView.h"
#include "requests/ReqCdKey.h"
#include "requests/ReqLogin.h"
#include "requests/ReqPlayerDecoration.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"

namespace {
COMPONENT(ModifyNickName);
COMPONENT(ModifySex);
COMPONENT(SelectArmyImage);
COMPONENT(ConvertCode);

constexpr int kSpecial = 3, kFirstSpecial = 2000;  // the kind of decoration, and the one that everybody has
constexpr int kSpecialHead = 2;                    // as the server calls it
// Turns a decoration id into the picture number kept in headPlus: 2005 gives 5. The first one,
// 2000, would give 0, which means no special head, so it is raised to 1.
int PictureOf(int specialHead) { return std::max(specialHead - kFirstSpecial, 1); }

Player& Me() { return *UserInstance::UserData()->player; }
void Done(Component& panel) {
  if (auto page = panel.Object().GetInParents<ArmyInformationView>()) page->ClosePanel();
}

class HeadCell : public Component {
 public:
  FIELD(UITexture, icon);
  FIELD(SceneObject, worn);
};
}  // namespace

// --- Name

void ModifyNickName::UpdateDiamond() {
  // The first change is free, so 0 is shown until one has been made.
  label_diamond->SetText(UserInstance::instance->playerExtra->lastingInfo->hasChangeName ? kPrice : 0);
}
void ModifyNickName::OnClickRandNameButton() { label_inputNickName->SetText(StartGameNameFont::getNameByRandom()); }

int ModifyNickName::LengthOf(std::string_view name) {
  int length = 0;
  // Counts UTF-8 characters by skipping continuation bytes, whose top bits are 10. "小A1" gives 2 +
  // 1 + 1 = 4, and six Chinese characters reach the limit of 12. Spaces and punctuation count two.
  // The byte is unsigned because isalnum must not be given a negative value.
  for (unsigned char byte : name)
    if ((byte & 0xC0) != 0x80) length += std::isalnum(byte) && byte < 0x80 ? 1 : 2;
  return length;
}

void ModifyNickName::OnClickStartModifyNickName() {
  const std::string name = GameTool::getSpecialText(label_inputNickName->Text());
  // The text goes back into the box, so that the player sees the name that is checked and sent.
  label_inputNickName->SetText(name);
  if (name.empty()) return Toast("昵称输入不能为空,请输入要修改的昵称!!!");
  if (LengthOf(name) > kLongest) return Toast("昵称不能超过6个字或12个英文字符");
  const bool again = UserInstance::instance->playerExtra->lastingInfo->hasChangeName;
  // The name is copied into the callback, so what is sent is what was checked, even if the box
  // changes while the dialog is open.
  Dialog().Show("", again ? fmt::format("更换昵称需要{}钻石，是否更换？", kPrice) : "首次免费修改昵称，是否更换?",
                On(this, [this, name] { Change(name); }), {});
}
void ModifyNickName::Change(const std::string& name) {
  auto changed = [this](bool done) {
    Toast(done ? "昵称修改成功" : "昵称修改失败");
    if (!done) return;
    // Reached only on success; after a failure the typed name stays in the box.
    label_inputNickName->SetText("");
    Done(*this);
  };
  ReqLogin().ChangeName(On(this, changed), name);
}

// --- Sex

void ModifySex::Init() {
  sprite_male->SetQuietly(Me().sex == Player::SEX_MAN);
  sprite_female->SetQuietly(Me().sex != Player::SEX_MAN);
}
void ModifySex::OnClickConfirmButton() {
  const int chosen = sprite_male->IsOn() ? Player::SEX_MAN : Player::SEX_WOMAN;
  // With no change there is nothing to send, and the panel just closes.
  if (chosen == Me().sex) return Done(*this);
  auto changed = [this](bool done) {
    Toast(done ? "修改成功" : "修改失败");
    if (done) Done(*this);
  };
  // The page's redraw reads Me().sex, so the new value has to be stored before Done runs. The part
  // that stores it captures the choice alone and not the panel.
  ReqLogin().ChangeSex(On(
                           this,
                           [chosen](bool done) {
                             if (done) Me().sex = chosen;
                           },
                           changed),
                       chosen);
}

// --- Head

void SelectArmyImage::OnClickNormalHead() { useSpecialHead = false, InitHeadData(); }
void SelectArmyImage::OnClickExtendHead() { useSpecialHead = true, InitHeadData(); }

void SelectArmyImage::InitHeadData() {
  std::vector<int> own, missing;
  auto has = [&](int id) { return std::ranges::find(own, id) != own.end(); };
  const PlayerExtra& x = *UserInstance::instance->playerExtra;
  if (useSpecialHead) {
    // Everybody has this one, so it is listed even without an entry in the player's data. The has
    // check then keeps it from appearing twice if there is one.
    own.push_back(kFirstSpecial);
    for (const Rec<PlayerDecoration>& d : x.playerDecorationList)
      if (d->xtype == kSpecial && !has(d->decorationId)) own.push_back(d->decorationId);
    for (const Rec<DecorationConf>& row : XmlSysConfig::DecorationList())
      if (row->xtype == kSpecial && row->display == DecorationConf::VISIBLE && !has(row->id))
        missing.push_back(row->id);
  } else {
    // An ordinary head belongs to a role, so the player owns the heads of his fighters. The other
    // displayed roles go to the missing ones.
    for (const Rec<PlayerRole>& role : x.fighters) own.push_back(role->roleId);
    for (const Rec<RoleConfig>& row : XmlSysConfig::RoleList())
      if (row->display && !has(row->id)) missing.push_back(row->id);
  }
  Fill(own, missing);
}

void SelectArmyImage::Fill(const std::vector<int>& own, const std::vector<int>& missing) {
  auto show = [this](HeadCell& cell, int id) {
    cell.icon->mainTextureLater(useSpecialHead ? GameTool::GetShowUserHeadIcon(0, PictureOf(id))
                                               : GameTool::GetBigHeadIconByItemId(id));
    // A special head takes the place of the ordinary one, so an ordinary head counts as worn only
    // while headPlus is 0. With headPlus 5 the cell of id 2005 is marked, and no ordinary cell is.
    cell.worn->SetActive(useSpecialHead ? Me().headPlus == PictureOf(id) : !Me().headPlus && Me().head == id);
  };
  FillGrid<HeadCell>(grid_get, item, own, [&](HeadCell& cell, int id) {
    show(cell, id);
    cell.Object().Get<TapArea>()->onClick.Set(
        On(this, [this, id] { useSpecialHead ? OnClickSpecialHeadIcon(id) : OnClickHeadIcon(id); }));
  });
  // Missing heads are greyed and get no tap handler here.
  FillGrid<HeadCell>(grid_lock, item, missing, [&](HeadCell& cell, int id) {
    show(cell, id);
    cell.icon->TurnGray(true);
  });
  list->Reposition();
}
void SelectArmyImage::OnClickHeadIcon(int roleId) {
  // Picking the same role again is refused only while its head is showing; with a special head on,
  // the request goes out.
  if (roleId == Me().head && !Me().headPlus) return Toast("现在您已经是这个头像咯，请选择其它头像");
  auto changed = [this] {
    Toast("头像更换成功 !!!!");
    Done(*this);
  };
  ReqLogin().ChangeHead(On(this, changed), roleId);
}
void SelectArmyImage::OnClickSpecialHeadIcon(int id) {
  auto changed = [this](bool done) {
    if (!done) return;
    Toast("头像背景更换成功!!!");
    Done(*this);
  };
  // The same request as for frames and backgrounds, with 2 as the kind. It takes the full
  // decoration id, not the picture number.
  ReqPlayerDecoration().UpdateHeadFrameOrBackGround(On(this, changed), kSpecialHead, id);
}

// --- Codes

void ConvertCode::OnClickConvertButton() {
  const std::string code = input_code->Text();
  if (code.empty()) return Toast("兑换码不能为空!!!!");
  // The box is cleared at once, after the code has been copied, so a failed code has to be typed
  // again.
  input_code->SetText("");
  auto took = [this](const List<Award>& awards) {
    // An empty list means that the code brought nothing; the panel then stays open.
    if (awards.empty()) return;
    Toast("兑换码兑换成功! 请到邮箱查看所得兑换道具！！！");
    Done(*this);
  };
  ReqCdKey().Exchange(On(this, took), Texts::Trim(code));
}
