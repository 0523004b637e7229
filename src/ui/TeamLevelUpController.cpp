/*
 * Takes over the new player state and shows the pop-up of the level that was reached. Show stores
 * the player and asks for the view; Init blocks the mask and starts Fill, which waits for the end
 * of the frame, writes the numbers and the features, and only then lets taps through and calls
 * back.
 */
#include "ui/TeamLevelUpController.h"

#include "assets/SoundLoaders.h"
#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/ScreenHooks.h"
#include "ui/TeamLevelUpView.h"

POPUP(TeamLevelUpView, OverAll, AppearEffect(SHRINK, true));

namespace {
constexpr int kFirstShown = 110;  // features before that row open with the game
// Tied to kHeights, which has entries for 0 to 3 features; a larger number here needs more heights
// there.
constexpr int kMostShown = 3;
constexpr float kHeights[] = {217, 285, 371, 456};  // by the number of features
constexpr int kEnergyOfLevel = 100;

// A feature that opens now or later.
class OpenLevelRow : public Component {
 public:
  FIELD(Label, TitleLabel);
  FIELD(Sprite, Icon);
  FIELD(Label, ContentLabel);
  FIELD(Label, OpenLevelLabel);
  FIELD(Transform, Opened);

  void Show(const OpenLevelDefine& feature, int level) {
    TitleLabel->SetText(feature.name);
    Icon->SetName(Texts::Trim(feature.ico));
    ContentLabel->SetText(feature.description);
    const bool opened = feature.level <= level;
    Opened->SetActive(opened), OpenLevelLabel->Object().SetActive(!opened);
    constexpr int kOfLeague = 100;  // its levels are told by the hundred; to join one takes a level of the player
    // A league row of level 300 reads as league level 3, while one of level 30 is told as a player
    // level.
    const bool ofLeague = feature.ico.starts_with("league") && feature.level >= kOfLeague;
    OpenLevelLabel->SetText(ofLeague ? fmt::format("家族{}级开启", feature.level / kOfLeague)
                                     : fmt::format("{}级开启", feature.level));
  }
};

// Sorts while it inserts, and equal levels keep the order of the list. For level 10, rows of 12,
// 10, 15, 12 and 8 give 10, 12, 12: the 8 is left out, the 15 cut off.
List<OpenLevelDefine> OpeningFrom(int level) {
  List<OpenLevelDefine> next;
  auto levelOf = [](auto& feature) { return feature->level; };
  for (auto& feature : XmlSysConfig::OpenLevelDefineList())
    if (feature && feature->id >= kFirstShown && feature->level >= level)
      next.insert(std::ranges::upper_bound(next, feature->level, {}, levelOf), feature);
  if (next.size() > kMostShown) next.resize(kMostShown);
  return next;
}
}  // namespace

void TeamLevelUpView::Init(const Rec<Player>& old, const Rec<Player>& player, Callback<> callBack) {
  maskBtn->SetCollider(false);
  StartRoutine(Fill(old, player, std::move(callBack)));
  GameTool::PlaySoundEffect("uiCommon/TeamUp");
}

// The parameters are values because the routine runs on after Init has returned; references could
// dangle after the wait.
Routine TeamLevelUpView::Fill(Rec<Player> old, Rec<Player> player, Callback<> callBack) {
  ScreenHooks::levelRaised();
  co_await EndOfFrame();
  levelFrom->SetText(old->level), levelTo->SetText(player->level);
  // From level 10 to 12 with 250 energy now, this shows 250 - 200 = 50; with 150 it stops at 0.
  energyFrom->SetText(std::max(0, player->energy - (player->level - old->level) * kEnergyOfLevel));
  energyTo->SetText(player->energy);

  const List<OpenLevelDefine> features = OpeningFrom(player->level);
  const float height = kHeights[features.size()];
  spBg->SetHeight(height);
  LevelUpPanel->SetLocalPosition({0, height / 2, 0});  // what stands on the paper hangs from its upper edge
  funcPanel->SetActive(!features.empty());
  FillGrid<OpenLevelRow>(grid, row, features,
                         [&](OpenLevelRow& r, const Rec<OpenLevelDefine>& f) { r.Show(*f, player->level); });
  maskBtn->SetCollider(true);
  LevelUpPanel->SetActive(true);
  GameTool::SetTeamLevel(player->level);
  callBack();
}

void TeamLevelUpView::Close() {
  // Ends a Fill that is still waiting, so its callback does not come any more.
  StopRoutines();
  CloseWindow();
}

void TeamLevelUpController::Show(const Rec<Player>& old, const Rec<Player>& player, Callback<> callBack) {
  UserInstance::UserData()->player = player;
  UserInstance::instance->OldPlayerData = player;
  // The copies keep both players and the callback alive until the view is there, however late that
  // is.
  CreateViewAysc("Common/Prefab_TeamLevelUp", [=](Ref<TeamLevelUpView> view) {
    view->InitWindow();
    view->Init(old, player, callBack);
  });
}
