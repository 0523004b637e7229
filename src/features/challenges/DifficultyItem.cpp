/*
 * Draws what the rows of a challenge's difficulties have in common and picks a loot list by
 * number. ShowLeader sets the name, frame and head from index, which must be set before the call,
 * and ShowOpen chooses between lock, stars and battle buttons.
 */
#include "features/challenges/DifficultyItem.h"

#include "config/XmlSysConfig.h"
#include "entities/NpcRole.h"
#include "state/GameTool.h"

const List<Award>& LootsOf(const ChallengeInfo& info, int number) {
  const List<Award>* all[] = {&info.loots1, &info.loots2, &info.loots3, &info.loots4, &info.loots5,
                              &info.loots6, &info.loots7, &info.loots8, &info.loots9, &info.loots10};
  // Static, because a reference to it is returned. A number out of range, such as -1, gives this
  // empty list.
  static const List<Award> none;
  return number >= 0 && number < static_cast<int>(std::size(all)) ? *all[number] : none;
}

void DifficultyItem::ShowLeader(int gateId, int mode) {
  constexpr int kLeads = 1;
  title->SetName("checkpoint_word_0" + std::to_string(index + 1));
  // Index 0 to 4 gives 2 to 6, index 5 to 7 gives 7, and later ones 8.
  const int colours = index < 5 ? index + 2 : index < 8 ? 7 : 8;
  headFarme->SetName("sheadframe_0" + std::to_string(colours));
  headBg->SetName("headframe_bg_0" + std::to_string(colours));
  const Rec<NpcRole> leader =
      XmlSysConfig::ShowNpcRole(gateId, mode).Find([](auto& npc) { return npc->npcType == kLeads; });
  if (!leader) return;
  headIco->mainTextureLater(GameTool::GetBigHeadIconByItemId(leader->modelId));
  headstar->SetName("star_" + std::to_string(leader->starId) + "_");
}

void DifficultyItem::ShowOpen(bool open, bool nextOpen, int star, bool fast, const std::string& opensWith) {
  const bool hardest = open && !nextOpen;
  back->SetName(hardest ? "row_on" : open ? "row" : "row_shut");
  title->SetAlpha(open ? 1 : 0.6f);
  headIco->TurnGray(!open);
  openLevel->SetText(opensWith);
  openLevel->Object().SetActive(!open);
  lockIco->SetActive(!open);
  starGos->SetActive(open);
  fastBattleBtn->SetActive(open && fast);
  // Must precede battleBtn, which shows on open rows where this one does not.
  nextBtn->SetActive(hardest && !fast);
  battleBtn->SetActive(open && !nextBtn->ActiveSelf());
  for (int i = 0; i < static_cast<int>(stars.size()); ++i) stars[static_cast<size_t>(i)]->SetActive(i < star);
}
