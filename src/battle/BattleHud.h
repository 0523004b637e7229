#pragma once
#include "battle/BattleController.h"
#include "engine/Callback.h"
#include "ui/BaseView.h"

class Charactor;

// What the replay asks of the screen that lies over the battle: BattleView derives from this beside its view's base and
// takes the place with Register(this, this). Without an open screen the calls reach a stand-in, which only keeps the speed,
// so nobody asks whether there is one.
class BattleHud {
 public:
  static BattleHud& ins();
  static bool IsOpen();
  static void Register(BaseView* view, BattleHud* hud);  // ends with the view

  virtual ~BattleHud() = default;

  // --- What is shown
  virtual void BeginBattle() {}             // the banner at the start
  virtual void HideBeginBattle() {}         // and away with it
  virtual void UpdateData(int round) {}     // the round's number
  virtual void ShowTop(bool on) {}          // the top bar
  virtual void ShowControls(bool on) {}     // the buttons below
  virtual void SetButtonEnable(bool on) {}  // they stay visible
  virtual void ButtonShow(bool on) {}
  virtual void ShowView(bool on) {}                       // all of it, for a shot without it
  virtual void ShakeHead(Charactor& unit) {}              // the head picture of the unit's side
  virtual void InitHeadHpsWithBF() {}                     // the two top bars, from the wave that has just come
  virtual void InitBattleAttr() {}                        // the line-ups' comparison
  virtual void ChangeHead(bool left, Charactor* unit) {}  // whom a side's top bar shows; none: nobody

  // The units' bars are shown, as the player has switched it.
  virtual bool ShowsHp() const { return showHp_; }
  virtual void SetShowsHp(bool on) { showHp_ = on; }

  // --- Speed. It is the game's time scale; only the player's own choice is remembered beyond the battle.
  virtual void ReSetSpeed(float speed);
  virtual void ClearPasue() {}  // a paused battle goes on
  virtual void Over() {}        // it is decided: nobody is asked any more whether he wants to leave it
  float CurrSpeed() const { return currSpeed_; }

  // --- Waves
  virtual void OpenSummon(Callback<int> choose) {}  // which pet comes along with the next wave; 0 for none
  virtual void WaitForWave() {}                     // asked for; the screen asks again when it does not come
  virtual void NextWave() {}                        // the way to the next wave has begun
  virtual void OfferToContinue() {}                 // the connection was slow: a tap asks for the wave again
  virtual void OpenRevive(Callback<> goOn, Callback<> giveUp) { giveUp(); }
  virtual void OpenShare(Callback<> goOn) {}
  virtual void HideRevive() {}

  // --- The newbie guide's arrows
  virtual void GuiderFristAttack() {}
  virtual void GuiderAttackInfo() {}
  virtual void GuiderShift() {}
  virtual void ClearGuidreGOs() {}

 protected:
  float currSpeed_ = 1;

 private:
  bool showHp_ = true;
};
