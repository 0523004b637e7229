/*
 * Lets the player choose a fragment, search for those who hold it, and pass one of them on to the
 * robbing window. InitView builds the fragments first, because choosing one looks it up among
 * them; then it either searches for the fragment it was opened with or asks for the last search.
 * Both replies end in AddSearch, which sets the buttons and the cooling time and lists the
 * opponents. War reads the ticked row and hands over its opponent with the fragment.
 */
#include "features/pvp/robbing/PVPSearchController.h"

#include "battle_screens/ChooseRoleController.h"
#include "config/XmlSysConfig.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UITexture.h"
#include "entities/ItemBase.h"
#include "entities/PvpFightInfo.h"
#include "entities/PvpSearch.h"
#include "features/pvp/robbing/RobPlayerController.h"
#include "requests/ReqPvpSearch.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/Open.h"
#include "ui/PropItem.h"
#include "ui/SoundPlayer.h"

class PVPSearchView;

// A fragment that can be chosen.
class PVPPropItem : public Component {
 public:
  FIELD(PropItem, propIco);
  FIELD(SceneObject, selected);
  Rec<ItemBase> ib;
};

// Somebody who holds it.
class PVPSearchItem : public Component {
 public:
  FIELD(Label, labLevel);
  FIELD(Label, labName);
  FIELD(Label, labPower);
  FIELD(UITexture, head);
  FIELD(Sprite, bg);
  FIELD(Toggle, toggle);

  void Init(const Rec<PvpFightInfo>& opponent);
  // Kept with the row, because War passes it on whole.
  Rec<PvpFightInfo> pvpFightInfo;
};

class PVPSearchView : public EasyBaseView<PVPSearchController> {
 public:
  FIELD(SceneObject, propGrid);
  FIELD(SceneObject, propItem);
  FIELD(SceneObject, searchTargetGrid);
  FIELD(SceneObject, searchTargetItem);
  FIELD(Label, labCDTime);
  FIELD(Label, labClearCDGemNum);
  FIELD(Label, searchPropName);
  FIELD(Button, butMakeWar);
  FIELD(Button, butClearCD);
  HANDLER(Search);
  HANDLER(War);
  HANDLER(SetDefSquad);

  void InitView() override;

 private:
  void Choose(PVPPropItem& prop);
  void ChooseProp(int id);
  void AutoSelectProp(bool open, const Rec<PvpSearch>& result);
  void AddSearch(bool open, const Rec<PvpSearch>& result);
  void Show(const PvpSearch& result);
  // The rows as FillGrid made them. This list and the next are cleared before each refill, or they
  // would hold rows of the list before.
  std::vector<Ref<PVPPropItem>> props;
  std::vector<Ref<PVPSearchItem>> searchTargets;
  Ref<PVPPropItem> currProp;
  // Set for the one reply nobody asked for by a tap; AddSearch takes it back.
  bool isAutoSearch = false;
};
SCREEN(PVPSearchController, PVPSearchView, PrefabAttr("PVPSearch/Prefab_PVPSearch", REMOTE, NEW));

namespace {
// "3 时 20 分" of what is left: whole minutes, and a last one that has begun.
std::string CoolingText(int64_t milliseconds) {
  // 12,000,000 ms are 12,000 s and give 3 hours 20 minutes. 45,000 ms give 1 minute rather than 0.
  // Less than a second is cut to 0 and shows as 0 minutes.
  const TimeSpan left = TimeSpan::OfSeconds(milliseconds / 1000);
  if (left.ms > 0 && left.TotalSeconds() < 60) return "出战冷却时间：1 分";
  const std::string hours = left.Hours() >= 1 ? std::to_string(left.Hours()) + "时" : "";
  return "出战冷却时间：" + hours + std::to_string(left.Minutes()) + "分";
}
}  // namespace

void PVPSearchView::InitView() {
  List<ItemBase> fragments;
  for (const Rec<ItemBase>& item : XmlSysConfig::ItemList())
    if (item->itemType == ItemBase::ITEM_TYPE_DEBRIS) fragments.push_back(item);
  props.clear();
  FillGrid<PVPPropItem>(propGrid, propItem, fragments, [this](PVPPropItem& prop, const Rec<ItemBase>& item) {
    prop.ib = item;
    prop.propIco->Show(item->id);
    // The callback holds its own reference to the row, since the parameter is gone when the tap
    // comes.
    prop.propIco->OnTap(On(this, [this, prop = Ref<PVPPropItem>(&prop)](PropItem&) { Choose(*prop); }));
    prop.selected->SetActive(false);
    props.emplace_back(&prop);
  });
  labCDTime->SetText("出战冷却时间：0时0分"), searchPropName->SetText("当前搜索的道具名：");
  labClearCDGemNum->SetText(PvpSearch::PVP_WAIT_TIME_CLEAR_PRICE);
  // Nobody has been found yet, so there is nothing to start or to shorten until a reply says so.
  butMakeWar->SetEnabled(false), butClearCD->SetEnabled(false);
  SoundPlayer::PlayBGM("Main_background");
  // Without a fragment the last search is asked for, and its reply chooses the fragment. Otherwise
  // the choice must come before Search, which works on currProp.
  if (GetController()->propId < 0) return ReqPvpSearch().Query(On(this, &PVPSearchView::AutoSelectProp));
  ChooseProp(GetController()->propId);
  Search();
}

// --- The fragment

void PVPSearchView::Choose(PVPPropItem& prop) {
  // The old mark goes before the new one is set, so tapping the same fragment twice leaves it
  // marked.
  if (currProp) currProp->selected->SetActive(false);
  currProp = Ref<PVPPropItem>(&prop);
  prop.selected->SetActive(true);
}
void PVPSearchView::ChooseProp(int id) {
  const auto prop = std::ranges::find_if(props, [id](auto& p) { return p->ib->id == id; });
  // An unknown id changes nothing: the earlier choice, if there is one, stays.
  if (prop == props.end()) return;
  Choose(**prop);
  searchPropName->SetText("当前搜索的道具名：" + currProp->ib->name);
}

// --- Who holds it

void PVPSearchView::Search() {
  if (!currProp) return Dialog().Show("请选择一个道具~！");
  // A tap on a fragment marks it but leaves this line alone, so the name is set here, when the
  // search really begins.
  searchPropName->SetText("当前搜索的道具名：" + currProp->ib->name);
  // Empties the list while the request runs, so nobody can be picked who holds a different
  // fragment.
  Show({});
  ReqPvpSearch().Search(On(this, &PVPSearchView::AddSearch), currProp->ib->id);
}
void PVPSearchView::AutoSelectProp(bool open, const Rec<PvpSearch>& result) {
  if (result) ChooseProp(result->goodsId);
  // Must be set before AddSearch, which reads it: a player who has just opened the screen should
  // get no message that nobody was found.
  isAutoSearch = true;
  AddSearch(open, result);
}
void PVPSearchView::AddSearch(bool, const Rec<PvpSearch>& result) {
  const bool quiet = std::exchange(isAutoSearch, false);
  if (result && !result->fightInfo.empty()) {
    // The wait is in milliseconds. At 0 the fight may start; at 5000 only clearing is offered;
    // from 1 to 999 both stay off.
    butMakeWar->SetEnabled(result->waitTime < 1), butClearCD->SetEnabled(result->waitTime >= 1000);
    labCDTime->SetText(CoolingText(result->waitTime));
    return Show(*result);
  }
  butMakeWar->SetEnabled(false), butClearCD->SetEnabled(false);
  if (!quiet) Dialog().Show("没有搜索到对手");
}
void PVPSearchView::Show(const PvpSearch& result) {
  // War looks through this list, so it has to match the rows on show.
  searchTargets.clear();
  FillGrid<PVPSearchItem>(searchTargetGrid, searchTargetItem, result.fightInfo,
                          [this](PVPSearchItem& row, const Rec<PvpFightInfo>& opponent) {
                            row.Init(opponent);
                            searchTargets.emplace_back(&row);
                          });
}

void PVPSearchItem::Init(const Rec<PvpFightInfo>& opponent) {
  pvpFightInfo = opponent;
  labLevel->SetText("Lv." + std::to_string(opponent->level));
  // Markup goes off first, as the name is a player's own text.
  labName->SetMarkup(false), labName->SetText(opponent->name);
  labPower->SetText(opponent->fighting);
  head->mainTextureLater(GameTool::GetBigHeadIconByItemId(opponent->head));
  // Somebody already fought stays in the list but is grey and cannot be ticked, so War does not
  // find him.
  const bool fought = opponent->pvpStatus == PvpFightInfo::PVP_STATUS_YET;
  toggle->SetQuietly(false), toggle->SetEnabled(!fought);
  bg->SetGrey(fought), head->TurnGray(fought);
}

// The robbing window asks for the fight: it opens with the one who is ticked.
void PVPSearchView::War() {
  // Takes the first row that is ticked; with none, the player is asked to choose.
  const auto chosen = std::ranges::find_if(searchTargets, [](auto& row) { return row->toggle->IsOn(); });
  if (chosen == searchTargets.end()) return Dialog().Show("请选择一个对手！！少年~");
  Open<RobPlayerController>([&](auto& rob) {
    // The list holds just this one opponent. The window searches by goodsId when it refreshes, so
    // the fragment goes along.
    rob.playerList = {(*chosen)->pvpFightInfo};
    rob.goodsId = currProp ? currProp->ib->id : 0;
  });
}

void PVPSearchView::SetDefSquad() {
  Open<ChooseRoleController>([](auto& choose) { choose.executeType = RoleExecuteType::PVP_DEF; });
}
