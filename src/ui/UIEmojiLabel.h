#pragma once
#include "engine/ui/Label.h"

// A label with small pictures in its text: "(火)" and "(白羊)" show the mark of the element or the star sign. A word that
// names none stays as it is.
class UIEmojiLabel : public Label {
 public:
  void ShowEmojiText(std::string_view strText);
  void DestroyEmojiSpr();

 private:
  std::vector<Ref<SceneObject>> mEmojiList;
};
