#pragma once
#include "entities/DreamPagodaBuff.h"
#include "net/List.h"
#include "ui/UIEmojiLabel.h"

// What a door offers, as a card.
class DreamTowerGateBuffItem : public Component {
 public:
  FIELD(Label, title);
  FIELD(UIEmojiLabel, content);
  FIELD(SceneObject, alreadyGot);   // in this run, by an earlier fight
  FIELD(SceneObject, correctIcon);  // the running fight brings it
  HANDLER(OnClickBuff);

  Rec<DreamPagodaBuff> data;
  Callback<Rec<DreamPagodaBuff>> OnClick;
  void Init(const Rec<DreamPagodaBuff>& buff);
  void ShowCorrectIcon(bool show);

  static std::string ShowRarity(const DreamPagodaBuff& buff);  // its name in the colour of its rarity
  // A card for each buff; those beyond hide.
  static void ShowAll(const std::vector<Ref<DreamTowerGateBuffItem>>& cards, const List<DreamPagodaBuff>& buffs);
};
