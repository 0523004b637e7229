/*
 * Opens features by key through one table. A pressed button gives its object's name and ends in
 * the same lookup as a caller with a string. The buy buttons bypass the table: gold and energy go
 * through hooks, and diamonds open the charging screen by its name.
 */
#include "hub/MainPageNavigator.h"

#include <unordered_map>

#include "engine/Template.h"
#include "ui/ScreenHooks.h"

namespace {
COMPONENT(MainPageNavigator);

// The lambdas capture nothing, which is what lets them turn into plain function pointers. They get
// a const GotoHelper, so an entry can call only its const methods.
const std::unordered_map<std::string, void (*)(const GotoHelper&)> kFeatures{
    {"COMBINE", [](auto& go) { go.OnClickCompound(); }},
    {"ACTIVITYCENTER", [](auto& go) { go.OnClickActivityCenter(); }},
    {"LEAGUE", [](auto& go) { go.OnClickLeague(); }},
    {"FIRSTCHARGE", [](auto& go) { go.OnClickFirstCharge(); }},
    {"FREEDIAMOND", [](auto& go) { go.OnClickAdView(); }},
    {"ACTIVITY", [](auto& go) { go.OnClickActivity(); }},
    {"CHARGE", [](auto& go) { go.OnClickCharge(); }},
    {"PACK", [](auto& go) { go.OnClickPack(); }},
    {"ROLE", [](auto& go) { go.OnClickRole(); }},
    {"RADAR", [](auto& go) { go.OnClickRadar(); }},
    {"LINEUP", [](auto& go) { go.OnClickLineUp(); }},
    {"HOUSEITEM", [](auto& go) { go.OnClickHouseItem(); }},
    {"FRIENDS", [](auto& go) { go.OnClickFriends(); }},
    {"MAIL", [](auto& go) { go.OnClickMail(); }},
    {"MAGICSHOP", [](auto& go) { go.OnClickTenLucky(); }},
    {"SHOP", [](auto& go) { go.OnClickShop(1); }},
    {"RANK", [](auto& go) { go.ClickRankList(); }},
    {"ANSWERQUESTION", [](auto& go) { go.OnClickAnswerQuestion(); }},
    {"PET", [](auto& go) { go.OnClickPet(); }},
    {"TASK", [](auto& go) { go.OnClickTask(); }},
};
}  // namespace

void MainPageNavigator::GotoModule(const UiEvent& e) { GotoModuleString(e.source->name); }
void MainPageNavigator::GotoModuleString(const std::string& name) {
  // Keys must match exactly, "TASK" but not "task". The helper is a temporary and is gone once the
  // feature's function returns.
  if (auto feature = kFeatures.find(name); feature != kFeatures.end()) feature->second(GotoHelper(this));
}

void MainPageNavigator::BuyGold() { ScreenHooks::buyGold(); }
void MainPageNavigator::BuyEnergy() { ScreenHooks::buyEnergy(); }
void MainPageNavigator::BuyDiamond() { ScreenNamed("ChargeAndVIPController").With("gotoPanel", 0).Open(); }
