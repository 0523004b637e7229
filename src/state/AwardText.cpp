/*
 * Turns award texts into records, one per row.
 */
#include "state/AwardText.h"

#include "engine/Texts.h"
#include "entities/Award.h"

List<Award> AwardText::stringToAwardList(std::string_view text) {
  List<Award> awards;
  // Copied so it can be resized: "3,0" becomes type 3, item 0, count 0, and numbers past the third
  // are dropped.
  for (std::vector<int> entry : Texts::IntRows(text)) {
    entry.resize(3);  // what is missing counts as 0
    auto award = New<Award>();
    award->type = entry[0], award->itemId = entry[1], award->num = entry[2];
    awards.push_back(award);
  }
  return awards;
}
