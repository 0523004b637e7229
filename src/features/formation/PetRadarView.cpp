/*
 * Shows the wild pets that the server has placed for the player and lets him search for new ones,
 * free, paid or by sharing. Each answer goes through Remember into the player's data and then to
 * the map, where Display plays a scan before the pets appear. A countdown asks the server again
 * when the places run out. A click on a pet checks with the server that it is still there and
 * opens its gate. The newbie guide uses the same map with a pet made up on the spot.
 */
#include "assets/SoundLoaders.h"
#include "battle_screens/Sharing.h"
#include "boot/platform/WXShare.h"
#include "config/XmlSysConfig.h"
#include "engine/ui/Button.h"
#include "entities/DailyInfo.h"
#include "entities/FuncMall.h"
#include "entities/GateDefine.h"
#include "entities/PetConfig.h"
#include "entities/PetPlace.h"
#include "entities/PlaceInfo.h"
#include "entities/PlayerExtra.h"
#include "entities/PlayerGuide.h"
#include "entities/VipConst.h"
#include "features/formation/PetRadarController.h"
#include "features/pve/GateSlectController.h"
#include "requests/ReqDailyInviteInfo.h"
#include "requests/ReqPet.h"
#include "state/ChapterRules.h"
#include "state/EventController.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/Countdown.h"
#include "ui/FillGrid.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/PetHeadIcon.h"

class PetRadarView;

// A pet that was found, on the map.
class PetFound : public Component {
 public:
  FIELD(Label, Name_Label);
  FIELD(UITexture, Icon_Texture);
  FIELD(Sprite, bg);
  FIELD(Sprite, frame);
  FIELD(SceneObject, IsBoss);
  int gateId = 0;
  HANDLER(OnClickItem);
};

// The places are the server's: it renews them every few hours, and whenever the player searches.
class PetRadarView : public EasyBaseView<PetRadarController> {
 public:
  FIELD(Label, timeLabel);
  FIELD(Label, costLabel);
  FIELD(SceneObject, cost);
  FIELD(Label, freeTimesLabel);
  FIELD(Button, searchBtn);
  FIELD(Label, searChBtnText);
  FIELD(SceneObject, itemPrefab);
  FIELD(SceneObject, centerPoint);
  FIELD(SceneObject, scanningEffect);
  FIELDS(SceneObject, appearPoint);
  FIELD(SceneObject, noPetTips);
  OPTIONAL(SceneObject, shareBtn);

  HANDLER(Search);
  HANDLER(ShareToSearch);
  void InitView() override;
  void OpenPlace(int gateId);

  static int GetSearchCost();
  void OnClickSearch();
  void OnClickPetItem();

 private:
  void ShowPlaces();
  void UpdatePanel(int64_t refreshTime);
  void Found(const Rec<PetPlace>& place);
  Routine Display();
  void ShowPet(PetFound& found, const PlaceInfo& place);
  void ShowSearchState();
  void EnableSearch(bool on);
  void SearchNow();
  void AfterBossQuestion(Callback<> goOn);
  void OpenGate(const GateDefine& gate, int petId, const Rec<PlaceInfo>& place);
  bool OpenGuide();

  // Display reads this both before and after the scan, so it has to be set before Display starts.
  List<PlaceInfo> _curRefreshPoint;
  // Searches made today, and how many are free at the player's VIP level; a search is free while
  // the first is smaller.
  int _searchPetCount = 0, _totalTimes = 0;
  // Known when the scan has ended and the pets are drawn.
  bool _hasBoss = false;
  Rec<RoutineRun> display_;
};

namespace {
SCREEN(PetRadarController, PetRadarView, Window, PrefabAttr("PetRadar/Prefab_PetRadar", REMOTE), NoStaticTop);
COMPONENT(PetFound);

constexpr float kScan = 2.3f;
constexpr int kGuidedGate = 3, kGuidedPet = 5;
constexpr const char* kNoTime = "00:00:00";

// What the server has found belongs to the player, whoever asked.
void Remember(const Rec<PetPlace>& place) {
  // An empty answer keeps the places that were known before.
  if (place) UserInstance::instance->playerExtra->petPlace = place;
}
}  // namespace

// --- Opening

void PetRadarView::InitView() {
  // The number of searches is part of the daily info, so a push of it can change both the price
  // and the free count.
  GlobalManager::instance->eventController->PushDailyInfoEvent.Add(On(this, &PetRadarView::ShowSearchState));
  ShowPlaces();
}
void PetRadarView::ShowPlaces() {
  UserInstance::CheckSubGuide(PlayerGuide::BIG_RADAR);
  // From small step 10 on, the guide is reset and the real places show. Before that, OpenGuide may
  // take over, and the map stays empty until the guide calls OnClickSearch.
  if (UserInstance::Guider().SmallStep() >= 10) UserInstance::Guider().Reset();
  else if (OpenGuide()) return;
  const Rec<PetPlace>& place = UserInstance::instance->playerExtra->petPlace;
  _curRefreshPoint = place ? place->petInfoList : List<PlaceInfo>();
  UpdatePanel(place ? place->refreshTime : -1);
}

bool PetRadarView::OpenGuide() {
  const Rec<PlayerGuide>& saved = UserInstance::instance->localPlayerGuideMirror;
  if (saved && saved->radar != 0) UserInstance::Guider().ResetSmallStep();
  if (!NewbieGuideView::Open()) return false;
  NewbieGuideView::Join(
      "petRadar", this,
      {{"OnClickSearch", &PetRadarView::OnClickSearch}, {"OnClickPetItem", &PetRadarView::OnClickPetItem}});
  timeLabel->SetText(kNoTime);
  // The price is hidden after ShowSearchState, which would show it again if no free search were
  // left.
  ShowSearchState(), cost->SetActive(false);
  return true;
}

// By the server's clock, which also renews the places.
void PetRadarView::UpdatePanel(int64_t refreshTime) {
  noPetTips->SetActive(false);
  // Remember comes first: ShowPlaces takes the places from the player's data, not from the answer.
  auto renewed = [this] { ReqPet().Show(On(this, &Remember, [this](const Rec<PetPlace>&) { ShowPlaces(); })); };
  // ShowPlaces passes -1 when no places are known, and then no countdown starts.
  if (refreshTime >= 0) Countdown::Until(timeLabel, refreshTime + PetConfig::REFRESH_TIME, On(this, renewed));
  // Two runs at once would fill the same map, and the older one would switch the search button on
  // in the middle of the newer one's scan.
  if (display_) display_->Stop();
  display_ = StartRoutine(Display());
  ShowSearchState();
}

// --- The map

void PetRadarView::EnableSearch(bool on) {
  searchBtn->SetCollider(on);
  searchBtn->SetSprite(on ? "button_honey_large" : "button_off");
}

Routine PetRadarView::Display() {
  co_await NextFrame();
  // The button stays off until the pets are drawn, so no search starts from it during the scan,
  // when _hasBoss is not yet up to date.
  EnableSearch(false);
  centerPoint->DestroyChildren();
  for (auto& flash : appearPoint) flash->SetActive(false);
  scanningEffect->SetActive(true);
  GameTool::PlaySoundEffect("uiCommon/Reader");
  // The flashes are fixed objects of the screen, the pets' items are not: with five pets and four
  // flashes, four places flash but five pets appear.
  const int shown = std::min(_curRefreshPoint.size(), static_cast<int>(appearPoint.size()));
  for (int i = 0; i < shown; ++i) {
    appearPoint[static_cast<size_t>(i)]->SetLocalPosition({_curRefreshPoint[i]->x, _curRefreshPoint[i]->y, 0});
    appearPoint[static_cast<size_t>(i)]->SetActive(true);
  }
  co_await Seconds(kScan);
  scanningEffect->SetActive(false);
  noPetTips->SetActive(_curRefreshPoint.empty());
  // ShowPet can set this but never clears it, so a boss from the last search has to be forgotten
  // before the grid is filled.
  _hasBoss = false;
  FillGrid<PetFound>(centerPoint, itemPrefab, _curRefreshPoint,
                     [this](PetFound& found, const Rec<PlaceInfo>& place) { ShowPet(found, *place); });
  shareBtn->SetActive(WXShare->spiritPetShareCount > 0 && Global->shareEnable);
  EnableSearch(true);
}

void PetRadarView::ShowPet(PetFound& found, const PlaceInfo& place) {
  // Name, model and boss flag come from the pet's definition; quality, position and gate are those
  // of this find.
  const PetRoleData pet(place.petId);
  // Sprites are numbered from 1, qualities from 0: quality 2 gives "headframe_03". The clamp keeps
  // values outside the range on the first or last frame.
  const std::string grade = std::to_string(std::clamp<int>(place.quality, 0, PetHeadIcon::kBestQuality) + 1);
  found.gateId = place.gateId;
  found.Object().SetLocalPosition({place.x, place.y, 0});
  found.Name_Label->SetText(pet.name);
  found.Name_Label->SetColour(PetHeadIcon::ColourOf(place.quality));
  found.bg->SetName("headframe_bg_0" + grade), found.frame->SetName("headframe_0" + grade);
  found.Icon_Texture->mainTextureLater(GameTool::GetBigHeadIconByItemId(pet.modelId));
  found.IsBoss->SetActive(pet.isBoss);
  _hasBoss |= pet.isBoss;
}
void PetFound::OnClickItem() { Object().GetInParents<PetRadarView>()->OpenPlace(gateId); }

// The server is asked first, since the pet may be gone by the time it is clicked; without a place
// in the answer, a message shows and the map stays open.
void PetRadarView::OpenPlace(int gateId) {
  auto open = [this](const Rec<PlaceInfo>& place) {
    if (!place) return Toast("该关卡没有灵宠出现！");
    if (auto gate = ChapterHelper::GetSingleGateDefine(place->gateId)) OpenGate(*gate, place->petId, nullptr);
  };
  ReqPet().QueryGateInfo(On(this, open), gateId);
}

// The gate's screen, where the player fights for the pet.
void PetRadarView::OpenGate(const GateDefine& gate, int petId, const Rec<PlaceInfo>& place) {
  Open<GateSlectController>([&](auto& map) {
    map.curSeason = gate.chapterId, map.ChapterId = gate.sectionId;
    map.gateDefineData = {ChapterHelper::GetSingleGateDefine(gate.gateId)};
    map.isGetPetMode = true, map.petId = petId, map.placeInfo = place;
    map.gatteId = map.petGateId = gate.gateId;
  });
}

// --- Searching

int PetRadarView::GetSearchCost() { return GameTool::GetFuncMallDataByKey(FuncMall::REFRESH_PET); }

void PetRadarView::ShowSearchState() {
  const Rec<DailyInfo> today = UserInstance::DailyInfo();
  _searchPetCount = today ? today->searchPetCount : 0;
  // If no entry is found for the level, the former number of free searches stays.
  if (auto vip = XmlSysConfig::FindVipByLevel(UserInstance::UserData()->vipLevel)) _totalTimes = vip->freeRefreshPet;
  const bool free = _searchPetCount < _totalTimes;
  // With three free searches and one made, this reads "2/3" and the button offers a free one.
  // After the third the label goes and the price takes its place.
  freeTimesLabel->SetText(fmt::format("{}/{}", _totalTimes - _searchPetCount, _totalTimes));
  costLabel->SetText(GetSearchCost());
  searChBtnText->SetText(free ? "免费探索" : "立即探索");
  freeTimesLabel->Object().SetActive(free);
  cost->SetActive(!free);
}

// Searching and sharing both replace the pets on the map, so both come through here. If the player
// declines, goOn is not called and nothing changes.
void PetRadarView::AfterBossQuestion(Callback<> goOn) {
  if (_hasBoss) Dialog().Show("", "还有Boss灵宠未捕捉，是否继续进行探索？", goOn, {});
  else goOn();
}
void PetRadarView::Search() { AfterBossQuestion(On(this, &PetRadarView::SearchNow)); }

// Paid searches ask until the player has once agreed in this login.
void PetRadarView::SearchNow() {
  auto found = On(this, &Remember, &PetRadarView::Found);
  if (_searchPetCount < _totalTimes) return ReqPet().Search(found);
  auto pay = [found] {
    // Set before the request goes out, so the agreement holds even if this search fails.
    UserInstance::instance->userConfig.hasFirstSpendSearchPetRadar = true;
    ReqPet().DiamondSearch(found);
  };
  if (UserInstance::instance->userConfig.hasFirstSpendSearchPetRadar) return pay();
  Dialog().Show("", fmt::format("花费{}钻石搜索？", GetSearchCost()), On(this, pay), {});
}

// Without places the map stays as it is. The list is replaced before UpdatePanel, which starts the
// display that reads it.
void PetRadarView::Found(const Rec<PetPlace>& place) {
  if (!place) return;
  _curRefreshPoint = place->petInfoList;
  UpdatePanel(place->refreshTime);
}

void PetRadarView::ShareToSearch() {
  auto reward = [this] {
    ReqDailyInviteInfo().SpiritPetShare(On(this, &Remember, &PetRadarView::Found));
    // Counted as soon as the request is sent. Display checks the number after its scan, so the
    // share button does not come back once the last share is used.
    --WXShare->spiritPetShareCount;
  };
  auto share = [this, reward] { Sharing::Start(On(this, [this] { shareBtn->SetActive(false); }), On(this, reward)); };
  AfterBossQuestion(On(this, share));
}

// --- The newbie guide: it finds the same pet for everybody

void PetRadarView::OnClickSearch() {
  // No request is sent and nothing is remembered: the place lives in _curRefreshPoint alone, and
  // the real ones return with the next ShowPlaces or Found.
  auto place = New<PlaceInfo>();
  place->gateId = kGuidedGate, place->petId = kGuidedPet, place->x = -50, place->y = 50;
  _curRefreshPoint = {place};
  timeLabel->SetText(kNoTime);
  cost->SetActive(false), freeTimesLabel->Object().SetActive(false);
  searChBtnText->SetText("立即探索");
  display_ = StartRoutine(Display());
}
void PetRadarView::OnClickPetItem() {
  // The list is empty until OnClickSearch has run, and then no gate opens. The made-up place goes
  // along, since the server is not asked about it.
  if (auto gate = ChapterHelper::GetSingleGateDefine(kGuidedGate); gate && !_curRefreshPoint.empty())
    OpenGate(*gate, kGuidedPet, _curRefreshPoint[0]);
}
