#pragma once
#include "engine/Component.h"
#include "ui/ScreenNamed.h"

// The ways to the game's features, with the level from which each is open, for callers that stand below them. Features
// open each other by Open<…>. Made where it is used, for the view or component that was tapped:
//   GotoHelper(this).OnClickShop(ShopType::Props);
class GotoHelper {
 public:
  explicit GotoHelper(Component* mb) : mb(mb) {}

  // At the end of this frame, as long as the owner is shown until then: as the screen is, or as a window in any case.
  void NextModule(Rec<BaseController> bc) const;
  void NextModuleForWin(Rec<BaseController> bc) const;
  void NextModule(const ScreenNamed& screen) const { NextModule(screen.MakeAfterTap()); }

  // Characters, pets, line-ups
  void OnClickRole() const;
  void OnClickTenLucky() const;
  void OnClickLineUp() const;
  bool OnClickPet() const;  // false: the player has none, and was told
  void OnClickRadar() const;
  void OnClickCompound(Rec<BaseController> cc = nullptr) const;  // or the one that was prepared

  // Gates and fights
  void OnTranscriptClick() const;  // the map of the gate that comes next
  void ClickPVPSearch() const;
  void ClickRankList() const;

  // Houses, leagues
  void OnClickDollHouse() const;
  static Routine MainDollHouse();  // without asking for the level; runs on whoever wants to go there
  void OnClickHouseItem(Rec<BaseController> ufc = nullptr) const;
  void OnClickLeague() const;  // the own league's home, or the list of leagues

  // Bag, shops, tasks, mail
  void OnClickPack() const;
  void OnClickShop(int type) const;
  void OnClickCharge() const;
  void OnClickFirstCharge() const;
  void OnClickTask() const;
  void OnClickMail() const;
  void OnClickFriends() const;
  void OnClickActivity() const;
  void OnClickActivityCenter() const;
  void OnClickAnswerQuestion() const;
  void OnClickAdView() const;

 private:
  bool CanOpen(const Rec<BaseController>& bc) const { return bc && mb && mb->ActiveAndEnabled(); }
  Ref<Component> mb;
};
