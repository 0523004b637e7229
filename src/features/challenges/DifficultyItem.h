#pragma once
#include "engine/Field.h"
#include "engine/ui/Label.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/UITexture.h"
#include "entities/Award.h"
#include "entities/ChallengeInfo.h"

// What a challenge brings, by the number of its list.
const List<Award>& LootsOf(const ChallengeInfo& info, int number);

// One of a challenge's ten difficulties: its name, who leads its monsters, the stars won, and a lock.
//   <include template="UIPrefab/GoldBattle/Difficulty" field="gateItem" class="GoldBattleItem"/>
class DifficultyItem : public Component {
 public:
  FIELD(Sprite, back);
  FIELD(Sprite, title);
  FIELDS(SceneObject, stars);
  FIELD(SceneObject, starGos);
  FIELD(SceneObject, lockIco);
  FIELD(Label, openLevel);
  FIELD(SceneObject, battleBtn);
  FIELD(SceneObject, nextBtn);  // in its place, larger: the hardest one that is open
  FIELD(SceneObject, fastBattleBtn);
  FIELD(Sprite, headFarme);
  FIELD(Sprite, headBg);
  FIELD(UITexture, headIco);
  FIELD(Sprite, headstar);

  int index = 0;  // the difficulty

 protected:
  void ShowLeader(int gateId, int mode);  // and the colours of the difficulty
  void ShowOpen(bool open, bool nextOpen, int star, bool fast, const std::string& opensWith);
};
