/*
 * Turns the guide's table into links, each pointing to the row that its nextStep names. All works
 * out the current skip rule on every call and rebuilds the chain only if it is empty or was made
 * for a different rule. Skipped rows get the guide's end as their next step before the pointers
 * are resolved.
 */
#include "state/GuiderInfoLinked.h"

#include <unordered_map>
#include <vector>

#include "config/XmlSysConfig.h"
#include "engine/PerRun.h"
#include "engine/Texts.h"
#include "entities/ActivityControl.h"
#include "entities/GuiderInfo.h"
#include "entities/PlayerExtra.h"
#include "state/Global.h"

namespace {
constexpr const char* kGuidesEnd = "2,8,0";

// Which rows lead straight to the end.
struct Skip {
  enum { Nothing = 0, UpToBigStep = 3 };    // 1 and 2: a single row
  std::vector<int> rule{Nothing, 0, 0, 0};  // one of these, then big, small and tiny step

  // The player's own refusal takes precedence over the server's activity. An activity that is
  // inactive, or whose description does not yield exactly four numbers, skips nothing.
  static Skip Now() {
    if (!Global->hasGuide) return {{UpToBigStep, 2, 8, 0}};
    if (const Rec<PlayerExtra>& extra = Global->playerExtra()) {
      auto activity = extra->activityList.Find([](auto& a) { return a && a->id == ActivityControl::TYPE_新手引导; });
      if (activity && activity->isActive)
        if (auto rule = Texts::Ints(activity->description); rule.size() == 4) return {rule};
    }
    return {};
  }
  // Rule 3,2,8,0 matches every row with a big step up to 2 and ignores the 8 and 0; rule 1,3,2,0
  // matches only the row 3,2,0.
  bool operator()(const GuiderInfo& row) const {
    if (rule[0] == UpToBigStep) return row.bigid <= rule[1];
    return rule[0] != Nothing && row.bigid == rule[1] && row.smallid == rule[2] && row.tinyId == rule[3];
  }
  bool operator==(const Skip&) const = default;
};

struct Chain {
  std::vector<GuiderInfoLinked> links;
  Skip madeFor;

  void Make(const Skip& skip) {
    const List<GuiderInfo>& rows = XmlSysConfig::GuiderInfo();
    // Sized before any pointer is taken, because growth during filling would move the links. A
    // rebuild with the same number of rows keeps their addresses.
    links.resize(static_cast<size_t>(rows.size()));
    madeFor = skip;
    std::unordered_map<std::string, GuiderInfoLinked*> byStep;
    for (int i = 0; i < rows.size(); ++i) {
      GuiderInfoLinked& link = links[static_cast<size_t>(i)];
      link.index = i;
      link.guiderInfo = New<GuiderInfo>(*rows[i]);  // the table keeps its own successors
      if (skip(*rows[i])) link.guiderInfo->nextStep = kGuidesEnd;
      byStep[Texts::Format("{0},{1},{2}", rows[i]->bigid, rows[i]->smallid, rows[i]->tinyId)] = &link;
    }
    // Needs a second pass, as a row may lead to one further down the table. A step that names no
    // row ends the chain.
    for (GuiderInfoLinked& link : links) {
      auto next = byStep.find(link.guiderInfo->nextStep);
      link.Next = next == byStep.end() ? nullptr : next->second;
    }
  }
};
PerLogin<Chain> chain;
}  // namespace

std::span<GuiderInfoLinked> GuiderInfoLinked::All() {
  Skip skip = Skip::Now();
  if (chain->links.empty() || chain->madeFor != skip) chain->Make(skip);
  return chain->links;
}
