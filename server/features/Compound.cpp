#include "requests/ReqGuide.h"
#include "requests/ReqMoudleSwitch.h"
#include "requests/ReqPack.h"
#include "server/game/Feature.h"
#include "server/game/Luck.h"
#include "server/game/Tables.h"
#include "server/web/ContentService.h"

// What is made of pieces, and the lock that protects them from robbers.
namespace server {
namespace {
enum Refusal { kNoRecipe = 20012, kPiecesMissing = 20013 };
constexpr int kFirstCard = 3001, kLastCard = 3999;
constexpr int kGuidedCard = 3200;  // the guide's player makes her of pieces that he only seems to have

// The first card of somebody new makes her join: the client shows her, and offers her a place in the team.
void GiveProduct(Account& me, const Award& product, int64_t num) {
  const bool isCard = product.itemId >= kFirstCard && product.itemId <= kLastCard;
  if (isCard) me.Give(Award::TYPE_ROLE, product.itemId, 1), --num;
  if (num > 0) me.Give(product.type, product.itemId, num);
}

bool Combine(Account& me, int id, int num) {
  const Rec<::Combine> recipe = XmlSysConfig::CombineList().Find([=](auto& r) { return r->id == id; });
  if (!recipe || num < 1) throw Refused{kNoRecipe, ""};
  for (const Rec<Award>& piece : recipe->baseInfo)
    if (me.Count(piece->type, piece->itemId) < int64_t{piece->num} * num) throw Refused{kPiecesMissing, ""};
  me.Take(Award::TYPE_GOLD, 0, int64_t{recipe->gold} * num);
  for (const Rec<Award>& piece : recipe->baseInfo) me.Take(piece->type, piece->itemId, int64_t{piece->num} * num);
  for (const Rec<Award>& product : recipe->toInfo) {
    GiveProduct(me, *product, int64_t{product->num} * num);
    Luck::Tell(me, "合成", product->itemId);
  }
  me.Did(Deed::Combined, num, id);
  return true;
}

bool SetLock(Account& me, int state) {
  me.player->itemLockState = state;
  me.PlayerChanged();
  return true;
}

const Feature compound([](Functions& f) {
  f.On(&ReqPack::Combine, &Combine);
  f.On(&ReqGuide::CombineTiePi, [](Account& me, int id, int) {
    const bool isNew = !me.extra->fighters.Find([](auto& role) { return 3000 + 10 * role->roleId == kGuidedCard; });
    if (id == kGuidedCard && isNew) me.Give(Award::TYPE_ROLE, kGuidedCard, 1);
    return id == kGuidedCard;
  });
  // It needs a lock and takes none: a robbery does.
  f.On(&ReqPack::OpenItemLock, [](Account& me) {
    return me.Count(Award::TYPE_ITEM, ItemBase::LOCK_ITEM_ID) > 0 && SetLock(me, Player::ITEM_LOCK_STATE_ON);
  });
  f.On(&ReqPack::CloseItemLock, [](Account& me) { return SetLock(me, Player::ITEM_LOCK_STATE_OFF); });

  f.On(&ReqMoudleSwitch::QueryMoudleSwitch, [](Account&, int id) {
    auto answer = New<MoudleSwitch>();
    answer->id = id;
    if (id == MoudleSwitch::SWITCH_联系客服_ID) {
      answer->name = "联系客服", answer->display = 1;
      answer->url = *ContentService::here + "texts/support.html";
    }
    if (id != MoudleSwitch::SWITCH_我要变强_ID) return answer;
    answer->name = "变强小贴士", answer->extral = "问问客服", answer->display = 1;
    answer->content =
        "每天先把体力用完，副本会掉落碎片和经验瓶。\n集齐碎片，就能在“合成”里签下新的伙伴。\n"
        "不用着急，每天来一会儿，就会越来越强！";
    return answer;
  });
});
}  // namespace
}  // namespace server
