/*
 * Changes what others see of a player: name, sex, head, head frame and background. It also sells
 * decorations, for diamonds or by an order in money, and redeems gift codes. A decoration is first
 * owned, as a record in the player's list, and only then worn. Decorations::Give is the way in for
 * items, purchases and prepared accounts; it adds the record, tells the client and has the charm
 * looked at again.
 */
#include "engine/Content.h"
#include "engine/Texts.h"
#include "requests/ReqCdKey.h"
#include "requests/ReqLogin.h"
#include "requests/ReqPlayerDecoration.h"
#include "server/features/shop/Shop.h"
#include "server/features/social/Decorations.h"
#include "server/game/Charm.h"
#include "server/game/Feature.h"
#include "server/game/Mails.h"
#include "server/game/Orders.h"
#include "server/game/Others.h"
#include "server/game/Tables.h"
#include "server/game/Written.h"

// The player's own page: name, sex, head, frame, background, and gift codes.
namespace server {
namespace {
constexpr int kNamePrice = 300;
enum Code { NoSuchThing = 10135, NotOwned = 10136, Owned = 10137, NoSuchCode = 10100, CodeUsed = 10101 };
enum Decoration { HeadFrame, Background, SpecialHead };
constexpr int kFirstSpecialHead = 2000, kBuyType = 11, kByActivitiesOnly = 9000;  // a price in money above this says so

bool ChangeName(Account& me, const std::string& name) {
  // Comes before the payment, so a name that is refused costs nothing.
  if (const int fault = Written::FaultOfPlayersName(me.world, name)) throw Refused{fault, ""};  // also his present one
  int32_t& changed = me.extra->lastingInfo->hasChangeName;
  // The first change is free: the mark is still 0 then, and every later one costs 300 diamonds.
  if (changed) me.Take(Award::TYPE_DIAMOND, 0, kNamePrice);
  changed = 1;
  me.player->name = name;
  me.PlayerChanged();
  me.pushes.PushLastingInfo(me.extra->lastingInfo);
  return true;
}

// Three decorations belong to everybody without a record: the default background, the default
// frame and the first special head. They can be worn at once and not bought.
bool Owns(const Account& me, int id) {
  return id == DecorationConf::ID_默认背景 || id == DecorationConf::ID_默认头框 || id == kFirstSpecialHead ||
         me.extra->playerDecorationList.Find([&](auto& d) { return d->decorationId == id; });
}
// Only adds the record. It neither looks for a duplicate nor tells the client, so callers check
// with Owns first.
void Own(Account& me, const DecorationConf& row) {
  auto own = New<PlayerDecoration>();
  own->decorationId = row.id, own->xtype = row.xtype;
  me.extra->playerDecorationList.push_back(own);
}

bool Wear(Account& me, int type, int id) {
  if (!Owns(me, id)) throw Refused{NotOwned, ""};
  Player& p = *me.player;
  if (type == HeadFrame) p.headFrame = id;
  else if (type == Background) p.bg = id;
  else p.headPlus = std::max(id - kFirstSpecialHead, 1);
  me.PlayerChanged();
  return true;
}

// Each line of the list is a code, a space and the awards; lines of any other shape are passed
// over. With no list at all every code is unknown. Used codes are kept per player, so one code
// serves many players once each. The things come by mail, and the returned awards are only for
// showing.
List<Award> Exchange(Account& me, const std::string& typed) {
  const std::string code = Written::AsCode(typed);
  for (const std::string& line : Texts::Split(Content::ReadShipped("giftcodes").value_or(""), "\n")) {
    const std::vector<std::string> words = Texts::Words(line, " ");
    if (words.size() != 2 || words[0] != code) continue;
    List<std::string>& used = me.kept.Get<List<std::string>>("codes");
    if (used.Contains(code)) throw Refused{CodeUsed, ""};
    used.push_back(code);
    Mails::Send(me, {.title = "兑换码礼包", .text = "这是兑换码带来的礼物，请收下吧！", .awards = words[1]});
    return ReadAwards(words[1]);
  }
  throw Refused{NoSuchCode, ""};
}

const Sells decorations([](Account& me, Order& order) {
  const std::vector<int> text = Orders::Text(order);
  // The order's text must be three numbers: 11, the decoration's id and one more that is not
  // looked at. False means the order is not for a decoration sold here.
  const Rec<DecorationConf> row = text.size() == 3 && text[0] == kBuyType ? Decorations::Find(text[1]) : nullptr;
  if (!row || row->rmb < 1 || row->rmb > kByActivitiesOnly) return false;
  Shop::Charged(me, order, row->rmb);
  // Give refuses what is owned already, and by now the order has been charged. The test keeps that
  // refusal from breaking off the sale before the client hears of it.
  if (!Owns(me, row->id)) Decorations::Give(me, *row);
  me.pushes.PushBuyDecorationSuccess(row->id);
  return true;
});

constexpr int kPreparedHead = 2003;
const Feature profile(
    [](Functions& f) {
      f.On(&ReqLogin::ChangeName, &ChangeName);
      f.On(&ReqLogin::ChangeSex, [](Account& me, int sex) {
        me.player->sex = sex == Player::SEX_MAN ? Player::SEX_MAN : Player::SEX_WOMAN;
        me.PlayerChanged();
        return true;
      });
      f.On(&ReqLogin::ChangeHead, [](Account& me, int roleId) {
        // Only the head of a fighter the player has can be chosen. It also ends a special head, by
        // setting headPlus to 0.
        if (!me.extra->fighters.Find([&](auto& r) { return r->roleId == roleId; })) throw Refused{NotOwned, ""};
        me.player->head = roleId, me.player->headPlus = 0;
        me.PlayerChanged();
        return roleId;
      });
      f.On(&ReqLogin::ShowActiveSuitFace, [](Account& me) { return std::tuple(me.player->face, Charm::OfSuits(me)); });
      f.On(&ReqPlayerDecoration::UpdateHeadFrameOrBackGround, &Wear);
      f.On(&ReqPlayerDecoration::BuyHeadFrameOrBackGround, [](Account& me, int id, int) {
        const Rec<DecorationConf> row = Decorations::Find(id);
        // A price below 1 means it is not sold for diamonds.
        if (!row || row->diamond < 1) throw Refused{NoSuchThing, ""};
        // Has to come before the payment: Give would refuse an owned one only after the diamonds
        // were gone.
        if (Owns(me, id)) throw Refused{Owned, ""};
        me.Take(Award::TYPE_DIAMOND, 0, row->diamond);
        Decorations::Give(me, *row);
        return true;
      });
      f.On(&ReqCdKey::Exchange, &Exchange);
    },
    [](Account& me, Prepared as) {
      if (as >= Prepared::Level60) Decorations::Give(me, *Decorations::Find(kPreparedHead));
    });
// The server's own players wear whatever frame they like.
const Others::Have frames([](Account& other) {
  List<DecorationConf> all;
  for (const Rec<DecorationConf>& row : XmlSysConfig::DecorationList())
    if (row->xtype == DecorationConf::TYPE_头像框) all.push_back(row);
  if (all.empty()) return;  // a test's own tables
  const Rec<DecorationConf> row = all[Others::Pick(other.id, DecorationConf::TYPE_头像框, 0, all.size())];
  other.player->headFrame = row->id;
  // Uses Own and not Give, as Give would refuse a frame he has. With the test, running this again
  // adds no second record of the same frame.
  if (!Owns(other, row->id)) Own(other, *row);
});
}  // namespace

Rec<DecorationConf> Decorations::Find(int id) {
  return XmlSysConfig::DecorationList().Find([&](auto& d) { return d->id == id; });
}
void Decorations::Give(Account& me, const DecorationConf& row) {
  if (Owns(me, row.id)) throw Refused{Owned, ""};
  Own(me, row);
  // Own adds at the end, so the last record is the new one and only that is sent.
  me.pushes.PushDecorationUpdate(List<PlayerDecoration>{me.extra->playerDecorationList.back()});
  Charm::Look(me);
}
}  // namespace server
