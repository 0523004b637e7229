#pragma once
#include "battle/BattleHud.h"
#include "battle_screens/BattlePetItem.h"
#include "battle_screens/HeadHpBar.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/ImageText.h"
#include "engine/ui/Toggle.h"

struct Attacker;
class BattleConfig;

// The screen over every battle: round, speed, pause, skip and exit, the two large bars on top, and what the player is asked
// between waves. It decides nothing about the battle: the replay tells it what to show (BattleHud), and it hands back what
// the player has chosen.
//
// Its concerns stand in files of their own: BattleView.cpp (the controls), BattleViewOffers.cpp (pets, revival, sharing),
// BattleViewAttr.cpp (the two sides compared).
class BattleView : public EasyBaseView<BattleController>, public BattleHud {
 public:
  Ref<Live> live;

  // --- Controls
  FIELD(SceneObject, topGo);
  FIELD(SceneObject, showOrHide);  // the controls below
  FIELD(SceneObject, skipPlace);
  FIELD(Toggle, showUI);  // shows all of them
  FIELD(Toggle, showHp);
  FIELD(Toggle, pasue);  // on: the battle runs
  FIELD(SceneObject, pasuePanel);
  FIELD(Button, skipBtn);
  FIELD(Button, addSpeed);
  FIELDS(SceneObject, allButtonList);  // around each of them; the fourth one stays usable while a pet is chosen
  FIELD(ImageText, round);
  FIELD(SceneObject, beginBattle);
  FIELD(SceneObject, clickContinue);  // the connection was slow: tap to ask again
  FIELD(SceneObject, battleConfigPanel);
  FIELD(SceneObject, redArrow);
  FIELD(SceneObject, blueArrow);
  FIELD(SceneObject, greenArrow);
  FIELD(HeadHpBar, ourHeadHp);
  FIELD(HeadHpBar, enemyHeadHp);

  // --- Pets, revival, sharing
  FIELD(SceneObject, summonPanel);
  FIELD(Label, summonTime);
  FIELD(Grid, summonGrid);
  FIELD(BattlePetItem, summonItem);
  FIELD(SceneObject, revivePanel);
  FIELD(SceneObject, share_Btn);
  void ChooseSummon(int summonId);
  void OutTime();  // the first pet that is still there

  // --- Both sides compared
  FIELD(SceneObject, battleAttrPanle);
  FIELD(Label, myfight);
  FIELD(Label, myface);
  FIELD(Label, mybonus);
  FIELD(Label, mydefense);
  FIELD(Label, enemyfight);
  FIELD(Label, enemyface);
  FIELD(Label, enemybonus);
  FIELD(Label, enemydefense);
  FIELD(Grid, myGrid);
  FIELD(Grid, enemyGrid);
  FIELD(SceneObject, myAttrItem);
  FIELD(SceneObject, enemyAttrItem);

  HANDLER(OnClick_ChangSpeed);
  HANDLER(OnClick_Pasue);
  HANDLER(OnClick_PasuePanel);
  HANDLER(OnClick_Skip);
  HANDLER(OnClick_Exit);
  HANDLER(OnClick_ShowUI);
  HANDLER(OnClick_ShowHp);
  HANDLER(OnClick_BattleConfig);
  HANDLER(ClickContinue);
  HANDLER(OnClick_OpenAttr);
  HANDLER(OnClick_CloseAttr);
  HANDLER(CloseSummon);
  HANDLER(OnClick_ReviveGoOn);
  HANDLER(OnClick_CloseRevive);
  HANDLER(OnClick_ShareToGoOn);

  // --- For the replay: see BattleHud
  void BeginBattle() override;
  void HideBeginBattle() override { beginBattle->SetActive(false); }
  void UpdateData(int number) override { round->SetText(std::to_string(number)); }
  void ShowTop(bool on) override { topGo->SetActive(on); }
  void ShowControls(bool on) override { showOrHide->SetActive(on && showUI->IsOn()); }
  void SetButtonEnable(bool on) override;
  void ButtonShow(bool on) override;
  void ShowView(bool on) override { Object().SetActive(on); }
  void ShakeHead(Charactor& unit) override;
  void InitHeadHpsWithBF() override;
  void InitBattleAttr() override;
  void ChangeHead(bool left, Charactor* unit) override;
  bool ShowsHp() const override { return showHp->IsOn(); }
  void SetShowsHp(bool on) override { showHp->SetQuietly(on); }
  void ReSetSpeed(float speed) override;
  void ClearPasue() override;
  void Over() override;
  void OpenSummon(Callback<int> choose) override;
  void WaitForWave() override { WatchWave(6.5f); }
  void NextWave() override { ++waveData_; }
  void OfferToContinue() override { clickContinue->SetActive(true); }
  void OpenRevive(Callback<> goOn, Callback<> giveUp) override;
  void OpenShare(Callback<> goOn) override;
  void HideRevive() override { revivePanel->SetActive(false); }
  void GuiderFristAttack() override;
  void GuiderAttackInfo() override;
  void GuiderShift() override;
  void ClearGuidreGOs() override;

  void InitView() override;
  void OnDestroy() override;

 private:
  void InitHeadHps();
  void InitHeadHp(const List<Attacker>& attackers, HeadHpBar& bar);
  void InitButtons();
  static void Enable(SceneObject& control, bool on);
  void SetSpeed(float speed);
  void ShowSpeed(float speed);
  void OnClickPasue(bool running);
  Routine Announce();
  void AddGuiderGo(SceneObject& arrow, const glm::vec3& place, SceneObject& parent);

  // A wave that was asked for and does not come
  void WatchWave(float wait);
  Routine DelayCheckButtonEnable(float wait);
  void OnForceSkip();
  void Exit();
  int waveData_ = 0, recheckCount_ = 0;

  int hpTaps_ = 0;  // on the switch of the units' bars

  // Pets
  void CreatePetDate();
  void AddPetItem(const BattlePetItem::PetInfo* pet, int order);
  bool FollowStoredOrder(const Callback<int>& choose);
  void ShowSummon(Callback<int> choose);
  void SummonAddCDTimer();
  std::vector<Ref<BattlePetItem>> petItems_;
  Callback<int> summonAction_;
  float tempSpeed_ = 1;
  std::vector<int> storedPets_;  // the order in which the player wants them to be sent
  size_t storedIndex_ = 0;

  Callback<> reviveGoOn_, reviveGiveUp_, shareGoOn_;
  Ref<BattleConfig> battleConfig_;
  std::vector<Ref<SceneObject>> guiderList_;
};
