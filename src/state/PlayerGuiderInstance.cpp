#include "state/PlayerGuiderInstance.h"

#include "engine/Texts.h"
#include "entities/GuiderInfo.h"
#include "entities/PlayerGuide.h"
#include "net/Log.h"
#include "state/UserInstance.h"

namespace {
template <class F>
GuiderInfoLinked* FirstLink(F fits) {
  for (GuiderInfoLinked& link : GuiderInfoLinked::All())
    if (link.guiderInfo && fits(*link.guiderInfo)) return &link;
  return nullptr;
}
PlayerGuiderInfo PlaceOf(const GuiderInfo& row) { return {row.bigid, row.smallid, row.tinyId}; }
}  // namespace

GuiderInfoLinked* GuiderInfoLinked::GetCurrGuiderInfo(int big) {
  return FirstLink([=](auto& row) { return row.bigid == big; });
}
GuiderInfoLinked* GuiderInfoLinked::GetCurrGuiderInfo(int big, int small) {
  return FirstLink([=](auto& row) { return row.bigid == big && row.smallid == small; });
}
GuiderInfoLinked* PlayerGuiderInstance::NextSmall(int big, int small, int tiny) {
  return FirstLink(
      [=](auto& row) { return row.bigid == big && row.smallid == small && (tiny == 0 || row.tinyId == tiny); });
}

void PlayerGuiderInstance::Init(const PlayerGuide& saved) { current_ = {saved.bigStep, saved.smallStep, 0}; }

void PlayerGuiderInstance::MoveTo(PlayerGuiderInfo place) {
  current_ = place;
  Log::i(Texts::Format("guide: {0},{1},{2}", place.currentBig, place.currentSmall, place.tiny));
}

// A saved place is resumed at its own row if that is a key row, otherwise at the first key row of its lesson. In a
// feature's own guide the stages come in tens, and a stage begins at its round number.
void PlayerGuiderInstance::Next(int big, int small) {
  current_ = {};
  if (big >= kFinished) return;
  GuiderInfoLinked* saved = GuiderInfoLinked::GetCurrGuiderInfo(big, small);
  if (!saved || saved->guiderInfo->nextStep.empty()) return;  // unknown, or the last of its chain
  if (AfterNext && !saved->guiderInfo->isKey) small = small / 10 * 10;
  GuiderInfoLinked* target = GuiderInfoLinked::GetCurrGuiderInfo(big, small);
  if (target && !target->guiderInfo->isKey)
    target = FirstLink([=](auto& row) { return row.bigid == big && row.isKey; });
  if (target) MoveTo(PlaceOf(*target->guiderInfo));
}

bool PlayerGuiderInstance::Next(const GuiderInfo& row) {
  bool forced = forced_.has_value();
  current_ = forced ? *forced_ : PlaceOf(row);
  forced_.reset();
  if (forced) UserInstance::instance->guiderCurrent = NextSmall(BigStep(), SmallStep(), TinyStep());
  return forced;
}

void PlayerGuiderInstance::ForceNext(int big, int small, int tiny) { forced_ = {big, small, tiny}; }

void PlayerGuiderInstance::ResetSmallStep() {
  current_.currentSmall = 0;
  GuiderInfoLinked*& row = UserInstance::instance->guiderCurrent;
  if (row) row = GuiderInfoLinked::GetCurrGuiderInfo(row->guiderInfo->bigid, 0);
}
