/*
 * Shows seven ranking boards in one window, each asked for when it is first opened and then kept.
 * ShowBoard sets titles and columns, empties the list and either draws the kept board or asks for
 * it. Replies of differing row types are turned by ItemOf into one common entry, so the drawing
 * code needs to know nothing of where a row came from. UpdatePanel draws the player's own line and
 * the first page, and Update adds further pages as the list is scrolled. The current board and the
 * index of the next entry are shared by all these steps.
 */
#include "features/pvp/ranks/RankListController.h"

#include <map>

#include "config/XmlSysConfig.h"
#include "engine/Texts.h"
#include "engine/ui/Arrangement.h"
#include "engine/ui/Label.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/Toggle.h"
#include "engine/ui/UITexture.h"
#include "entities/ArenaRank.h"
#include "entities/ChallengeDefine.h"
#include "entities/DreamRank.h"
#include "entities/FaceRank.h"
#include "entities/LeagueRank.h"
#include "entities/LevelRank.h"
#include "entities/PlayerRoleRank.h"
#include "entities/RoleConfig.h"
#include "entities/SuperArenaRank.h"
#include "features/pvp/ranks/NumberOneController.h"
#include "features/social/OtherPlayerInfoController.h"
#include "requests/ReqRank.h"
#include "state/GameTool.h"
#include "state/UserInstance.h"
#include "ui/FillGrid.h"
#include "ui/HeadIconItem.h"
#include "ui/MsgToastController.h"

namespace {
// Rows are added ten at a time, and the list stops at fifty even if more were sent.
constexpr int kPage = 10, kMost = 50;
// In the order of RankType, as are the rows of kColumns: the board number is the index into both.
constexpr const char* titles[] = {"灵犀榜", "队伍榜", "角色榜", "颜值榜", "家族榜", "竞技榜", "梦境榜"};
// Boards with fewer than five columns leave the rest null, and the first null marks the end.
constexpr const char* kColumns[][5] = {
    {"玩家", "进攻", "防守", "家族"}, {"玩家", "等级", "经验", "家族"},         {"角色", "玩家", "等级"},
    {"玩家", "称号", "颜值", "家族"}, {"家族", "族长", "等级", "人数", "战力"}, {"玩家", "等级", "战力", "家族"},
    {"玩家", "等级", "星数", "家族"}};
// Where the columns stand, by how many there are.
const std::map<size_t, std::vector<float>> kPlaces{
    {3, {-60, 120, 300}}, {4, {-90, 50, 190, 330}}, {5, {-100, 10, 110, 200, 320}}};

// One entry, as all boards show it.
struct RankListItem {
  int64_t uId = 0;
  int rank = 0, head = 0, headPlus = 0;
  std::vector<std::string> paramList;
  std::string faceStr;
  // -1 means a player or a league. 0 is a valid value for a character, so the test must be for 0
  // or more.
  int rebirth = -1;  // of a character: she has a frame
};

std::string Amount(int64_t n) { return GameTool::DisplayValue(n); }
std::string Number(int64_t n) { return std::to_string(n); }
using Columns = std::vector<std::string>;
Columns ColumnsOf(const SuperArenaRank& r) {
  return {r.name, Amount(r.totalAttackFighting), Amount(r.totalDefendFighting), r.leagueName};
}
Columns ColumnsOf(const LevelRank& r) { return {r.name, Number(r.level), Amount(r.exp), r.leagueName}; }
Columns ColumnsOf(const PlayerRoleRank& r) { return {r.roleName, r.name, Number(r.level)}; }
// The second column stays empty because the title is a picture: ItemOf puts its path into faceStr.
Columns ColumnsOf(const FaceRank& r) { return {r.name, "", Number(r.face), r.leagueName}; }
Columns ColumnsOf(const LeagueRank& r) {
  return {r.leagueName, r.name, Number(r.level), Number(r.playerCount), Amount(r.fighting)};
}
Columns ColumnsOf(const ArenaRank& r) { return {r.name, Number(r.level), Amount(r.fighting), r.leagueName}; }
Columns ColumnsOf(const DreamRank& r) { return {r.name, Number(r.level), Number(r.star), r.leagueName}; }

template <class Row>
RankListItem ItemOf(const Row& row) {
  // The order follows the fields of RankListItem. What just one kind of row has is added below,
  // with if constexpr, since the other row types lack those members and would not compile.
  RankListItem item{row.uid, row.rank, row.head, row.headPlus, ColumnsOf(row)};
  if constexpr (std::is_same_v<Row, FaceRank>) item.faceStr = GameTool::GetFaceTitle(row.sex, row.faceLevel);
  if constexpr (std::is_same_v<Row, PlayerRoleRank>) item.rebirth = row.rebirth;
  return item;
}

// Used for the titles, the own line and the rows alike, so that the columns stand under each
// other.
void ShowColumns(const std::vector<Ref<Label>>& labels, const Columns& texts) {
  const auto places = kPlaces.find(texts.size());
  for (size_t i = 0; i < labels.size(); ++i) {
    labels[i]->SetMarkup(false);
    // Labels beyond the texts are emptied, as a label may still hold the text of a board with more
    // columns.
    labels[i]->SetText(i < texts.size() ? texts[i] : "");
    // A label is moved only if there is a place for it. With three texts, the first three go to
    // -60, 120 and 300 and the others stay where they are; with no texts none moves.
    if (places == kPlaces.end() || i >= places->second.size()) continue;
    const glm::vec3 at = labels[i]->Object().LocalPosition();
    labels[i]->Object().SetLocalPosition({places->second[i], at.y, at.z});
  }
}
void ShowFace(const Ref<UITexture>& title, const std::string& path) {
  // Without a path the picture is hidden, so that the title of an earlier board does not stay.
  title->Object().SetActive(!path.empty());
  if (!path.empty()) title->mainTextureLater(path);
}
}  // namespace

class RankItem : public Component {
 public:
  FIELDS(Label, ViewItems);
  FIELD(UITexture, HeadIcon);
  FIELD(SceneObject, headRing);
  FIELD(Sprite, headIcoBg);
  FIELD(Sprite, headIconFraem);
  FIELD(Sprite, headIconStar);
  FIELD(Sprite, headIconClass);
  FIELD(Sprite, rankIndex);
  FIELD(Label, rankLabel);
  FIELD(UITexture, faceTitle);
  HANDLER(OnClickItem);

  void Init(const RankListItem& item);

 private:
  void SetRankNum(int rank);
  void SetHeadBg(const RankListItem& item);
  int64_t uid = 0;
};

class RankListView : public EasyBaseView<RankListController> {
 public:
  FIELDS(Toggle, TabButtonList);
  FIELDS(Label, TitleList);  // over the columns
  FIELD(Label, rankTitle);
  FIELD(ScrollView, scrollView);
  FIELD(SceneObject, goGrid);
  FIELD(SceneObject, goRankItem);
  FIELD(SceneObject, myRank);
  FIELD(Label, laMyRankTitle);
  FIELD(Label, laMyRank);
  FIELDS(Label, MyRankList);
  FIELD(UITexture, faceTitle);
  FIELD(SceneObject, noLevel);
  HANDLER(OnClickTabButton, const UiEvent& e);

  void InitView() override;
  void Update() override;

 private:
  struct Board {
    std::vector<RankListItem> rows;
    // Empty if the reply had no own entry, or if the player is in no league.
    std::optional<RankListItem> own;
  };
  void ShowBoard(int board);
  void Ask(int board);
  template <class Row>
  auto Keep(int board);
  void UpdatePanel();
  void AddPage();
  // Filled as replies come. That a board has a key here means its reply has arrived, even if it
  // had no rows.
  std::map<int, Board> RankDict;
  int curClickType = 0;
  size_t indexx = 0;  // the entry that is added next
};
SCREEN(RankListController, RankListView, PrefabAttr("RankList/Prefab_RankList", REMOTE, NEW));

void RankListView::InitView() {
  // Reads the flag and sets it in one step, so the greeting shows on the first opening only.
  if (!std::exchange(GetController()->greeted, true))
    GlobalManager::instance->numberOneController->ShowNumberOnePanel();
  ShowBoard(GetController()->tabIndex);
}

void RankListView::OnClickTabButton(const UiEvent& e) {
  // A toggle reports going off as well; only the one that goes on chooses a board. Its text is the
  // board's number.
  if (e.on) ShowBoard(Texts::ToInt(e.text));
}

void RankListView::ShowBoard(int board) {
  // The controller keeps the number too, so the screen comes back to the same board when it is
  // built again.
  curClickType = GetController()->tabIndex = board;
  TabButtonList.at(static_cast<size_t>(board))->SetQuietly(true);
  rankTitle->SetText(titles[board]);
  for (size_t i = 0; i < TitleList.size(); ++i) {
    const char* text = kColumns[board][i];
    TitleList[i]->SetText(text ? text : "");
  }
  // Takes the titles up to the first null. The character board yields three, which puts its labels
  // at the places for three columns.
  ShowColumns({TitleList.begin(), TitleList.end()},
              Columns(kColumns[board], std::ranges::find(kColumns[board], nullptr)));
  // An empty list clears the rows of the board before. AddPage only appends, so this must come
  // first.
  FillGrid<RankItem>(goGrid, goRankItem, std::vector<RankListItem>(), [](RankItem&, const RankListItem&) {});
  myRank->SetActive(false), noLevel->SetActive(false);
  // A board that was kept is drawn without asking again.
  if (RankDict.contains(board)) UpdatePanel();
  else Ask(board);
}

template <class Row>
auto RankListView::Keep(int board) {
  return On(this, [this, board](const List<Row>& rows, const Rec<Row>& own) {
    // Starts from an empty board, so a second reply replaces the rows instead of adding to them.
    Board& kept = RankDict[board] = {};
    for (const Rec<Row>& row : rows) kept.rows.push_back(ItemOf(*row));
    // On the league board an own entry without a positive id means that the player has no league.
    // It is dropped, and UpdatePanel then says so.
    if (own && (board != RankListController::LEAGUE || own->uid > 0)) kept.own = ItemOf(*own);
    // The player may have gone to another tab while the request ran; a late reply must not draw
    // over it.
    if (board == curClickType) UpdatePanel();  // otherwise it is only kept
  });
}
void RankListView::Ask(int board) {
  using Is = RankListController;
  switch (board) {
    case Is::SUPERPVP: return ReqRank().SuperArenaRank(Keep<SuperArenaRank>(board));
    case Is::LEVEl: return ReqRank().LevelRank(Keep<LevelRank>(board));
    case Is::ROLE: return ReqRank().PlayerRoleRank(Keep<PlayerRoleRank>(board));
    case Is::FACE: return ReqRank().FaceRank(Keep<FaceRank>(board));
    case Is::LEAGUE: return ReqRank().QueryLeagueRank(Keep<LeagueRank>(board));
    case Is::PVP: return ReqRank().ArenaRank(Keep<ArenaRank>(board));
    // The dream board, the last of RankType, comes here.
    default: return ReqRank().DreamRank(Keep<DreamRank>(board));
  }
}

void RankListView::UpdatePanel() {
  // Called only when the board is kept; the brackets would otherwise create an empty one, and it
  // would never be asked for.
  const Board& board = RankDict[curClickType];
  const bool isLeague = curClickType == RankListController::LEAGUE;
  laMyRankTitle->SetText(isLeague ? "家族排名" : "我的排名");
  laMyRank->SetText(board.own ? Number(board.own->rank) : isLeague ? "您暂未加入家族" : "");
  ShowColumns({MyRankList.begin(), MyRankList.end()}, board.own ? board.own->paramList : Columns());
  ShowFace(faceTitle, board.own ? board.own->faceStr : "");
  const auto entry = XmlSysConfig::ChallengeDefineList().Find([](auto& c) { return c->module == "SuperPvp"; });
  // Only the super arena has a level to reach. With a limit of 30, a player of level 29 sees the
  // notice in place of his own line, and one of level 30 sees the line.
  const bool tooLow =
      curClickType == RankListController::SUPERPVP && entry && UserInstance::UserData()->level < entry->enterLimit;
  myRank->SetActive(!tooLow), noLevel->SetActive(tooLow);
  // Back to the start before the first page is added, or the new board would begin where the last
  // one stopped.
  indexx = 0;
  AddPage();
  scrollView->ResetPosition();
}

// Ten more each time the list has come to its end.
void RankListView::AddPage() {
  const std::vector<RankListItem>& rows = RankDict[curClickType].rows;
  // With 23 rows the index goes to 10, 20 and 23; with 60 it stops at 50.
  const size_t end = std::min({indexx + kPage, rows.size(), size_t{kMost}});
  for (; indexx < end; ++indexx) {
    Ref<SceneObject> row = goRankItem->Clone(goGrid.get());
    row->SetActive(true);
    row->Get<RankItem>()->Init(rows[indexx]);
  }
  // The new rows get their places only now, once for the whole page.
  goGrid->Get<Grid>()->Reposition();
}
void RankListView::Update() {
  const auto board = RankDict.find(curClickType);
  // Between choosing a board and its reply there is no entry, so the index left from the board
  // before does no harm. Above 0 means that the first page is there.
  if (board != RankDict.end() && indexx > 0 && indexx < std::min(board->second.rows.size(), size_t{kMost}) &&
      scrollView->AtEnd())
    AddPage();
}

// --- A row

namespace {
COMPONENT(RankItem);
}

void RankItem::Init(const RankListItem& item) {
  uid = item.uId;
  ShowColumns({ViewItems.begin(), ViewItems.end()}, item.paramList);
  ShowFace(faceTitle, item.faceStr);
  SetRankNum(item.rank);
  // A row without a head gets picture 1.
  HeadIcon->mainTextureLater(GameTool::GetShowUserHeadIcon(item.head ? item.head : 1, item.headPlus));
  // The negative width mirrors the picture. Those with headPlus are also drawn a fifth larger.
  HeadIcon->Object().SetLocalScale({item.headPlus >= 1 ? -1.2f : 1.f, item.headPlus >= 1 ? 1.2f : 1.f, 1});
  SetHeadBg(item);
}

// The fiftieth shows no number: the list ends there.
void RankItem::SetRankNum(int rank) {
  // The first three get a picture: rank 2 shows "rank2" and no number, rank 4 shows "4" and no
  // picture.
  const bool medal = rank >= 1 && rank <= 3;
  rankIndex->Object().SetActive(medal);
  if (medal) rankIndex->SetName("rank" + std::to_string(rank));
  rankLabel->SetText(!medal && rank < kMost ? Number(rank) : "");
}

void RankItem::SetHeadBg(const RankListItem& item) {
  // Characters have frame, star and class; players and leagues have the plain ring. Both sets are
  // switched here, so exactly one shows.
  const bool isRole = item.rebirth >= 0;
  headRing->SetActive(!isRole);
  for (Ref<Sprite> part :
       {Ref<Sprite>(headIcoBg), Ref<Sprite>(headIconFraem), Ref<Sprite>(headIconStar), Ref<Sprite>(headIconClass)})
    part->Object().SetActive(isRole);
  if (!isRole) return;
  // Background and frame take the same grade, worked out from the character and her rebirth.
  const std::string grade = Number(HeadIconItem::GetIndexByPhase(item.head, item.rebirth));
  headIcoBg->SetName("headframe_bg_0" + grade), headIconFraem->SetName("sheadframe_0" + grade);
  const Rec<RoleConfig> role = XmlSysConfig::GetRoleConfig(item.head);
  if (!role) return;
  headIconStar->SetName("element_" + Number(role->element)), headIconClass->SetName("class_" + Number(role->roleClass));
}

void RankItem::OnClickItem() {
  // Ids below 1 belong to no real player, so there is nobody to show.
  if (uid < 1) return Toast("该角色为NPC，无法查看信息！");
  GlobalManager::instance->otherPlyerInfoController->ShowOtherPlayerInfo(uid);
}
