/*
 * Runs the map of a chapter: it draws the gates, slides between neighbouring chapters, switches
 * modes and picks the chapter to show after a battle. Showing the screen asks the server for the
 * career, and GetCareer then stores it, settles the chapter, rebuilds the map and refreshes an
 * open panel, in that order. InitGateData is the one place where buttons are made, for opening,
 * mode and chapter alike. Two picture panels take turns, with bgIndex naming the one in use, and
 * isMove blocks taps while they slide.
 */
#include "features/pve/GateSlectView.h"

#include "assets/TextureLoaders.h"
#include "battle/AutoClickController.h"
#include "battle_screens/BattleStart.h"
#include "boot/platform/IAd.h"
#include "engine/Preferences.h"
#include "engine/Tween.h"
#include "engine/ui/UIRoot.h"
#include "entities/ActivityControl.h"
#include "entities/DailyInfo.h"
#include "entities/GateTry.h"
#include "entities/PlayerCareer.h"
#include "entities/PlayerExtra.h"
#include "features/formation/PreFightController.h"
#include "features/pve/ChapterDescController.h"
#include "features/pve/ChapterSelectController.h"
#include "features/pve/ChaterOrGateItem.h"
#include "features/pve/GateRules.h"
#include "net/session/SessionHooks.h"
#include "requests/ReqCareer.h"
#include "state/DisplayHelper.h"
#include "state/EventController.h"
#include "state/GameTool.h"
#include "state/GlobalManager.h"
#include "state/RoleRedPoint.h"
#include "state/UserInstance.h"
#include "ui/GotoHelper.h"
#include "ui/MsgToastController.h"
#include "ui/NewbieGuideView.h"
#include "ui/Open.h"
#include "ui/SoundPlayer.h"

namespace {
SCREEN(GateSlectController, GateSlectView, PrefabAttr("Transcript/Prefab_GateSelect", LOCAL, NEW), PARAM(curSeason),
       PARAM(ChapterId), PARAM(isElite));

// The view set up last. The hooks below reach the screen through it and do nothing when it is
// empty.
PerRun<Ref<GateSlectView>> live;

constexpr int kGatesOfChapter = 10, kPicturesOfSeason = 10, kSeasonsWithPictures = 3;
constexpr const char* kNumerals[] = {"一", "二", "三", "四", "五", "六", "七", "八", "九", "十"};

bool GatesAreCurrent() { return static_cast<bool>(As<GateSlectController>(UIManager::getCurrUIController())); }

// Runs while the program's globals are set up. Other code can then ask about this screen through
// SessionHooks without knowing the view.
[[maybe_unused]] const bool registered =
    SessionHooks::GatesAreCurrent.Set(&GatesAreCurrent) && SessionHooks::ResetEliteTime.Set([](int gateId) {
      if (const auto gates = GateSlectView::Instacne()) gates->ResetEliteTime(gateId);
    });
constexpr int kChestAd = 12;
[[maybe_unused]] const bool added = AdReward(kChestAd, [](int64_t, int) {
  if (const auto gates = GateSlectView::Instacne()) gates->GetBoxAward();
});
}  // namespace

Ref<GateSlectView> GateSlectView::Instacne() { return *live; }

void GateSlectController::DoinitBack(Rec<BaseModel> back) {
  // Marks a return for ReturnBackFromBattle, which clears the flag as it reads it, so one return
  // moves the chapter once at most.
  isBack = true;
  EasyBaseController::DoinitBack(back);
}

// --- Opening

void GateSlectView::InitView() {
  *live = Ref(this);
  *AutoClickController::isAutoClick = false;  // who helps is asked again
  SoundPlayer::PlayBGM("Main_background");
  isDoubleDropActivityTime =
      static_cast<bool>(UserInstance::instance->playerExtra->activityList.Find([](const Rec<ActivityControl>& a) {
        // All three must hold: the right kind of activity, active now, and the id for doubled
        // drops.
        return a->vtype == ActivityControl::SUB_TYPE_机率翻倍 && a->isActive && a->id == ActivityControl::TYPE_掉落翻倍;
      }));
  GlobalManager::instance->eventController->UserDataChangeEvent.Add(On(this, &GateSlectView::SetWipeButtonState));

  GateSlectController& opened = *GetController();
  // -1 means that the opener named no season.
  if (opened.curSeason < 1) opened.curSeason = 1;
  if (opened.isGetPetMode) OnClickGate(opened.gatteId, true);
  constexpr int kLastLessonHere = 9;
  // Past step 9 the guide is not even asked to open. isGuider is true when the step fits and the
  // guide did open.
  isGuider = UserInstance::Guider().BigStep() <= kLastLessonHere && NewbieGuideView::Open();
  // This has to follow the pet branch above, which may just have opened the panel; under the guide
  // the panel starts hidden.
  if (isGuider) panel_detailGate->SetActive(false);
  NewbieGuideView::Join("gateView", this,
                        {{"GuiderCallBack", &GateSlectView::GuiderCallBack},
                         {"MakeWar", &GateSlectView::MakeWar},
                         {"OnClickRoleButton", &GateSlectView::OnClickRoleButton},
                         {"OnClickPetItemHead", &GateSlectView::OnClickPetItemHead},
                         {"FristPetBattle", &GateSlectView::FristPetBattle},
                         {"OnClickChapterBox", &GateSlectView::OnClickChapterBox}});
}

// Each time that it shows, it asks how far the player is.
void GateSlectView::InitData() {
  // Comes first because a slide may have been cut short when the screen was covered. The map
  // itself is drawn in GetCareer, once the server has answered.
  Rest();
  SetRoleBtnRedPoint();
  ReqCareer().FindChapterCareer(On(this, &GateSlectView::GetCareer));
}

void GateSlectView::GetCareer(const Rec<PlayerCareer>& career, const List<GateTry>& tries) {
  UserInstance::SetPlayerCareer(career);
  if (const Rec<DailyInfo> daily = UserInstance::DailyInfo()) daily->careerTry = tries;
  // Needs the new career, which it compares with the progress before the battle, and must precede
  // InitGateData, because it may change the season and chapter drawn there.
  ReturnBackFromBattle();
  InitGateData();
  if (battleGateId) UpdateGateDetailInfo();
}

// A measure of progress to compare before and after a battle, on two scales. In normal mode it is
// the id of the last gate won. In elite mode it is the index of the first open gate without stars:
// with the first three won it is 3. When none is found it is the last index, or -1 without gates.
int GateSlectView::MaxGate() const {
  const int reached = UserInstance::PlayerCareer()->maxGateId;
  const List<GateDefine>& gates = GetController()->gateDefineData;
  if (!GetController()->isElite) return reached;
  for (int i = 0; i < static_cast<int>(gates.size()); ++i)
    if (reached >= gates[i]->sectionMaxGateId && !ChapterHelper::FindGateStar(gates[i]->gateId, true)) return i;
  return static_cast<int>(gates.size()) - 1;
}

// After a battle the next gate's chapter shows: the one behind a chapter that was just won, or the one to which the player
// went on from the victory screen.
void GateSlectView::ReturnBackFromBattle() {
  GateSlectController& opened = *GetController();
  if (!std::exchange(opened.isBack, false)) return;
  isGuider = NewbieGuideView::Shows();
  // addGateId says how many gates the player went on from the victory screen: gate 8 with 1 gives
  // 9. It is reset as it is read, so it cannot count for a later battle.
  const int fought = opened.gatteId, last = fought + std::exchange(*BattleStart::addGateId, 0);
  const Rec<GateDefine> first = ChapterHelper::GetSingleGateDefine(fought),
                        gate = ChapterHelper::GetSingleGateDefine(last);
  if (!first || !gate) return;
  // No progress, so the map stays with the gate fought last.
  if (opened.maxGateId == MaxGate()) return Show(*gate);
  // There was progress, but the chapter still has ordinary gates to win.
  if (UserInstance::PlayerCareer()->maxGateId < gate->sectionMaxGateId) return Show(*gate);
  // The chapter is won: after gate 10 with sectionMaxGateId 10 and maxGateId now 10, gate 11
  // brings up the next chapter. Without a next gate, or without stars for the last one, the
  // controller's chapter stays.
  const Rec<GateDefine> next = ChapterHelper::GetSingleGateDefine(last + 1);
  if (next && ChapterHelper::FindGateStar(last, opened.isElite) > 0) Show(*next);
}
void GateSlectView::Show(const GateDefine& gate) {
  GetController()->curSeason = gate.chapterId, GetController()->ChapterId = gate.sectionId;
}

// --- The chapter

void GateSlectView::InitGateData() {
  GateSlectController& opened = *GetController();
  opened.gateDefineData = ChapterHelper::GetSingleSectionDefine(opened.curSeason, opened.ChapterId);
  gateBtn.clear();
  // AddGate adds to the stars gate by gate, so a rebuild has to start from zero.
  hasGetStarts = firstGateLv = 0;
  // The old buttons must go before new ones are cloned onto the same picture, or the map would
  // show both.
  GameTool::DeleteGridChild(&bgTransList[bgIndex]->Object());
  for (const Rec<GateDefine>& gate : opened.gateDefineData) AddGate(gate);

  // The place in the chapter, counted from 0: gate 23 gives 32 % 10 = 2, and gate 30 gives 9.
  const size_t place = static_cast<size_t>((opened.gatteId + kGatesOfChapter - 1) % kGatesOfChapter);
  // The flag is cleared before the place is tested, so a later rebuild does not open the panel
  // again.
  if (std::exchange(opened.isGoto, false) && place < gateBtn.size()) {
    // A slot may hold a wild pet, which has no ChaterOrGateItem; then the server is asked about
    // the pet, as after a tap on it.
    if (const auto gate = gateBtn[place]->Get<ChaterOrGateItem>()) gate->OnClickGateItem();
    else OnClickPetItem(GetPetPlaceInfoByGateId(opened.gatteId));
  }
  const bool closed = UserInstance::UserData()->level < firstGateLv;
  objClosedChapter->SetActive(closed);
  label_openLv->SetText(fmt::format("{}级开启", firstGateLv));
  // Both calls follow the loop because they use what AddGate gathered: the stars for the chests
  // and the level for the introduction.
  UpdateCurChapterData();
  IntroduceCurChapter();
}

void GateSlectView::AddGate(const Rec<GateDefine>& gate) {
  GateSlectController& opened = *GetController();
  firstGateLv = gate->level;
  hasGetStarts += ChapterHelper::FindGateStar(gate->gateId, opened.isElite);
  // With maxGateId 10, drawing gate 11 as the first of its chapter makes it the chosen gate. Elite
  // mode leaves the choice alone.
  if (!opened.isElite && gate->gateId == UserInstance::PlayerCareer()->maxGateId + 1 && gate->innerId == 1)
    opened.gatteId = gate->gateId;  // the next chapter's first gate
  // A pet has already taken the gate's slot in gateBtn, so no second button may follow.
  if (AddPet(*gate)) return;
  const Ref<SceneObject> button = (gate->doorType ? item_boss : item_normal)->Clone(&bgTransList[bgIndex]->Object());
  button->SetLocalPosition({gate->posX - 480, 270 - gate->posY, 0});
  button->SetLocalScale(glm::vec3(0.5f));
  button->SetActive(true);
  button->Get<ChaterOrGateItem>()->Init(*this, *gate, opened.isElite);
  gateBtn.push_back(button);
}

void GateSlectView::UpdateCurChapterData() {
  const GateSlectController& opened = *GetController();
  if (opened.gateDefineData.empty()) return;
  FindCurrentBoxStatus();
  label_GetTitle->SetText(opened.gateDefineData[0]->sectionName);
  label_chapter->SetText(fmt::format("第{}章  ", kNumerals[(opened.ChapterId - 1) % std::size(kNumerals)]));
  obj_leftArrow->SetActive(opened.ChapterId != 1);
  obj_rightArrow->SetActive(opened.ChapterId != static_cast<int>(opened.gateDefineData.size()));
  SetButtonSelectState();
  // During a slide the picture is already being loaded by Slide, and a second request would be for
  // nothing.
  if (!isMove) StartRoutine(LoadChapterBg(bgTransList[bgIndex]));
}

// The pictures stay loaded as long as the device has room for them.
Routine GateSlectView::LoadChapterBg(Ref<UITexture> panel) {
  const GateSlectController& opened = *GetController();
  // The oldest pictures are released first, until the number kept is within the limit of the
  // device. This happens before the new one is loaded, so the list can exceed the limit by one.
  while (static_cast<int>(ramList.size()) > RemoteAddressableManager::Current().CACHE_LEVEL_3) {
    ramList.front()->ReleaseNotRemove();
    ramList.erase(ramList.begin());
  }
  // Ten pictures to a season, and three seasons have their own: season 2, chapter 3 gives 13, and
  // season 4 takes those of season 1 again.
  const int picture = opened.ChapterId + kPicturesOfSeason * ((opened.curSeason - 1) % kSeasonsWithPictures);
  panel->Object().name = std::to_string(picture);  // a newer request for the same place wins
  // The lambda keeps the name as it was at the request. If the panel was given another picture in
  // the meantime, the names differ and the late one is not shown.
  auto show = [panel, name = panel->Object().name](const Rec<Texture>& arrived) {
    if (panel && panel->Object().name == name) panel->SetMainTexture(arrived);
  };
  auto keep = [this](const Rec<RemoteAddressableManager::RemoteHandle<Texture>>& handle) { ramList.push_back(handle); };
  co_await GameTool::LoadBigBackgroundTextureAsync(fmt::format("Gate/{}", picture), On(this, show), On(this, keep));
}

// --- Modes

bool GateSlectView::EliteIsOpen() const {
  const List<GateDefine>& gates = GetController()->gateDefineData;
  // Elite mode needs the chapter's last ordinary gate won. The answer is about the chapter in
  // gateDefineData, so that list must be up to date.
  return !gates.empty() && UserInstance::PlayerCareer()->maxGateId >= gates[0]->sectionMaxGateId;
}
void GateSlectView::SetButtonSelectState() {
  const bool elite = GetController()->isElite;
  chosenMode->SetLocalPosition((elite ? button_elite : button_normal)->Object().LocalPosition());
  button_normal->SetStyle(elite ? "tab_right" : "small");
  button_elite->SetStyle(elite ? "small" : "tab_right");
  button_elite->Caption()->SetAlpha(EliteIsOpen() ? 1 : 0.5f);
}
void GateSlectView::OnClickEliteButton() {
  // The test is skipped when elite mode is on already; SetMode then finds nothing to change.
  if (!GetController()->isElite && !EliteIsOpen()) return Toast("普通关卡未通关！");
  SetMode(true);
}
void GateSlectView::OnClickNoraml() { SetMode(false); }
void GateSlectView::SetMode(bool elite) {
  // isMove is tested first, so a tap during a slide does not change the mode. The exchange returns
  // the old mode, and an equal one ends the method without a rebuild.
  if (isMove || std::exchange(GetController()->isElite, elite) == elite) return;
  OnClickCloseGateDetailButton();
  InitGateData();
}

// --- Neighbours

void GateSlectView::OnClickLeftArrow() { Turn(-1); }
void GateSlectView::OnClickRightArrow() { Turn(1); }
void GateSlectView::Turn(int chapters) {
  if (isMove) return;
  // Set before the routine starts and cleared by Rest, so a second tap cannot start another slide
  // over this one.
  isMove = true;
  OnClickCloseGateDetailButton();
  // The chapter changes at once, because LoadChapterBg picks the picture by it. The left arrow is
  // hidden in chapter 1, which keeps the number from falling to 0.
  GetController()->ChapterId += chapters;
  StartRoutine(Slide(chapters));
}

// The next map comes in as this one leaves, over all that can be seen.
Routine GateSlectView::Slide(int chapters) {
  constexpr float kLoads = 0.2f, kSlides = 1;
  const Ref<UITexture> leaving = bgTransList[bgIndex], coming = bgTransList[1 - bgIndex];
  // The sign gives the direction: with a width of 1000, Turn(1) places the new map at 1000 and
  // sends the old one to -1000, and Turn(-1) does the reverse. The wider of screen and picture
  // counts, so that no edge shows.
  const float width = std::max(UIRoot::Canvas().x, leaving->Width()) * static_cast<float>(chapters);
  coming->Object().SetLocalPosition({width, 0, 0});
  coming->Object().SetActive(true);
  StartRoutine(LoadChapterBg(coming));
  // Gives the picture a short start before it moves into sight.
  co_await Seconds(kLoads);
  // Switched before InitGateData, so that the new buttons go onto the incoming map while the old
  // map keeps its own until Rest removes them.
  bgIndex = 1 - bgIndex;
  Tween::MoveLocal(&leaving->Object(), {-width, 0, 0}, kSlides);
  Tween::MoveLocal(&coming->Object(), {0, 0, 0}, kSlides);
  GateSlectController& opened = *GetController();
  // Loaded ahead of InitGateData because EliteIsOpen judges by this list; with the old one it
  // would answer for the chapter that leaves. If elite is closed in the new chapter, the map falls
  // back to normal mode.
  opened.gateDefineData = ChapterHelper::GetSingleSectionDefine(opened.curSeason, opened.ChapterId);
  if (!EliteIsOpen()) opened.isElite = false;
  InitGateData();
  co_await Seconds(kSlides);
  Rest();
}
// One map lies here, the other one waits unseen: also when the screen was covered while they slid.
void GateSlectView::Rest() {
  isMove = false;
  // Running tweens must end before the positions are set, or they would go on moving the maps.
  for (const auto& picture : bgTransList) Tween::KillOf(&picture->Object());
  bgTransList[bgIndex]->Object().SetLocalPosition({0, 0, 0});
  bgTransList[1 - bgIndex]->Object().SetActive(false);
  GameTool::DeleteGridChild(&bgTransList[1 - bgIndex]->Object());
}

// --- A new chapter introduces itself, once on each device

void GateSlectView::IntroduceCurChapter() {
  const GateSlectController& opened = *GetController();
  if (opened.isElite) return;
  const int reached = UserInstance::PlayerCareer()->maxGateId, next = reached + 1;
  // Before the first win there is no chapter to introduce, but a guide waiting at step 3, 4 is
  // moved on.
  if (!reached) {
    if (NewbieGuideView::Shows() && UserInstance::Guider().IsStep(3, 4)) NewbieGuideView::ExecuteNext();
    return;
  }
  // Goes on just after a chapter's last gate, and if the map shows the chapter that follows: with
  // maxGateId 20, the chapter of gate 21. The player's level must suffice as well.
  if (reached % kGatesOfChapter || UserInstance::UserData()->level < firstGateLv ||
      ChapterHelper::IsFightCurGate(next) || opened.curSeason != ChapterHelper::SeasonOf(next) ||
      opened.ChapterId != ChapterHelper::ChapterOf(next))
    return;
  // Numbers chapters across seasons, so the same chapter of two seasons gets different keys:
  // season 2, chapter 3 gives 13.
  const int chapter = opened.ChapterId + kGatesOfChapter * (opened.curSeason - 1);
  const std::string key = fmt::format("ChapterShow-{}-{}", UserInstance::UserData()->playerId, chapter);
  // InitGateData comes here with each rebuild, so this key is what keeps the introduction from
  // repeating.
  if (Preferences::Has(key)) return;
  GlobalManager::instance->ChapterController->Show(opened.curSeason, opened.ChapterId, {});
  Preferences::SetInt(key, 1);
}

// --- Ways away

void GateSlectView::ClickBack() {
  // Plain back is taken if the opener asked for it or a chapter list is on the stack; otherwise
  // the way leads home.
  if (GetController()->canTurnBack || ChapterSelectController::Live()) BaseView::ClickBack();
  else ClickHome();
}

void GateSlectView::OnClickSeaon() {
  if (const Rec<ChapterSelectController> list = ChapterSelectController::Live()) {
    // Handed over before the switch, so the list is built for this season. Its lastChapter is left
    // alone, and the list can scroll to the chapter entered from it.
    list->curSeaonID = GetController()->curSeason;
    UIManager::ToMoudle<ChapterSelectController>();
    return;
  }
  auto list = New<ChapterSelectController>();
  list->curSeaonID = GetController()->curSeason;
  UIManager::ToNextMudelRemoveBefore(list);
}
void GateSlectView::OnClickRoleButton() { GotoHelper(this).OnClickRole(); }
void GateSlectView::OnClickPrifightButton() {
  Open<PreFightController>([](auto& team) { team.isDefalutBack = false; });
}
void GateSlectView::SetRoleBtnRedPoint() {
  // The roles' points are worked out again first, since the test below reads the stored list. One
  // role with a point is enough to mark the button.
  UserInstance::ReloadRedPoint(false);
  const auto grows = [](const Rec<RoleRedPoint>& role) { return role->isShowPoint(); };
  DisplayHelper::ShowRedPoint(button_role, std::ranges::any_of(UserInstance::instance->RoleRedPoint, grows));
}
