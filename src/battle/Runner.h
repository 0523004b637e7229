#pragma once
#include "battle/CharactorState.h"
#include "battle/TextType.h"

struct AttackerSnap;
struct BattleLine;
class Live;

constexpr int kSummonRoleId = 9999;  // who acts in the line that brings a summoned creature

// Plays one line of the record: it puts the units into their states, hears when these have ended, and ends the line. Live
// adds one for each line to its own object. One unit may step in to protect another; all runners can do that.
class Runner : public Component {
 public:
  Rec<BattleLine> battleLine;
  Ref<Live> live;
  bool isShake = true;  // hits shake the camera

  // A state of a unit has ended.
  virtual void Switch(Charactor& ch, CharactorState& state);
  void CallRunOver();  // ends the line; once

  // --- Protecting
  struct Intervention {
    Ref<Charactor> intervene, beIntervene;  // who steps in, and for whom
    Rec<AttackerSnap> aks;                  // the protector after the line
    Ref<CharactorState> protect, back;
  };
  bool isIntervene = false;
  bool interveneOver = false;
  Intervention srIntervene;
  Callback<> ReadyInterveneOver;          // the protector stands there
  bool InitIntervene(Callback<> stands);  // sends it off; false: the line has none
  void InterveneProtect();                // it is hit, and then goes back

  // --- Shared by runners, states and presentations
  void ShakeCamera();
  void ShowText(int count);                     // the texts of all units of the line, for one of so many hits
  void ShowText(const Rec<AttackerSnap>& aks);  // those of one unit
  std::vector<TextType> GetCharaList(const Rec<AttackerSnap>& aks, int count) const;

 protected:
  Intervention FindIntervene() const;
  bool ProtectorIsBack() const { return isIntervene == interveneOver; }

 private:
  void SendProtectorBack();
  bool isOver_ = false;
};
