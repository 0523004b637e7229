/*
 * Shows what the player gets, what something costs, and a question that is remembered once agreed
 * to.
 */
#include "ui/Awards.h"

#include <unordered_set>

#include "engine/PerRun.h"
#include "state/GameTool.h"
#include "ui/MessageController.h"
#include "ui/MessageItemController.h"

void ShowAwards(const List<Award>& awards, Callback<> then) {
  // With nothing to show, the follow-up runs at once, without a pop-up.
  if (awards.empty()) return then();
  GlobalManager::instance->messageItemController->Show(awards, std::move(then));
}

bool ShowCost(const Ref<Label>& label, int64_t have, int64_t need) {
  const bool enough = have >= need;
  const std::string mine = have ? GameTool::DisplayValueResource(have) : "0";
  const std::string cost = GameTool::DisplayValueResource(need);
  // The colour marks wrap the player's own amount alone, not the cost.
  label->SetText((enough ? mine : "[d93a4f]" + mine + "[-]") + "/" + cost);
  return enough;
}

namespace {
PerLogin<std::unordered_set<std::string>> agreed;
}

void AskOncePerLogin(const std::string& key, const std::string& question, Callback<> ok) {
  if (agreed->count(key)) return ok();
  auto agree = [key, ok] {
    // The key is stored on agreement, so after a cancel the question comes again.
    agreed->insert(key);
    ok();
  };
  Dialog().Show("", question, "确定", "取消", agree, {});
}
