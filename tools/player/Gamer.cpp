/*
 * Runs one player against the server code within a single process and moves the clock for him.
 * PlayDay sets the time of each session and its budget left_, and Play goes through the activities
 * in a fixed order. Their requests arrive in Send, which runs the server function and the reply
 * before it returns; Ask relies on this to hand back the answer directly. Time passes through
 * Spend and Wait, and after each call or wait LookIntoPurse books what came and went.
 */
#include "tools/player/Gamer.h"

#include "engine/Clock.h"
#include "requests/ReqGuide.h"
#include "requests/ReqOrder.h"
#include "server/game/Days.h"
#include "server/game/EverySecond.h"
#include "server/game/Orders.h"
#include "server/game/RedPoints.h"
#include "server/game/Tables.h"

namespace server {
constexpr int64_t kFirstDay = 20454;  // 1 January 2026

Gamer::Gamer(const Habits& habits) : habits_(habits), me_(world_.Add("somebody")) {
  // The sender and the functions must be in place before the first Ask, and the clock before he
  // enters the world.
  AbsRequest::sender = this;
  Complex::sysVersion = kVersion;
  Feature::AddAll(functions_);
  Until(Days::At(kFirstDay, habits_.hours[0]));
  World::Enter(me_, "小明");
  me_.playing = me_.connected = true;
  constexpr int kLessons = 9, kGuideEnds = 40;
  for (int lesson = 1; lesson <= kLessons; ++lesson) Ask(&ReqGuide::UpdateStep, lesson, 1);
  Ask(&ReqGuide::UpdateStep, kGuideEnds, 1);
}

// --- The server

void Gamer::Send(PendingCall call) {
  Message question(kVersion);
  call.write(question);
  ReceiveMsg arguments(question.FormatLocal(), kVersion);
  ResultWriter results;
  try {
    // Question and answer both pass through their message form, as between client and server. A
    // refusal leaves results empty, so the reply never runs and Ask returns none.
    results = functions_.Run(me_, call.name, arguments);
  } catch (const Refused&) {}
  me_.PushChanges(), me_.pushes.Take();
  LookIntoPurse(std::string(call.name));
  if (!results) return;
  Message answer(kVersion);
  results(answer);
  ReceiveMsg received(answer.FormatLocal(), kVersion);
  call.reply->Read(received), call.reply->Run();
}

void Gamer::LookIntoPurse(const std::string& cause) {
  std::map<int, int64_t> now;
  for (const auto& [id, item] : XmlSysConfig::ItemDict())
    if (id < 0) now[id] = me_.Count(-id);
  for (const Rec<Pack>& pack : me_.extra->packList) now[pack->goodsId] = pack->goodsCount;
  // Compares with the last look: 300 before and 250 now books 50 under went for this cause. A
  // thing not seen before starts from 0.
  for (auto [thing, count] : now)
    if (const int64_t more = count - purse_[thing]) (more > 0 ? came : went)[thing][cause] += std::abs(more);
  purse_ = std::move(now);
}

// --- The clock

void Gamer::Until(int64_t time) {
  // The clock never runs backwards, even if a session lasted beyond the start of the next.
  now_ = std::max(now_, time);
  constexpr int kZone = 8 * 3600;
  Clock::SetDevice(now_, kZone);
  // The constructor sets the clock before he has entered the world.
  if (!me_.player) return;
  Days::Begin(world_), Days::Begin(me_), me_.RecoverEnergy();
}
void Gamer::Wait(double seconds) {
  constexpr double kStep = 20;
  // Time moves in whole steps: 40 seconds make two, and 3 seconds still make one of 20.
  for (; seconds > 0; seconds -= kStep) {
    Until(now_ + static_cast<int64_t>(1000 * kStep));
    EverySecond::LookAfter(me_), Orders::Poll(me_);
  }
  me_.PushChanges(), me_.pushes.Take();
  LookIntoPurse("time");
}
bool Gamer::Spend(double seconds) {
  if (left_ < seconds) return false;
  left_ -= seconds;
  Wait(seconds);
  return true;
}

// --- A day

bool Gamer::Closed(std::string_view feature) const {
  return Level() < XmlSysConfig::OpenLevelDefineList().Find([=](auto& row) { return row->ico == feature; })->level;
}

void Gamer::PlayDay(int day) {
  today = {};
  constexpr int kMonth = 30, kMonthCard = 1;
  // Days 2, 32, 62 and so on.
  if (habits_.pays && day % kMonth == 2) {
    Orders::Paid(me_, Orders::Make(me_, kMonthCard, "", true)->id);
    Ask(&ReqOrder::ReceiveFirstCharge);
  }
  for (int hour : habits_.hours) {
    Until(Days::At(kFirstDay + day - 1, hour, 20));
    left_ = 60 * habits_.minutes;
    Play();
  }
}

// Between everything else he looks into the arena, where one waits after each fight.
void Gamer::Play() {
  RedPoints::LookAt(me_);
  // What stopped him last time is tried again in each session.
  stuck_ = stuckElite_ = false;
  using G = Gamer;
  constexpr void (G::* kAll[])() = {&G::Claim,      &G::Buy,       &G::Grow,   &G::Draw,  &G::Advance,
                                    &G::Challenges, &G::StarCards, &G::Repeat, &G::Claim, &G::Grow,
                                    &G::House,      &G::Friends,   &G::League, &G::Tower, &G::Rob,
                                    &G::CatchPets,  &G::Draw,      &G::Claim,  &G::Grow};
  // The order matters: rewards and purchases come before growing, and growing before the gates.
  for (auto what : kAll) (this->*what)(), Arenas();
  constexpr int kMore = 120;  // until his energy is used up
  // Added to whatever time is still left.
  left_ += kMore;
  Repeat(), Claim(), Grow();
}
}  // namespace server
