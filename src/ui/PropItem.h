#pragma once
#include "ui/FramedIcon.h"

struct Award;
struct ItemBase;
struct Mall;
struct Pack;
struct PermitAwardInfo;

// The icon of an item, an award, an offer, whatever a screen has at hand: picture, frame by its quality, count.
//   item->Show(award);                                                    with tips when it is tapped
//   FillGrid<PropItem>(grid, goItem, packs, [](PropItem& item, const Rec<Pack>& pack) { item.Show(pack); });
// The other operations change only what they name and keep the rest.
class PropItem : public FramedIcon {
 public:
  OPTIONAL(Label, num);
  OPTIONAL(Label, itemName);
  OPTIONAL(Sprite, debris);        // the piece of a puzzle that marks fragments
  OPTIONAL(Sprite, sprite_numBg);  // behind "3/5"
  OPTIONAL(SceneObject, obj_redCnt);
  OPTIONAL(SceneObject, newTip);
  OPTIONAL(SceneObject, buttonItem);
  OPTIONAL(Label, costLabel);     // these four belong to the screen around it
  VALUE(std::string, times, "");  // stands before the count: "×"

  int itemId = -1;         // what it shows; -1 is none
  int index = 0;           // its place in the screen's list
  Rec<Pack> item;          // the stack, when it shows one
  Rec<ItemBase> itemBase;  // whose frame it has

  PropItem() { frameName = "headframe_"; }

  // --- Everything new: nothing remains of what it showed before
  void Show(const Rec<Award>& award);
  void Show(const Rec<Pack>& pack);
  void Show(int itemId, int count = 0);
  void Clear();

  // Tapping it does this instead of showing tips.
  void OnTap(Callback<PropItem&> action);

  // --- Of awards and offers
  void InitTexture(const Rec<Award>& a);
  void InitTexture(const Rec<Mall>& mall);
  void InitTexture(const Rec<PermitAwardInfo>& awardInfo);
  void SetCostingStatusItem(const Rec<Award>& award);  // the count is red when the player hasn't got that much
  void InitPetHeadIcon(const Rec<Award>& a);
  void initPetPackageTexture(const Rec<Award>& a);

  // --- Of items
  void InitTexture(const Rec<Pack>& pack);
  void InitTexture(int itemId);
  void InitTextureWithoutGD(int itemId) { InitTexture(itemId); }
  void Init(int goodsId, int roleId);  // the first of both that is an item
  void InitGateDrop(int itemId, int cnt);
  // With hasNum "3/5": how many the player has, or nowHave, and how many are needed. Tapping calls the action.
  void Init(const Rec<ItemBase>& item, int type, bool hasNum, Callback<int> action, int index, int cnt);
  void Init(const Rec<ItemBase>& item, int type, bool hasNum, Callback<int> action, int index, int cnt, int nowHave);

  // --- Of characters and skills
  void InitRoleTexture(int itemId) { InitRoleTexture(itemId, 1); }
  void InitRoleTexture(int roleId, int quality);
  void InitHeadIconTexture(const std::string& str);
  void InitTextureWithPrefix(const std::string& str) { InitHeadIconTexture(str); }
  void InitSkillTexture(const std::string& str);

  // --- By the picture's own name
  void InitTexture(const std::string& str);
  void Init(const Rec<Award>& i);  // without a frame
  void Init(const Rec<ItemBase>& row);
  void Init(const Rec<ItemBase>& row, int count);  // and its name
  void Init(const Rec<ItemBase>& row, const Rec<Pack>& pack);
  void Init(const Rec<ItemBase>& row, int imgId, int cnt);
  void Init(const Rec<Mall>& mall);
  void Init(const Rec<Pack>& i);  // "99+" from a hundred on

  // --- Parts
  void SetFrameBG(const Rec<ItemBase>& row);
  void SetFrameBG(const Rec<Award>& pet, int num);
  void SetFrameBgAsSelect();
  void SetPropStartAndClass(int roleId);
  void SetCount(int64_t count);  // in short: 1.2万
  bool thisEnough() const { return enough_; }
  void SetThisEnough(bool enough);

  void SetNamed(bool on) { named_ = on, Lay(); }  // its name stands below it

 private:
  void SetPlainCount(int count);
  void ShowCount(const std::string& count);
  void ShowHave(int have, int need);
  void Lay() override;
  bool enough_ = true, named_ = false;
};
