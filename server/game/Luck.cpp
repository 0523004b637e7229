/*
 * Sends a line about a rare character card to all connected accounts, the winner's included, and
 * quietly passes over everything else.
 */
#include "server/game/Luck.h"

#include "config/ItemIds.h"
#include "engine/draw/TextLayout.h"
#include "server/game/Tables.h"
#include "server/game/World.h"

namespace server {
void Luck::Tell(const Account& who, const std::string& where, int itemId) {
  const auto card = XmlSysConfig::ItemDict().find(itemId);
  if (!ItemIds::IsWholeRoleCard(itemId) || card == XmlSysConfig::ItemDict().end() ||
      card->second->quality < ItemConst::RARE_ORANGE)
    return;
  // The text has colour tags of its own, so the player's name goes in without any.
  const std::string text = fmt::format("恭喜 [ffd978]{}[-] 在{}中遇见了 [ffa126]{}[-]！",
                                       WithoutMarkup(who.player->name), where, card->second->name);
  for (auto& [id, account] : who.world.Accounts())
    if (account->connected) account->pushes.PushUserEvent(text);
}
}  // namespace server
