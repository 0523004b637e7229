/*
 * Offers the guardian's other looks in pages of two, to buy or to put on. init asks the server for
 * the owned looks, ShowSuits joins them with the configured ones into monsterSuitSlots, and
 * ShowPage gives each item a position in that list. The items send the purchase or the change and
 * report back to the tab, which alters the list in place and redraws the page. A change also
 * updates the stored guardian, the league's record and the views that show it.
 */
#include "config/XmlSysConfig.h"
#include "engine/Template.h"
#include "engine/Texts.h"
#include "entities/LeagueMonsterConfig.h"
#include "entities/LeagueMonsterSuits.h"
#include "entities/LeaguePlayer.h"
#include "features/league/guardian/LeagueMonsterShowView.h"
#include "features/league/LeagueInfoMgr.h"
#include "features/league/LeagueMonstersMgr.h"
#include "requests/ReqLeagueMonster.h"
#include "state/UserData.h"
#include "ui/ModelAnchor.h"
#include "ui/StageView.h"
#include "ui/View.h"

namespace {
class LeagueMonsterShape;

// One entry of the list; isOwn decides whether the item offers to buy or to switch.
struct MonsterSuitSlot {
  int monsterId;
  bool isOwn;
};

// A look on show: what it is, and the buttons that buy it or put it on.
class MonsterSuitInfoItem : public Component {
 public:
  FIELD(StageView, fishionModelPos);
  FIELD(Sprite, elementSprite);
  FIELD(Label, nameLabel);
  FIELD(Label, typeLabel);
  FIELD(Label, diamondLabel);
  FIELD(SceneObject, price);
  FIELD(SceneObject, noOwnObj);
  FIELD(SceneObject, buyBtn);
  FIELD(SceneObject, switchBtn);
  HANDLER(onClickBuyBtn);
  HANDLER(onClickSwitchBtn);

  void init(LeagueMonsterShape& tab, int slot);

 private:
  void ShowModel(int modelId);
  // The tab that owns the list. It is unset until init, and the answers test it before they use
  // it.
  Ref<LeagueMonsterShape> tab_;
  // A position of -1 means that init has not run, and a model of 0 that none has been shown.
  int slot_ = -1, shown_ = 0;  // its place in the list, the model
};

// The guardian's looks, two at a time. Whichever it wears is not among them.
class LeagueMonsterShape : public GuardianPanel {
 public:
  FIELD(SceneObject, grid);
  FIELD(Toggle, tabItem);
  FIELDS(MonsterSuitInfoItem, monsterSuitInfoItems);
  HANDLER(onClickToggle, const UiEvent& e);

  void init() override;
  // The items read this by position, so entries are changed in place and keep their order between
  // two calls of ShowSuits.
  std::vector<MonsterSuitSlot> monsterSuitSlots;
  void Bought(int monsterId);
  void exchangeSuit(int monsterId, const Rec<LeagueMonster>& monster);

 private:
  void ShowSuits(const List<LeagueMonsterSuits>& owned);
  void ShowPage();
  int tabIndex = 0;  // the page
};

COMPONENT(MonsterSuitInfoItem);
COMPONENT(LeagueMonsterShape);

constexpr int kOnPage = 2;
constexpr const char* kPages[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九", "十"};

// Models differ in size, so some have their own scale: 1129 gets 0.22, and a model that is not
// listed gets 0.3.
float ScaleOf(int modelId) {
  static const std::map<int, float> scales{{1013, 0.3f},  {1014, 0.36f}, {1027, 0.25f}, {1032, 0.38f}, {1033, 0.28f},
                                           {1034, 0.3f},  {1043, 0.36f}, {1052, 0.3f},  {1058, 0.3f},  {1059, 0.31f},
                                           {1064, 0.32f}, {1065, 0.3f},  {1070, 0.32f}, {1099, 0.3f},  {1127, 0.35f},
                                           {1129, 0.22f}, {1143, 0.33f}, {1150, 0.35f}, {1151, 0.36f}};
  auto found = scales.find(modelId);
  return found == scales.end() ? 0.3f : found->second;
}

// --- The list

void LeagueMonsterShape::init() { ReqLeagueMonster().QueryMonsterSuits(On(this, &LeagueMonsterShape::ShowSuits)); }

void LeagueMonsterShape::ShowSuits(const List<LeagueMonsterSuits>& owned) {
  const int current = Monster().monsterId;
  // init can run again, so the old entries go first.
  monsterSuitSlots.clear();
  // Owned looks come first, the rest follow in the order of the configuration. Wearing 3 and
  // owning 3 and 5 out of 1 to 5 gives 5, 1, 2, 4.
  for (auto& suit : owned)
    if (suit->monsterId != current) monsterSuitSlots.push_back({suit->monsterId, true});
  for (auto& row : XmlSysConfig::LeagueMonsterConfig())
    if (row->id != current && !owned.Find([&](auto& suit) { return suit->monsterId == row->id; }))
      monsterSuitSlots.push_back({row->id, false});

  // Rounds up, so five looks make (5 + 1) / 2 = 3 pages, with the number of page names as the
  // upper limit.
  const size_t pages = std::min((monsterSuitSlots.size() + kOnPage - 1) / kOnPage, std::size(kPages));
  FillGrid<Toggle>(grid, tabItem, std::vector<const char*>(kPages, kPages + pages),
                   [](Toggle& tab, const char* text, int page) {
                     tab.Object().Child("Label")->Get<Label>()->SetText(text);
                     // onClickToggle turns this text back into the page number.
                     tab.param = std::to_string(page);
                     if (page == 0) tab.SetQuietly(true);
                   });
  // A new list starts at its first page, matching the tab switched on above.
  tabIndex = 0;
  ShowPage();
}

void LeagueMonsterShape::onClickToggle(const UiEvent& e) {
  const int page = Texts::ToInt(e.text);
  // Events for a tab that goes off, or for the page already open, would only draw the same looks
  // again.
  if (!e.on || page == tabIndex) return;
  tabIndex = page;
  ShowPage();
}
// On the last page the right side may keep what it showed.
void LeagueMonsterShape::ShowPage() {
  // Page 2 covers positions 4 and 5. With five looks, position 5 does not exist and its item is
  // skipped.
  for (size_t i = 0; i < monsterSuitInfoItems.size(); ++i)
    if (const size_t slot = static_cast<size_t>(kOnPage * tabIndex) + i; slot < monsterSuitSlots.size())
      monsterSuitInfoItems[i]->init(*this, static_cast<int>(slot));
}

void LeagueMonsterShape::Bought(int monsterId) {
  // The entry keeps its place, so the bought look stays on the page and merely changes its
  // buttons.
  for (auto& slot : monsterSuitSlots)
    if (slot.monsterId == monsterId) slot.isOwn = true;
  ShowPage();
}
// The look that was worn until now takes the place of the new one.
void LeagueMonsterShape::exchangeSuit(int monsterId, const Rec<LeagueMonster>& monster) {
  // This has to come before the new guardian is stored, since Monster() must still give the old
  // look. Changing from 3 to 5 turns the entry of 5 into an owned 3; afterwards the old number
  // would be lost.
  for (auto& slot : monsterSuitSlots)
    if (slot.monsterId == monsterId) slot = {Monster().monsterId, true};
  LeagueMonsterInfoMgr::instance->leagueMonster = monster;
  ShowPage();
  // The screen and the other view are told only if they exist at the moment.
  if (auto screen = LeagueMonsterShowView::instance()) screen->refreshLeagueNameAndMonster();
  LeagueInfoMgr::Instacne->LeagueMonsterId = monster->monsterId;
  if (auto home = LeagueMonstersMgr::Instance()) home->createLeagueMonster();
}

// --- One look

void MonsterSuitInfoItem::init(LeagueMonsterShape& tab, int slot) {
  tab_ = &tab, slot_ = slot;
  const MonsterSuitSlot& suit = tab.monsterSuitSlots[static_cast<size_t>(slot)];
  const auto row = XmlSysConfig::FindLeagueMonsterById(suit.monsterId);
  if (!row) return;
  ShowModel(row->modelId);
  elementSprite->SetName(fmt::format("element_{}", row->element));
  nameLabel->SetText(row->name);
  typeLabel->SetText(LeagueMonsterInfoMgr::PowerName(row->type));
  diamondLabel->SetText(row->diamond);
  noOwnObj->SetActive(!suit.isOwn);
  const int title = UserInstance::UserData()->title;
  // The master and the deputy may buy and switch. Others get neither button, but can still look
  // through the pages.
  const bool mayChoose = title == LeaguePlayer::LEAGUE_MASTER || title == LeaguePlayer::LEAGUE_DEPUTY_OWNER;
  buyBtn->SetActive(mayChoose && !suit.isOwn), switchBtn->SetActive(mayChoose && suit.isOwn);
  if (mayChoose) price->SetActive(!suit.isOwn);
}
void MonsterSuitInfoItem::ShowModel(int modelId) {
  // exchange stores the new model and returns the former one, so a redraw after a purchase does
  // not load the same model again.
  if (std::exchange(shown_, modelId) == modelId) return;
  ModelAnchor::Show(fishionModelPos->Place(), {.path = GameTool::GetRoleModelPath(fmt::format("M{}", modelId)),
                                               .fallbacks = {GameTool::GetRoleModelPath("M2")},
                                               .scale = ScaleOf(modelId),
                                               .angles = {0, 0, 0}});
}

void MonsterSuitInfoItem::onClickBuyBtn() {
  ReqLeagueMonster().BuyMonsterId(On(this,
                                     [this](const Rec<LeagueMonsterSuits>& suit) {
                                       // An empty answer leaves the list as it was, and the look
                                       // stays on offer.
                                       if (suit && tab_) tab_->Bought(suit->monsterId);
                                     }),
                                  tab_->monsterSuitSlots[static_cast<size_t>(slot_)].monsterId);
}
void MonsterSuitInfoItem::onClickSwitchBtn() {
  // Taken before the request, because turning the page meanwhile would point slot_ at another look
  // by the time the answer comes.
  const int wanted = tab_->monsterSuitSlots[static_cast<size_t>(slot_)].monsterId;
  ReqLeagueMonster().ChangeLeagueMoster(On(this,
                                           [this, wanted](const Rec<LeagueMonster>& monster) {
                                             if (monster && tab_) tab_->exchangeSuit(wanted, monster);
                                           }),
                                        wanted);
}
}  // namespace
