/*
 * Carries chat between players. Each request checks its text, builds a line with the sender's
 * looks at that moment, keeps it in the world's store under a key for its channel and pushes it to
 * the connected players who may hear it. The history requests read the same keys. Private talk
 * also updates each side's list of partners, which orders the overview of conversations. A pass
 * each second lets the server's own players answer private lines and speak to the world.
 * Loudspeaker messages are pushed but not kept.
 */
#include "engine/Random.h"
#include "engine/Texts.h"
#include "requests/ReqPack.h"
#include "requests/ReqZubChat.h"
#include "server/game/EverySecond.h"
#include "server/game/Feature.h"
#include "server/game/Leagues.h"
#include "server/game/Others.h"

// The chat: lines of the world, of leagues and between two players. A line comes back to its sender too. The server's own
// players speak now and then, and answer who talks to them.
namespace server {
namespace {
constexpr int kMost = 50, kLongest = 200;
constexpr int kLoudspeakerItem = 46, kNoText = 10151;
constexpr int64_t kAnswerAfter = 4000, kSpeakEach = 90'000;  // milliseconds

constexpr const char* kSpoken[] = {"今晚八点一起打首领吗？", "终于抽到想要的小伙伴啦！",     "求带竞技场…",
                                   "新出的沙发好可爱",       "有人知道第三章第五关怎么过吗", "早上好呀，大家签到了没",
                                   "我的摇钱树熟了！",       "家族招人，每天都在线"};
constexpr const char* kAnswers[] = {"哈喽～", "嗯嗯，我也这么觉得", "等一下，我先打完这一局", "好呀好呀！",
                                    "哈哈哈", "改天来我家玩～"};

// The smaller id comes first, so both sides reach the same history: 7 writing to 3 and 3 writing
// to 7 both give chat.3.7.
std::string Between(int64_t a, int64_t b) { return fmt::format("chat.{}.{}", std::min(a, b), std::max(a, b)); }

Rec<ChatInfo> Line(const Account& from, int channel, int kind, const std::string& text) {
  auto line = New<ChatInfo>();
  line->playerId = from.id, line->name = from.player->name, line->vip = from.player->vipLevel;
  line->headId = from.player->head, line->headPlus = from.player->headPlus;
  line->type = channel, line->chatType = kind, line->time = World::Now();
  line->content = text;
  return line;
}
// Holds 50 lines for each key; at 50 the oldest goes before the new one is added.
void Keep(World& world, const std::string& where, const Rec<ChatInfo>& line) {
  List<ChatInfo>& lines = world.kept.Get<List<ChatInfo>>(where);
  if (lines.size() >= kMost) lines.erase(lines.begin());
  lines.push_back(line);
}
// Trimming serves only to find text made of blanks; what is sent keeps its blanks. A length of
// exactly 200 still passes.
std::string Checked(const std::string& text) {
  if (Texts::Trim(text).empty() || Texts::Length(text) > kLongest) throw Refused{kNoText, ""};
  return text;
}

// Lines go out only to those connected now. Others find them later in the kept history.
template <class Hears>
void Tell(World& world, const Rec<ChatInfo>& line, Hears hears) {
  for (auto& [id, account] : world.Accounts())
    if (account->connected && hears(*account)) account->pushes.PushWorldChatMessage(line);
}
void SayToWorld(const Account& from, int kind, const std::string& text, int64_t invitesToLeague = 0) {
  auto line = Line(from, ChatInfo::CHAT_TYPE_WORLD, kind, text);
  // Set before the line is kept, so whoever reads the history later also sees the invitation and
  // the league's id. An id of 0 means a plain line.
  if (invitesToLeague) line->inviate = 1, line->extral = std::to_string(invitesToLeague);
  Keep(from.world, "chat.world", line);
  Tell(from.world, line, [](auto&) { return true; });
}
void SayToLeague(const Account& from, int kind, const std::string& text) {
  const int64_t league = from.player->leagueId;
  if (!league) throw Refused{kNoText, ""};
  auto line = Line(from, ChatInfo::CHAT_TYPE_LEAGUE, kind, text);
  Keep(from.world, "chat.league." + std::to_string(league), line);
  // An account may have no player yet, so that is tested before its league is read.
  Tell(from.world, line, [&](auto& account) { return account.player && account.player->leagueId == league; });
}
// One line is kept for both sides, and extral names the receiver.
void SayTo(Account& from, Account& to, int kind, const std::string& text) {
  auto line = Line(from, ChatInfo::CHAT_TYPE_PRIVATE, kind, text);
  line->extral = std::to_string(to.id);
  Keep(from.world, Between(from.id, to.id), line);
  for (Account* who : {&from, &to}) {
    List<int64_t>& partners = who->kept.Get<List<int64_t>>("chat.partners");
    const int64_t other = who == &from ? to.id : from.id;
    // Taking the partner out before adding him keeps him in the list once and moves him to the
    // end, where the newest stands. With partners 4, 9, 6, a line to 9 leaves 4, 6, 9.
    partners.Remove(other), partners.push_back(other);
    if (who->connected) who->pushes.PushWorldChatMessage(line);
    who->world.Changed(*who);
  }
}

// --- Shielded players

List<int64_t>& Shielded(Account& me) { return me.kept.Get<List<int64_t>>("chat.shielded"); }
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
  // Gives the private answer that SendChatForPrivate arranged, once its time has come. It goes
  // through SayTo like any line, so it is kept and moves the partner up.
  if (Account* from = me.world.Find(Later::Who(me, "chat.answers")))
    SayTo(*from, me, ChatInfo::CHAT_CONTENT_TYPE_CONTENT, kAnswers[Random::Int(0, std::size(kAnswers))]);
  // The time belongs to the world, not to the player: this runs for many players, but the first
  // one past the time moves it on by 90 seconds, and the others then return early.
  int64_t& next = me.world.kept.Get<int64_t>("chat.next");
  if (next > World::Now()) return;
  // Zero means the clock was never set; the first run only starts it and nobody speaks.
  if (next) {
    // The upper bound is not included, as the indexes into the arrays show, so + 1 lets the last
    // of them speak too.
    const Account& from = *me.world.Find(Random::Int(Others::kFirst, Others::kLast + 1));
    SayToWorld(from, ChatInfo::CHAT_CONTENT_TYPE_CONTENT, kSpoken[Random::Int(0, std::size(kSpoken))]);
  }
  next = World::Now() + kSpeakEach;
}

// Some lines stand there for whoever looks first.
List<ChatInfo>& WorldLines(World& world) {
  List<ChatInfo>& lines = world.kept.Get<List<ChatInfo>>("chat.world");
  // The lines are planted only into an empty history, so they neither repeat nor mix with what was
  // really said.
  if (!lines.empty()) return lines;
  const int64_t each = 7 * 60'000;
  int64_t ago = static_cast<int64_t>(std::size(kSpoken)) * each;
  for (int64_t who = Others::kFirst; const char* text : kSpoken) {
    auto line = Line(*world.Find(who += 7), ChatInfo::CHAT_TYPE_WORLD, ChatInfo::CHAT_CONTENT_TYPE_CONTENT, text);
    // Takes seven minutes off ago first and then the new ago off the line's time. With eight lines
    // ago starts at 56 minutes, so the first line is 49 minutes old, the next 42, and the last 0.
    // They thus stand in order of time.
    line->time -= ago -= each;
    lines.push_back(line);
  }
  return lines;
}

const EverySecond others(&Answer);
const Feature chat([](Functions& f) {
  f.On(&ReqZubChat::QueryChatWordRecords, [](Account& me) { return WorldLines(me.world); });
  f.On(&ReqZubChat::QueryChatLeagueIdRecords, [](Account& me) {
    // Without a league the key ends in 0, and SayToLeague never writes there, so the list is
    // empty.
    return me.world.kept.Get<List<ChatInfo>>("chat.league." + std::to_string(me.player->leagueId));
  });
  f.On(&ReqZubChat::QueryChatPrivateRecord,
       [](Account& me, int64_t with) { return me.world.kept.Get<List<ChatInfo>>(Between(me.id, with)); });
  f.On(&ReqZubChat::QueryChatPrivateRecords, [](Account& me) {
    List<ChatInfo> heads, first;
    const List<int64_t>& partners = me.kept.Get<List<int64_t>>("chat.partners");  // the newest last
    // Goes from the end, so the newest conversation comes first. Each gets a head without text
    // that bears the partner's looks and the time of the last line. The full lines are sent only
    // for the newest conversation that has any.
    for (int i = partners.size() - 1; i >= 0; --i) {
      const List<ChatInfo>& lines = me.world.kept.Get<List<ChatInfo>>(Between(me.id, partners[i]));
      if (lines.empty()) continue;
      auto head = Line(Need(me, partners[i]), ChatInfo::CHAT_TYPE_PRIVATE, 0, "");
      head->time = lines.back()->time;
      heads.push_back(head);
      if (first.empty()) first = lines;
    }
    return std::tuple(heads, first);
  });
  f.On(&ReqZubChat::SendChatForWorld, [](Account& me, int kind, const std::string& text) {
    SayToWorld(me, kind, Checked(text));
    me.Did(Deed::Spoke);
    return true;
  });
  f.On(&ReqZubChat::SendLeagueInvite, [](Account& me) {
    const Rec<League> league = Leagues::Need(me, LeaguePlayer::LEAGUE_OWNER);
    const std::string text = fmt::format("家族“{}”招人啦，快来和我们一起玩！", league->name);
    SayToWorld(me, ChatInfo::CHAT_CONTENT_TYPE_CONTENT, text, league->id);
    return true;
  });
  f.On(&ReqZubChat::SendChatForLeagueId, [](Account& me, int kind, const std::string& text) {
    SayToLeague(me, kind, Checked(text));
    return true;
  });
  f.On(&ReqZubChat::SendChatForPrivate, [](Account& me, int64_t to, int kind, const std::string& text) {
    SayTo(me, Need(me, to), kind, Checked(text));
    // Only the server's own players need this; the pass each second picks the note up after four
    // seconds.
    if (Others::Is(to)) Later::Will(me, "chat.answers", to, kAnswerAfter);
    return true;
  });
  f.On(&ReqZubChat::ReportChat, [](Account&, int64_t, int64_t) { return true; });
  f.On(&ReqZubChat::QueryShieldPlayers, [](Account& me) {
    List<SuperPlayerInfo> all;
    for (int64_t id : Shielded(me)) all.push_back(Entry(Need(me, id)));
    return all;
  });
  f.On(&ReqZubChat::ShieldPlayer, [](Account& me, int64_t id) {
    // Comes first, so an unknown player is refused before the list changes. The friends' code
    // reads the same list, so shielding also keeps off his friend requests.
    auto entry = Entry(Need(me, id));
    if (!Shielded(me).Contains(id)) Shielded(me).push_back(id);
    return entry;
  });
  f.On(&ReqZubChat::RemoveShieldPlayers, [](Account& me, int64_t id) { return Shielded(me).Remove(id); });
  f.On(&ReqPack::Loudspeaker, [](Account& me, int, const std::string& text) {
    // Before the item is taken, so a text that is refused does not use up a loudspeaker.
    Checked(text);
    me.Take(Award::TYPE_ITEM, kLoudspeakerItem, 1);
    auto spoken = New<TalkMessage>();
    spoken->playerTalkInfo = New<PlayerTalkInfo>();
    PlayerTalkInfo& who = *spoken->playerTalkInfo;
    who.playerId = me.id, who.name = me.player->name, who.vipLevel = me.player->vipLevel, who.headIco = me.player->head;
    spoken->msg = text, spoken->msgType = TalkMessage::MSGTYPE_LOUDSPEAKER;
    for (auto& [id, account] : me.world.Accounts())
      if (account->connected) account->pushes.PushUserSpeak(spoken);
    return true;
  });
});
}  // namespace
}  // namespace server
