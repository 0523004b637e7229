/*
 * Stores lines of chat, sends them to connected players and gives them back on request. A text
 * from a player is cleaned and checked first, then becomes a line, is kept in the list of its
 * channel, and is pushed to those who may hear it. The world, each league and each pair of players
 * have lists of their own, all held by the world, while partners and shielded players are kept
 * with the account. A task that runs every second lets the server's own players answer and now and
 * then speak up.
 */
#include "config/ItemIds.h"
#include "engine/draw/TextLayout.h"
#include "engine/Random.h"
#include "engine/Texts.h"
#include "requests/ReqPack.h"
#include "requests/ReqZubChat.h"
#include "server/game/EverySecond.h"
#include "server/game/Feature.h"
#include "server/game/Leagues.h"
#include "server/game/Luck.h"
#include "server/game/Others.h"
#include "server/game/Written.h"

// The chat: lines of the world, of leagues and between two players. A line comes back to its sender too. The server's own
// players speak now and then, and answer who talks to them.
namespace server {
namespace {
// The first is the number of lines kept in a list, the second the longest text a player may send.
constexpr int kMost = 50, kLongest = 200;
constexpr int kLoudspeakerItem = 46, kNoText = 10151;
constexpr int64_t kAnswerAfter = 4000, kSpeakEach = 90'000;  // milliseconds

// How a line is said to the world: the kinds of the wire, and a text with which a league looks for members.
enum Way {
  Text = ChatInfo::CHAT_CONTENT_TYPE_CONTENT,
  Emote = ChatInfo::CHAT_CONTENT_TYPE_MOTION,
  Loudly = 3,
  // Never sent as a kind of its own: WorldLine turns it into Text and marks the line as an
  // invitation.
  Inviting
};
struct Said {
  const char* text;
  Way way = Text;
};
// Read in two ways: WorldLines takes them in this order, the oldest first, and Answer picks one at
// random.
constexpr Said kSpoken[] = {{"今晚八点一起打首领吗？"},
                            {"求带竞技场…"},
                            {"新出的沙发好可爱"},
                            {"有人知道第三章第五关怎么过吗"},
                            {"我的摇钱树熟了！"},
                            {"抽到橙色小伙伴啦，大家快来蹭好运！", Loudly},
                            {"家族招新，每天一起打矿场！", Inviting},
                            {"emote_4", Emote}};
constexpr const char* kColours[] = {"", "[fbaf45]", "[ea5d80]", "[4a8fe0]"};  // of the loudspeaker, as on its buttons
constexpr const char* kAnswers[] = {"哈喽～", "嗯嗯，我也这么觉得", "等一下，我先打完这一局", "好呀好呀！",
                                    "哈哈哈", "改天来我家玩～"};

List<ChatInfo>& LeagueLines(World& world, int64_t league) {
  return world.kept.Get<List<ChatInfo>>("chat.league." + std::to_string(league));
}
// The smaller id comes first, so both sides find the same list: 7 and 3 give "chat.3.7", as do 3
// and 7.
std::string Between(int64_t a, int64_t b) { return fmt::format("chat.{}.{}", std::min(a, b), std::max(a, b)); }
List<ChatInfo> SaidBetween(const Account& me, int64_t other) {
  return me.world.kept.Copy<List<ChatInfo>>(Between(me.id, other));
}

Rec<ChatInfo> Line(const Account& from, int channel, int kind, const std::string& text) {
  auto line = New<ChatInfo>();
  line->playerId = from.id, line->name = from.player->name, line->vip = from.player->vipLevel;
  line->headId = from.player->head, line->headPlus = from.player->headPlus;
  line->type = channel, line->chatType = kind, line->time = World::Now();
  line->content = text;
  return line;
}
Rec<ChatInfo> WorldLine(const Account& from, Way way, const std::string& text) {
  auto line = Line(from, ChatInfo::CHAT_TYPE_WORLD, way == Inviting ? Text : way, text);
  // The league's id travels as text in the line. A speaker without a league sends the same words
  // as a plain line.
  if (way == Inviting && from.player->leagueId) line->inviate = 1, line->extral = std::to_string(from.player->leagueId);
  return line;
}
void Keep(List<ChatInfo>& lines, const Rec<ChatInfo>& line) {
  // At 50 lines the oldest one goes before the new one comes, so the list holds 50 at most.
  if (lines.size() >= kMost) lines.erase(lines.begin());
  lines.push_back(line);
}
// Some stand there for whoever looks first.
List<ChatInfo>& WorldLines(World& world) {
  List<ChatInfo>& lines = world.kept.Get<List<ChatInfo>>("chat.world");
  if (!lines.empty()) return lines;
  // With 8 sayings and every speaker found, the first line is dated 7 * 7 = 49 minutes back, the
  // next 42, and the last one now. That keeps the times in the order of the list.
  int64_t who = Others::kFirst, ago = std::size(kSpoken);
  for (const Said& said : kSpoken) {
    who += 7;
    // An invitation needs a speaker with a league, so the head of the first league says it. The
    // others come from every seventh id.
    const Account* speaker = world.Find(said.way == Inviting ? Leagues::All(world).front()->gmId : who);
    if (!speaker) continue;
    auto line = WorldLine(*speaker, said.way, said.text);
    line->time -= --ago * 7 * 60'000;
    lines.push_back(line);
  }
  return lines;
}

// What a player may say: nothing that shows colours or invites by itself.
Way WayOf(int kind) { return kind == Emote ? Emote : Text; }
std::string Checked(const std::string& said) {
  const std::string text = Written::Plain(said);
  // Measured after cleaning, so a text that consists only of what Plain removes counts as empty.
  // 200 characters pass, 201 are refused.
  if (Texts::Trim(text).empty() || Texts::Length(text) > kLongest) throw Refused{kNoText, ""};
  return text;
}

// Whether an account hears the line is asked only of connected ones; the rest find it in the kept
// list later.
template <class Hears>
void Tell(World& world, const Rec<ChatInfo>& line, Hears hears) {
  for (auto& [id, account] : world.Accounts())
    if (account->connected && hears(*account)) account->pushes.PushWorldChatMessage(line);
}
void SayToWorld(const Account& from, Way way, const std::string& text) {
  auto line = WorldLine(from, way, text);
  Keep(WorldLines(from.world), line);
  // A loud line is kept like any other but goes out as a different message, so it must not be
  // pushed as a line of chat as well.
  if (way != Loudly) return Tell(from.world, line, [](auto&) { return true; });
  auto spoken = New<TalkMessage>();
  spoken->playerTalkInfo = New<PlayerTalkInfo>();
  PlayerTalkInfo& who = *spoken->playerTalkInfo;
  who.playerId = line->playerId, who.name = line->name, who.vipLevel = line->vip, who.headIco = line->headId;
  spoken->msg = text, spoken->msgType = TalkMessage::MSGTYPE_LOUDSPEAKER;
  for (auto& [id, account] : from.world.Accounts())
    if (account->connected) account->pushes.PushUserSpeak(spoken);
}
void SayToLeague(const Account& from, int kind, const std::string& text) {
  const int64_t league = from.player->leagueId;
  // Without this check all players without a league would share the list of league 0.
  if (!league) throw Refused{kNoText, ""};
  auto line = Line(from, ChatInfo::CHAT_TYPE_LEAGUE, kind, text);
  Keep(LeagueLines(from.world, league), line);
  // An account may have no player yet, so that is tested before its league is read.
  Tell(from.world, line, [&](auto& account) { return account.player && account.player->leagueId == league; });
}
void SayTo(Account& from, Account& to, int kind, const std::string& text) {
  auto line = Line(from, ChatInfo::CHAT_TYPE_PRIVATE, kind, text);
  line->extral = std::to_string(to.id);
  Keep(from.world.kept.Get<List<ChatInfo>>(Between(from.id, to.id)), line);
  for (Account* who : {&from, &to}) {
    List<int64_t>& partners = who->kept.Get<List<int64_t>>("chat.partners");
    const int64_t other = who == &from ? to.id : from.id;
    // Removing the id and adding it at the end moves this partner to the last place without a
    // duplicate. The list of conversations relies on the newest being last.
    partners.Remove(other), partners.push_back(other);
    if (who->connected) who->pushes.PushWorldChatMessage(line);
    who->world.Changed(*who);
  }
}

// --- Shielded players

List<int64_t>& Shielded(Account& me) { return me.kept.Get<List<int64_t>>("chat.shielded"); }
List<ChatInfo> WithoutShielded(Account& me, List<ChatInfo> lines) {
  // Goes by who said the line, so in a shared list only the lines of shielded players drop out.
  lines.RemoveIf([&](auto& line) { return Shielded(me).Contains(line->playerId); });
  return lines;
}
Rec<SuperPlayerInfo> Entry(const Account& of) {
  auto entry = New<SuperPlayerInfo>();
  entry->name = of.player->name, entry->level = of.player->level, entry->extral = std::to_string(of.id);
  return entry;
}
Account& Need(Account& me, int64_t playerId) {
  Account* other = me.world.Find(playerId);
  if (!other || !other->player) throw Refused{kNoText, ""};
  return *other;
}

// --- The server's own players

void Answer(Account& me) {
  // Later gives the player whose answer is due, if there is one; he speaks and me is spoken to.
  if (Account* from = me.world.Find(Later::Who(me, "chat.answers")))
    SayTo(*from, me, ChatInfo::CHAT_CONTENT_TYPE_CONTENT, kAnswers[Random::Int(0, std::size(kAnswers))]);
  // He may have left his league since the answer was planned, and SayToLeague would throw for
  // someone without one.
  if (Account* from = me.world.Find(Later::Who(me, "chat.league.answers")); from && from->player->leagueId)
    SayToLeague(*from, Text, kAnswers[Random::Int(0, std::size(kAnswers))]);
  // This time belongs to the world, not to the account. The first account whose turn comes after
  // it makes someone speak and moves it on by 90 seconds, so more players online don't mean more
  // talk.
  int64_t& next = me.world.kept.Get<int64_t>("chat.next");
  if (next > World::Now()) return;
  // On the very first run the time is still 0. Then only the clock is set, and nobody speaks until
  // it has passed.
  if (next) {
    // The upper end is exclusive, so the 1 lets the last of these players speak too.
    const Account& from = *me.world.Find(Random::Int(Others::kFirst, Others::kLast + 1));
    const Said& said = kSpoken[Random::Int(0, std::size(kSpoken))];
    SayToWorld(from, said.way, said.text);
    Luck::Tell(from, "高级契约", ItemIds::CardOfRole(from.extra->fighters.back()->roleId));
  }
  next = World::Now() + kSpeakEach;
}

const EverySecond others(&Answer);
const Feature chat([](Functions& f) {
  f.On(&ReqZubChat::QueryChatWordRecords, [](Account& me) { return WithoutShielded(me, WorldLines(me.world)); });
  f.On(&ReqZubChat::QueryChatLeagueIdRecords,
       [](Account& me) { return WithoutShielded(me, LeagueLines(me.world, me.player->leagueId)); });
  f.On(&ReqZubChat::QueryChatPrivateRecord, &SaidBetween);
  f.On(&ReqZubChat::QueryChatPrivateRecords, [](Account& me) {
    // One heading for each conversation, and the full lines of the newest one, so that the client
    // can open it at once.
    List<ChatInfo> heads, first;
    const List<int64_t>& partners = me.kept.Get<List<int64_t>>("chat.partners");  // the newest last
    for (int i = partners.size() - 1; i >= 0; --i) {
      const List<ChatInfo> lines = SaidBetween(me, partners[i]);
      // Whether the partner still exists is asked before Need, which would throw and spoil the
      // whole answer because of one missing account.
      if (lines.empty() || Shielded(me).Contains(partners[i]) || !me.world.Has(partners[i])) continue;
      // The heading has no text. It borrows the form of a line for the partner's name and picture,
      // and the time of the last thing said.
      auto head = Line(Need(me, partners[i]), ChatInfo::CHAT_TYPE_PRIVATE, 0, "");
      head->time = lines.back()->time;
      heads.push_back(head);
      // The loop runs from the newest partner back, so the first one that isn't skipped fills this
      // and later ones leave it alone.
      if (first.empty()) first = lines;
    }
    return std::tuple(heads, first);
  });
  f.On(&ReqZubChat::SendChatForWorld, [](Account& me, int kind, const std::string& text) {
    // Checked throws before anything is sent, so a refused text doesn't count as having spoken.
    SayToWorld(me, WayOf(kind), Checked(text));
    me.Did(Deed::Spoke);
    return true;
  });
  f.On(&ReqZubChat::SendLeagueInvite, [](Account& me) {
    // Asks for the rank of owner before anything is said, and gives the league whose name goes
    // into the text.
    const Rec<League> league = Leagues::Need(me, LeaguePlayer::LEAGUE_OWNER);
    SayToWorld(me, Inviting, fmt::format("家族“{}”招人啦，快来和我们一起玩！", league->name));
    return true;
  });
  f.On(&ReqZubChat::SendChatForLeagueId, [](Account& me, int kind, const std::string& text) {
    SayToLeague(me, WayOf(kind), Checked(text));
    List<LeaguePlayer> others = Leagues::Members(me.world, me.player->leagueId);
    // Only the server's own players are left to answer. In a league without them the line simply
    // stays unanswered.
    others.RemoveIf([](auto& member) { return !Others::Is(member->playerId); });
    if (!others.empty())
      Later::Will(me, "chat.league.answers", others[Random::Int(0, others.size())]->playerId, kAnswerAfter);
    return true;
  });
  f.On(&ReqZubChat::SendChatForPrivate, [](Account& me, int64_t to, int kind, const std::string& text) {
    SayTo(me, Need(me, to), WayOf(kind), Checked(text));
    // A person answers for himself; for one of the server's own players Answer does it, 4 seconds
    // later at the earliest.
    if (Others::Is(to)) Later::Will(me, "chat.answers", to, kAnswerAfter);
    return true;
  });
  f.On(&ReqZubChat::ReportChat, [](Account&, int64_t, int64_t) { return true; });
  f.On(&ReqZubChat::QueryShieldPlayers, [](Account& me) {
    List<SuperPlayerInfo> all;
    for (int64_t id : Shielded(me))
      if (me.world.Has(id)) all.push_back(Entry(Need(me, id)));
    return all;
  });
  f.On(&ReqZubChat::ShieldPlayer, [](Account& me, int64_t id) {
    // Made before the id is stored, so an unknown player is refused and never gets onto the list.
    // Shielding someone twice keeps one entry and gives the same answer.
    auto entry = Entry(Need(me, id));
    if (!Shielded(me).Contains(id)) Shielded(me).push_back(id);
    return entry;
  });
  f.On(&ReqZubChat::RemoveShieldPlayers, [](Account& me, int64_t id) { return Shielded(me).Remove(id); });
  f.On(&ReqPack::Loudspeaker, [](Account& me, int colour, const std::string& said) {
    // The text is checked before the loudspeaker is taken, so a refused one costs nothing.
    const std::string text = WithoutMarkup(Checked(said));
    me.Take(Award::TYPE_ITEM, kLoudspeakerItem, 1);
    // The colour is put in front after the markup was removed, or it would be lost with it. A
    // number out of range goes to the nearest end: -1 becomes 0, no colour, and 9 becomes 3, the
    // last one.
    SayToWorld(me, Loudly, kColours[std::clamp<int>(colour, 0, std::size(kColours) - 1)] + text);
    return true;
  });
});
}  // namespace
}  // namespace server
