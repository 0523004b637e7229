/*
 * Draws an item, pet, character or skill as an icon with its frame, count and name. Show empties
 * the icon first and binds the tap that goes with the thing; the InitTexture and Init overloads
 * set only what their source tells, so on a reused icon the rest stays. They share a few parts:
 * ShowThing or ShowHead for the picture, SetFrameBG for the frame and fragment mark, ShowCount for
 * the number. itemId, item and itemBase remember what is shown.
 */
#include "ui/PropItem.h"

#include "config/XmlSysConfig.h"
#include "engine/ui/TapArea.h"
#include "entities/Award.h"
#include "entities/ItemBase.h"
#include "entities/Mall.h"
#include "entities/Pack.h"
#include "entities/PermitAwardInfo.h"
#include "entities/PetConfig.h"
#include "entities/RoleConfig.h"
#include "net/Log.h"
#include "state/ChapterHelper.h"
#include "state/DataHelper.h"
#include "state/GameTool.h"
#include "state/Global.h"

namespace {
COMPONENT(PropItem, FramedIcon::Describe(a); a("named", &PropItem::SetNamed));

constexpr glm::vec2 kDebris{14, 14};  // from the upper left one
constexpr float kName = 14;           // below the icon
constexpr glm::vec4 kWhite{1}, kRed{1, 0, 0, 1};

// A num of 0 means that no count is written, as InitTexture for awards sets only counts above 0.
Rec<Award> ItemAward(int itemId, int num = 0, int type = Award::TYPE_ITEM) {
  auto award = New<Award>();
  award->type = static_cast<uint8_t>(type), award->itemId = itemId, award->num = num;
  return award;
}
std::string PropPath(const Rec<Award>& award) { return GameTool::GetTextureByName(ChapterHelper::AwardToImg(award)); }
}  // namespace

void PropItem::Lay() {
  FramedIcon::Lay();
  LayCornerText("num");
  // Measured from the middle: on an icon 76 high the name sits at -38 - 14 = -52.
  if (named_) Part<Label>("itemName", {0, -Size().y / 2 - kName})->SetFontSize(16);
}

// --- Everything new

void PropItem::Clear() {
  // An itemId of -1 marks an empty icon, which OnTap tests for.
  itemId = -1, item = nullptr, itemBase = nullptr;
  num->SetText(""), itemName->SetText("");
  debris->Object().SetActive(false);
  SetThisEnough(true);
  TurnGray(false);
  ShowFrame(1);
  textureIco->SetMainTexture(nullptr);
}

void PropItem::Show(const Rec<Award>& award) {
  // Comes before the null test, so that showing no award leaves an empty icon and not the previous
  // one.
  Clear();
  if (!award) return;
  if (award->type == Award::TYPE_PET) {
    // Gives a pet its frame, count and element, which InitTexture for awards would leave out.
    initPetPackageTexture(award);
    if (auto pet = XmlSysConfig::FindPetConfigById(award->itemId)) itemName->SetText(pet->name);
  } else {
    InitTexture(award);
  }
  // InitTexture for awards doesn't set it, and Clear has reset it to -1.
  itemId = award->itemId;
  DataHelper::BindOnClickItem(award, &Object());
}
void PropItem::Show(const Rec<Pack>& pack) {
  Clear();
  if (!pack) return;
  InitTexture(pack);
  DataHelper::BindOnClickItem(ItemAward(pack->goodsId), &Object());
}
void PropItem::Show(int id, int count) { Show(ItemAward(id, count)); }

void PropItem::OnTap(Callback<PropItem&> action) {
  Object().GetOrAdd<TapArea>()->onClick.Set(On(this, [this, action] {
    Log::d(" itemid " + std::to_string(itemId));
    // Tested at the tap, not when the action is set, so the action may be set before the icon is
    // filled.
    if (itemId != -1) action(*this);
  }));
}

// --- Of awards and offers

void PropItem::InitTexture(const Rec<Award>& a) {
  if (!a) return;
  // A pet gets just its head here, without frame, name or count.
  if (a->type == Award::TYPE_PET) return InitPetHeadIcon(a);
  const bool card = a->type == Award::TYPE_ROLE;
  ShowThing(PropPath(a));
  if (Rec<ItemBase> row =
          card ? Global->GetItemBaseById(DataHelper::CardOf(a->itemId)) : Global->GetItemBaseByAward(a)) {
    SetFrameBG(row);
    // A character's row is that of its card, so the name is cut before the word for card. A name
    // without that word stays whole, since find then returns npos.
    itemName->SetText(card ? row->name.substr(0, row->name.find("名片")) : row->name);
  }
  if (a->num > 0) SetCount(a->num);
}
void PropItem::InitTexture(const Rec<Mall>& mall) {
  if (mall) InitTexture(ItemAward(mall->goodsId, mall->num));
}
void PropItem::InitTexture(const Rec<PermitAwardInfo>& awardInfo) {
  if (awardInfo) InitTexture(ItemAward(awardInfo->itemId, awardInfo->count, awardInfo->type));
}
void PropItem::SetCostingStatusItem(const Rec<Award>& award) {
  InitTexture(award);
  // Must follow InitTexture, because writing a count there turns the letters white again.
  SetThisEnough(DataHelper::CheckAwardCostEnough(award));
}

void PropItem::InitPetHeadIcon(const Rec<Award>& a) { ShowHead(GameTool::GetBigHeadIconByAwardItemId(a)); }
void PropItem::initPetPackageTexture(const Rec<Award>& a) {
  InitPetHeadIcon(a);
  // Passes the count, not a quality: 1000 selects frame 7, any other number frame 1.
  SetFrameBG(a, a->num);
  if (a->num > 0) SetCount(a->num);
  if (Rec<PetConfig> pet = XmlSysConfig::FindPetConfigById(a->itemId)) {
    element->SetName("element_" + std::to_string(pet->element));
    element->Object().SetActive(true);
  }
}

// --- Of items

void PropItem::InitTexture(const Rec<Pack>& pack) {
  if (!pack) return;
  InitTexture(pack->goodsId);
  SetPlainCount(pack->goodsCount);
  item = pack, itemId = pack->goodsId;
}
void PropItem::InitTexture(int id) {
  ShowThing(GameTool::GetTextureByItemId(id));
  SetFrameBG(Global->GetItemBaseById(id));
}
void PropItem::Init(int goodsId, int roleId) {
  // The first id that has a row wins. If neither has one, the icon stays as it was.
  for (int id : {goodsId, roleId})
    if (Global->GetItemBaseById(id)) return InitTexture(id);
}
void PropItem::InitGateDrop(int id, int cnt) {
  // The id is turned into a string on purpose of the overload: the picture is looked up by name,
  // while an int would go through GetTextureByItemId.
  InitTexture(std::to_string(id));
  SetFrameBG(Global->GetItemBaseById(id));
  SetPlainCount(cnt);
}
void PropItem::Init(const Rec<ItemBase>& row, int type, bool hasNum, Callback<int> action, int place, int cnt) {
  if (!row) return;
  // Takes the number owned from the bag; callers with another number use the longer overload,
  // which doesn't set index.
  Init(row, type, hasNum, std::move(action), place, cnt, GameTool::GetBagPropNumById(row->id));
  index = place;
}
void PropItem::Init(const Rec<ItemBase>& row, int, bool hasNum, Callback<int> action, int place, int cnt, int nowHave) {
  if (!row) return;
  InitTexture(row->id);
  if (hasNum) ShowHave(nowHave, cnt);
  auto area = Object().GetOrAdd<TapArea>();
  // The place travels with the tap area and is read back at the tap, so the action gets the value
  // set last.
  area->parameter = place;
  area->onClick.Set([action](TapArea& tapped) { action(tapped.Parameter<int>()); });
}
void PropItem::ShowHave(int have, int need) {
  sprite_numBg->Object().SetActive(true);
  // Written directly, since ShowCount would put the times prefix before it and turn it white.
  // Owning 3 of 5 gives "3/5" in red.
  num->SetText(std::to_string(have) + "/" + std::to_string(need));
  SetThisEnough(have >= need);
}

// --- Of characters and skills

void PropItem::InitRoleTexture(int roleId, int quality) {
  ShowHead(GameTool::GetBigHeadIconByItemId(roleId));
  ShowFrame(quality);
  // A character without a config row still gets its head and frame, but no new marks.
  if (Rec<RoleConfig> role = XmlSysConfig::GetRoleConfig(roleId)) ShowMarks(role->element, role->roleClass);
}
void PropItem::InitHeadIconTexture(const std::string& str) { ShowHead(GameTool::GetBigHeadIconByName(str)); }
void PropItem::InitSkillTexture(const std::string& str) { ShowThing(GameTool::GetSkillIconByName(str)); }

// --- By the picture's own name

void PropItem::InitTexture(const std::string& str) { ShowThing(GameTool::GetTextureByName(str)); }
void PropItem::Init(const Rec<Award>& i) {
  ShowThing(PropPath(i));
  SetCount(i->num);
}
void PropItem::Init(const Rec<ItemBase>& row) {
  if (!row) return;
  // A fragment shows the picture of the card it belongs to, while itemId below keeps the
  // fragment's own id.
  InitTexture(std::to_string(row->itemType == ItemBase::ITEM_TYPE_DEBRIS ? DataHelper::CardOf(row->id) : row->id));
  SetFrameBG(row);
  itemId = row->id;
}
void PropItem::Init(const Rec<ItemBase>& row, int count) {
  if (!row) return;
  Init(row);
  itemName->SetText(row->name);
  SetCount(count);
}
void PropItem::Init(const Rec<ItemBase>& row, const Rec<Pack>& pack) {
  Init(row);
  SetPlainCount(pack->goodsCount);
  item = pack;
}
void PropItem::Init(const Rec<ItemBase>& row, int imgId, int cnt) {
  InitTexture(std::to_string(imgId));
  ShowFrame(row->quality);
  SetCount(cnt);
}
void PropItem::Init(const Rec<Mall>& mall) {
  const Rec<ItemBase> row = Global->GetItemBaseById(mall->goodsId);
  // Without a row the picture is found by the goods id, and the frame and itemId stay as they
  // were.
  row ? Init(row) : InitTexture(std::to_string(mall->goodsId));
  SetPlainCount(mall->num);
}
void PropItem::Init(const Rec<Pack>& i) {
  InitTexture(std::to_string(i->goodsId));
  // 99 is still written out, 100 becomes "99+". It bypasses ShowCount, so there is no times prefix
  // and the colour isn't reset.
  num->SetText(i->goodsCount > 99 ? "99+" : std::to_string(i->goodsCount));
  item = i;
}

// --- Parts

void PropItem::SetFrameBG(const Rec<ItemBase>& row) {
  // Without a row the former frame, fragment mark and itemBase all stay.
  if (!row) return;
  itemBase = row;
  ShowFrame(row->quality);
  const bool fragment = row->itemType == ItemBase::ITEM_TYPE_DEBRIS;
  // Built with the first fragment and then kept, hidden for other items. On an icon of 76 by 76 it
  // sits at (-24, 24) from the middle.
  if (fragment && !debris) {  // few items have it
    const glm::vec2 half = Size() / 2.f;
    Part<Sprite>("debris", {-half.x + kDebris.x, half.y - kDebris.y});
  }
  debris->Object().SetActive(fragment);
  // The last digit of the id picks the sprite: 1203 gives "p3".
  if (fragment) debris->SetName("p" + std::to_string(row->id % 10));
}
void PropItem::SetFrameBG(const Rec<Award>&, int num) { ShowFrame(num == 1000 ? 7 : 1); }
void PropItem::SetFrameBgAsSelect() { ShowFrame(0); }
void PropItem::SetPropStartAndClass(int roleId) {
  if (Rec<RoleConfig> role = XmlSysConfig::GetRoleConfig(roleId)) {
    // The star goes into the widget of the element and so replaces an element shown there.
    element->SetName("star_" + std::to_string(role->starId) + "_");
    roleClass->SetName("class_" + std::to_string(role->roleClass));
  }
}

void PropItem::SetCount(int64_t count) { ShowCount(GameTool::DisplayValue(count)); }
void PropItem::SetPlainCount(int count) { ShowCount(std::to_string(count)); }
void PropItem::ShowCount(const std::string& count) {
  num->SetText(times.value + count);
  SetThisEnough(true);  // a red "0/3" was another item's
}
// Red letters can be read in a white rim only, white ones in their dark one.
void PropItem::SetThisEnough(bool enough) {
  // Stores the new state and compares it with the old one in one step, so restyling happens only
  // on a change. Whoever colours num elsewhere leaves enough_ out of step, and the next call may
  // then do nothing.
  if (enough == std::exchange(enough_, enough)) return;
  num->SetColour(enough ? kWhite : kRed);
  // Keeps the width of the rim and changes its colour only; the dark one is read from the "count"
  // style.
  num->SetOutline({num->Style().outline.width, enough ? TextStyle::Find("count").outline.colour : kWhite});
}
