/*
 * Fills the card of another player or of the user. Both ways share one template, so the two data
 * types must name these fields alike; the fighting value is passed separately, because the user's
 * own is a total from UserInstance.
 */
#include "ui/PlayerBaseInfo.h"

#include "entities/OtherPlayer.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"

namespace {
COMPONENT(PlayerBaseInfo);
}

template <class Player>
void PlayerBaseInfo::Show(const Player& player, int fighting) {
  nameLabel->SetText(player.name);
  levelLabel->SetText(player.level);
  fightingLabel->SetText(fighting);
  titleSprite->mainTextureLaterNoCache(GameTool::GetFaceTitle(player.sex, player.faceLevel));
  headIconlSprite->mainTextureLaterNoCache(GameTool::GetShowUserHeadIcon(player.head, player.headPlus));
  vipLevelSprite->SetName(std::to_string(player.vipLevel));
}
void PlayerBaseInfo::init(const Rec<OtherPlayer>& otherPlayer) { Show(*otherPlayer, otherPlayer->fighting); }
void PlayerBaseInfo::initMyInfo() { Show(*UserInstance::UserData(), UserInstance::GetTotalFighting()); }
