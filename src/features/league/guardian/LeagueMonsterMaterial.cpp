/*
 * Lets the player choose a number of items and hands it to a callback. Both Show methods work out
 * an upper limit, from the pack or from what a contribution can buy, and pass it to Open. Open
 * creates the view asynchronously, fills it through Init and then shows the window. The buttons
 * change the number within the limit, and onClickUse reports it without closing the pop-up, which
 * is left to the controller or to Close.
 */
#include "config/XmlSysConfig.h"
#include "entities/Award.h"
#include "entities/ItemBase.h"
#include "entities/Mall.h"
#include "features/league/guardian/LeagueMonsterMaterialController.h"
#include "state/UserData.h"
#include "ui/View.h"

class LeagueMonsterMaterial : public EasySmallView {
 public:
  FIELD(Label, lbName);
  FIELD(Label, lbDes);
  FIELD(Label, lbNum);
  FIELD(Label, lbUseCount);
  FIELD(PropItem, propItem);
  FIELD(SceneObject, buyCountBlock);
  FIELD(SceneObject, plusTenGo);
  FIELD(SceneObject, plusOne);
  FIELD(SceneObject, MinusOne);
  HANDLER(onClickUse);
  HANDLER(OnClickPlusOne);
  HANDLER(OnClickPlusTen);
  HANDLER(OnClickPlus100);
  HANDLER(OnClickMinusOne);
  HANDLER(Close);

  void Init(int itemId, int most, Callback<int> back, bool isShowPlus);

 private:
  void Choose(int count);
  void Plus(int count);
  Callback<int> callBack;
  // useNum never falls below 1, even when maxBuyCount is 0.
  int useNum = 1, maxBuyCount = 0;
};
POPUP(LeagueMonsterMaterial, AppearEffect(SHRINK, true));

// --- Opening

void LeagueMonsterMaterialController::Show(int itemId, Callback<int> back, bool isShowPlusTen) {
  Open(itemId, UserInstance::GetCountInPack(itemId), std::move(back), isShowPlusTen);
}
void LeagueMonsterMaterialController::Show(const Rec<Mall>& mall, Callback<int> back, bool isShowPlusTen) {
  const UserData& me = *UserInstance::UserData();
  // A cost in any other currency counts as an empty purse, which gives a limit of 0.
  const int purse = mall->costType == Award::TYPE_LEAGUE_CONTRIBUTION          ? me.leagueContribution
                    : mall->costType == Award::TYPE_LEAGUE_PERSON_CONTRIBUTION ? me.personContribution
                                                                               : 0;
  // Whole division rounds down: 250 at a cost of 100 buys 2. A cost of zero gives 0 and avoids the
  // division.
  Open(mall->goodsId, mall->cost > 0 ? purse / mall->cost : 0, std::move(back), isShowPlusTen);
}
void LeagueMonsterMaterialController::Open(int itemId, int most, Callback<int> back, bool isShowPlusTen) {
  // A pop-up that is still there is destroyed first, so the new one replaces it.
  if (goView) goView->Object().Destroy();
  CreateViewAysc("Common/Prefab_LeagueMonsterMaterial",
                 On(this, [this, itemId, most, back, isShowPlusTen](Ref<LeagueMonsterMaterial> view) {
                   view->Init(itemId, most, back, isShowPlusTen);
                   ShowWindow();
                 }));
}
void LeagueMonsterMaterialController::Close() { CloseWindow(); }
void LeagueMonsterMaterialController::Injected() {
  Close();
  Toast("注入成功，感谢您为家族做出的贡献！");
}

// --- The pop-up

void LeagueMonsterMaterial::Init(int itemId, int most, Callback<int> back, bool isShowPlus) {
  callBack = std::move(back), maxBuyCount = most;
  // This is the number in the pack, also when buying, where the limit comes from the purse.
  lbNum->SetText(UserInstance::GetCountInPack(itemId));
  Choose(1);
  propItem->InitTexture(itemId);
  // An item without a row keeps the name and description that the view already has.
  if (auto item = XmlSysConfig::ItemDict().find(itemId); item != XmlSysConfig::ItemDict().end())
    lbName->SetText(item->second->name), lbDes->SetText(item->second->info);
  for (SceneObject* button : {plusTenGo.get(), plusOne.get(), MinusOne.get()}) button->SetActive(isShowPlus);
  constexpr float kAlone = -4;  // where the count stands without its buttons
  glm::vec3 place = buyCountBlock->LocalPosition();
  if (!isShowPlus) place.x = kAlone;
  // Just x changes, so the count keeps its height and depth from the layout.
  buyCountBlock->SetLocalPosition(place);
}

void LeagueMonsterMaterial::Choose(int count) {
  useNum = count;
  lbUseCount->SetText(useNum);
}
void LeagueMonsterMaterial::OnClickPlusOne() {
  if (useNum + 1 > maxBuyCount) return Toast("兑换所需贡献不足");
  Choose(useNum + 1);
}
void LeagueMonsterMaterial::Plus(int count) {
  // From 5 with a limit of 12, ten more would be 15, so the choice stops at 12 and the message
  // appears. With a limit of 0 it stays at 1.
  if (useNum + count <= maxBuyCount) return Choose(useNum + count);
  Choose(std::max(maxBuyCount, 1));
  Toast("兑换所需贡献不足");
}
void LeagueMonsterMaterial::OnClickPlusTen() { Plus(10); }
void LeagueMonsterMaterial::OnClickPlus100() { Plus(100); }
void LeagueMonsterMaterial::OnClickMinusOne() { Choose(std::max(useNum - 1, 1)); }

void LeagueMonsterMaterial::onClickUse() { callBack(useNum); }
void LeagueMonsterMaterial::Close() { CloseWindow(); }
