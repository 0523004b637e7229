#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "features/characters/RoleModelShow.h"
#include "ui/Replies.h"
#include "ui/StaticModelController.h"

struct PlayerRole;
struct RoleConfig;
class RoleShowView;

// One tab of a character's screen. It is told once who shows: when it is chosen, and when the player goes on to another
// character. It reads what he has of her anew each time, as pushes bring new records.
class RoleTab : public Component {
 public:
  Ref<RoleShowView> roleShow;
  Ref<RoleModelShow> roleModel;  // the screen's own; she turns on its stage
  Rec<RoleConfig> playConfig;    // who shows
  bool isHave = false;

  void Init(Rec<RoleConfig> pr, bool have) {
    hers.Forget();
    playConfig = std::move(pr), isHave = have;
    Show();
  }
  virtual StaticModelController::Resource TopBar() const { return StaticModelController::ENERY; }

 protected:
  virtual void Show() = 0;
  Rec<PlayerRole> Role() const;  // as the player has her now; none: not owned
  bool Shows() const { return playConfig && ActiveAndEnabled(); }
  // Of replies, what the view makes of them belongs to the character for whom they were asked:
  //   ReqRole().Rebirth(hers(On(this, &ChangeLife::RebirthCallBack)), playConfig->id);
  Newest hers;
};
