/*
 * Keeps the events lying in a house and its coin tree in step with the server. Ask requests both;
 * the two answers can come in either order, and each updates only what has changed. Cleaning and
 * watering share isCleaning: while it is set, new taps are ignored and refreshed lists and trees
 * are dropped, so nothing is replaced under a running action. Each path that sets it must
 * therefore clear it again, on refusal too. Between answers, Update ripens the tree by the
 * server's clock.
 */
#include "features/house/SweepManager.h"

#include <fmt/format.h>

#include <set>

#include "assets/TemplateLoaders.h"
#include "engine/Clock.h"
#include "engine/draw3d/Collider.h"
#include "engine/Layers.h"
#include "engine/PerRun.h"
#include "features/collection/GetSingleRoleConroller.h"
#include "features/house/CoinTreeController.h"
#include "features/house/MainDollHouseView.h"
#include "features/house/MangeDollHouse.h"
#include "requests/ReqDollHouseEvent.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/Awards.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/Open.h"
#include "ui/Replies.h"

namespace {
COMPONENT(SweepGameObject);
COMPONENT(SweepManager);

// Besides being the server's types, they choose the template in CreateSweepDetails.
enum EventType { Dirt = 1, Broken };
constexpr const char *path_otherModel = "Doll/OtherModel/", *path_fxs = "Doll/Fxs/";

// By address: where the tree stands, and how far in front the mailbox.
constexpr glm::vec3 treePosList[] = {{-9, 0, 7.3f}, {-14, 0, 12}, {-14, 0, 12}};
// 0 leaves the mailbox at the depth it has in the scene.
constexpr float kMailboxZ[] = {0, 11.85f, 12.33f};
// By the tree's look: how large it is, and how high above it the drop hangs.
constexpr float treeScaleList[] = {2.854007f, 2.319136f, 2.115982f, 2.04815f, 1.799853f};
constexpr float waterPosList[] = {2.5f, 3, 3, 4, 4.09f};
template <size_t N>
float ByLook(const float (&list)[N], int modelId) {
  // Looks count from 1, and those outside the table take its nearest end: with five entries, look
  // 1 reads index 0 and look 7 reads index 4.
  return list[static_cast<size_t>(std::clamp(modelId, 1, static_cast<int>(N)) - 1)];
}

// Needs the main screen to exist. Code that runs from a late answer has to check Instance() first.
MainDollHouseView& Home() { return *MainDollHouseView::Instance(); }

// Whether friends still call for help: the hub shows it, and takes only new calls from the server by itself.
void TakeCalls(const Rec<DollHouseRedPointInfo>& dots) {
  if (dots) UserInstance::instance->RedPoint.hasSOSFriend = dots->friend_;
}
// Asks for the player's own house, even while he is in another one, and uses only the red points
// of the answer. It is bound to the login, so leaving the house does not matter.
void LookForCalls() {
  auto take = [](const List<DollHouseEventInfo>&, const Rec<DollHouseInviteInfo>&,
                 const Rec<DollHouseRedPointInfo>& dots) { TakeCalls(dots); };
  ReqDollHouseEvent().GetEvent(On(UserInstance::Login(), take), UserInstance::UserData()->playerId);
}

bool AtHome() { return Home().GetController()->isMyself; }
}  // namespace

// --- One thing that has happened

void SweepGameObject::Show(const Rec<DollHouseEventInfo>& what) {
  // From here on Events counts this object as a real one; the templates have no event.
  event = what;
  Object().name = std::to_string(what->eventId);
  MangeDollHouse::LoadDollHouseTexture2D(MangeDollHouse::path + std::to_string(what->iconid),
                                         On(this, [this](const Rec<Texture>& picture) {
                                           auto bubble = New<Material>();  // not that of its template
                                           bubble->texture = picture;
                                           // Without a picture the template's material stays.
                                           if (picture) mr->SetMaterial(bubble);
                                         }));
  Object().SetActive(true);
}

// Delayed calls: they come although the player furnishes the house meanwhile, and this is hidden.
void SweepGameObject::ClickCleanLj() {
  // The effect ends after 2.5 seconds and the object goes at 2.9. The picture fades at 1.2 per
  // second, so from full opacity it is gone after about 0.83 seconds, well before that.
  constexpr float destroyDelay = 2.5f, kLast = 0.4f;
  isChangeAlpha = true;
  paopaoObj->SetActive(true);
  Invoke(&SweepGameObject::IsDone, destroyDelay);
  Invoke(&SweepGameObject::DelayedDestroy, destroyDelay + kLast);
}
void SweepGameObject::IsDone() { paopaoObj->SetActive(false), mess->SetActive(false); }
void SweepGameObject::DelayedDestroy() {
  // This ends the cleaning and lets new lists in again. Until then CreatLJList is held off and
  // cannot destroy this object before its award has been shown.
  if (const Ref<SweepManager> manager = SweepManager::Ins()) manager->CleanAward();
  Object().Destroy();
}

void SweepGameObject::Update() {
  constexpr float kFades = 1.2f;  // per second
  if (isChangeAlpha) mr->tint.a = std::max(0.f, mr->tint.a - kFades * Clock::Delta());
}

// --- All of them

Ref<SweepManager>& SweepManager::Live() {
  static PerRun<Ref<SweepManager>> live;
  return *live;
}
Ref<SweepManager> SweepManager::Ins() { return Live(); }

// Once it is known which house stands here.
void SweepManager::PlaceAround() {
  // Addresses 1 to 3 become indexes 0 to 2; anything outside takes the nearest of them.
  const auto address = static_cast<size_t>(std::clamp(MangeDollHouse::AddressId(), 1, 3) - 1);
  Tree->SetLocalPosition(treePosList[address]);
  if (const float z = kMailboxZ[address]; z != 0)
    email->SetLocalPosition({email->LocalPosition().x, email->LocalPosition().y, z});
}

// What was changed while it was hidden shows now.
void SweepManager::OnEnable() {
  // Before the first answer there is no tree to show.
  if (dhTreeInfo) UpdateTreeState();
}

// The first time the player waits for it; later on it comes beside whatever he does.
void SweepManager::Ask() {
  if (!MainDollHouseView::Instance()) return;
  const int64_t owner = Home().GetController()->playerId;
  const Rec<RemoteContext> quietly = EmptyContext::GetDefault();
  // dTimes comes with the first list of events, so its absence marks the first request.
  ReqDollHouseEvent calls = dTimes ? ReqDollHouseEvent(quietly) : ReqDollHouseEvent();
  calls.GetEvent(On(this, &SweepManager::CreatLJList), owner);
  calls.GetTree(On(this, &SweepManager::RequestTreeCallBack), owner);
}

// Hidden ones are included, because they still hold their places. Without them CreatLJList would
// create the same event twice.
std::vector<Ref<SweepGameObject>> SweepManager::Events() const {
  auto all = Object().GetAllInChildren<SweepGameObject>(Hidden::Include);
  std::erase_if(all, [](auto& event) { return !event->event; });  // what they are copied from
  return all;
}

// What others have dealt with is gone, and what is new finds a free place.
void SweepManager::CreatLJList(const List<DollHouseEventInfo>& list, const Rec<DollHouseInviteInfo>& times,
                               const Rec<DollHouseRedPointInfo>& dots) {
  // While something is being cleaned, the list could remove the very object whose effect is
  // running.
  if (!MainDollHouseView::Instance() || Home().isGuider || isCleaning) return;
  // Compared before drp is replaced below. It is false as long as either side is missing.
  const bool sameWater = drp && dots && drp->watering == dots->watering;
  dTimes = times, drp = dots;
  if (AtHome()) TakeCalls(dots);
  // The five places. An event that stays takes its own out of the set, one that is gone leaves it
  // there: if places 0 and 1 were used and the first event has vanished, a new one gets place 0.
  std::set<int> free{0, 1, 2, 3, 4};
  std::set<int64_t> shown;
  for (auto& event : Events()) {
    const int64_t id = event->event->eventId;
    if (list.Find([id](auto& now) { return now->eventId == id; })) shown.insert(id), free.erase(event->place);
    else event->Object().Destroy();
  }
  // With all five places taken, further events stay out until a later answer finds one free.
  for (auto& event : list)
    if (!shown.contains(event->eventId) && !free.empty()) CreateSweepDetails(event, free.extract(free.begin()).value());
  ShowHelps();
  email->SetActive(AtHome());
  Home().SetAllRedPointState();
  // The tree may have come first, when drp could not yet tell about the drop. If it has not come,
  // its own answer will do this.
  if (dhTreeInfo && !sameWater) UpdateTreeState();  // now it is known whether it may be watered
}

void SweepManager::CreateSweepDetails(const Rec<DollHouseEventInfo>& dei, int ljIndex) {
  // Broken things have the second template, all else the first.
  const Ref<SweepGameObject> kind = effectList[dei->eventType == Broken ? 1 : 0];
  const Ref<SceneObject> object = kind->Object().Clone(&Object(), false);
  if (const Ref<MangerPos> places = MangerPos::Ins()) object->SetPosition(places->GetLjTransform(ljIndex)->Position());
  // Remembered so that the next list knows which place is taken.
  object->Get<SweepGameObject>()->place = ljIndex;
  object->Get<SweepGameObject>()->Show(dei);
}

void SweepManager::ShowHelps() {
  if (dTimes && MainDollHouseView::Instance())
    Home().label_helpCnt->SetText(fmt::format("{}/{}", dTimes->nowCount, dTimes->maxCount));
}

// At home dirt is cleaned at once, but a repair needs a friend and leads to an invitation. In
// another house both are done directly, as long as help is left for today.
void SweepManager::OnClickCleanLJ(SweepGameObject& tapped) {
  if (isCleaning) return;
  const int type = tapped.event->eventType;
  if (type != Dirt && type != Broken) return;
  if (AtHome()) {
    if (type == Dirt) return RequestCleanData(tapped);
    // Keeps the id and not the object, which may be gone when the dialog is answered.
    auto invite = [id = tapped.event->eventId] {
      if (MainDollHouseView::Instance()) Home().InitInviateFriendInfo(id);
    };
    return Dialog().Show("提示", "维修需要邀请朋友帮助,和朋友一起获得高额奖励友情勋章X10", "邀请", "取消", invite, {});
  }
  // A count of 1 still allows the last help. Before the first list there is no count, and the
  // server decides.
  if (dTimes && dTimes->nowCount < 1) return Toast("今日帮助次数已用完...");
  RequestCleanData(tapped);
}

// The flag is set before the request goes out, so a second tap cannot send another one.
void SweepManager::RequestCleanData(SweepGameObject& tapped) {
  isCleaning = true;
  // The flag has to be down for the new list, which CreatLJList would drop otherwise.
  auto refused = [this] { isCleaning = false, Ask(); };  // somebody else was quicker
  auto cleaned = [this, object = Ref(&tapped)](const List<Award>& award) {
    // Kept until the effect is over, when CleanAward shows it.
    award_ = award;
    if (!AtHome()) LookForCalls();
    // The object may have gone while the server answered. Then no effect follows that would end in
    // CleanAward, so the flag is cleared right here.
    if (object) object->ClickCleanLj();
    else isCleaning = false;
  };
  ReqDollHouseEvent(WhenRefused(On(this, refused))).HandleEvent(On(this, cleaned), tapped.event->eventId);
}

void SweepManager::CleanAward() {
  isCleaning = false;
  if (!award_.empty()) ShowAwards(List<Award>{award_[0]});
  if (dTimes) --dTimes->nowCount;
  ShowHelps();
}

// --- The coin tree

void SweepManager::SetTree(const Rec<DollHouseTreeInfo>& dht) {
  dhTreeInfo = dht;
  // Turns the seconds left into a moment on the server's clock in milliseconds: 90 seconds become
  // now + 90000. The 64-bit factor keeps a long time from overflowing. 0 means that there is
  // nothing to wait for.
  ripeAt = dht->state == Farming ? UserInstance::GetServerTime() + dht->farmLastTime * int64_t{1000} : 0;
}
void SweepManager::Update() {
  if (!ripeAt || UserInstance::GetServerTime() < ripeAt) return;
  // Cleared first, so the tree ripens once and not in each frame.
  ripeAt = 0;
  dhTreeInfo->state = Ripe, dhTreeInfo->farmLastTime = 0;
  UpdateTreeState();
  GlobalManager::instance->CoinTreeController->Refresh();
}

void SweepManager::RequestTreeCallBack(const Rec<DollHouseTreeInfo>& dht, const List<TinyDollHouseTreeInfo>& tdht) {
  // An answer sent before a watering could otherwise overwrite its result.
  if (!dht || isCleaning) return;
  previeList = tdht;
  // Compared before SetTree replaces the old record. The time left is taken over in any case, but
  // the models are loaded again only for another look or state.
  const bool looksSame = dhTreeInfo && dhTreeInfo->modelId == dht->modelId && dhTreeInfo->state == dht->state;
  SetTree(dht);
  if (!looksSame) UpdateTreeState();
  GlobalManager::instance->CoinTreeController->Refresh();
}

Routine SweepManager::AddTreeByLv() {
  // Each run takes a number, and only the newest may place its tree. If a second run starts while
  // the first still loads, the first finds 2 instead of its 1 and stops.
  const int placing = ++placing_;
  // Read once, so that the model and its scale belong together even if the record changes during
  // loading.
  const int model = dhTreeInfo->modelId;
  Rec<SceneObject> tree, fruit;
  co_await GameTool::LoadAddressableCachingAsync(
      fmt::format("{}Tree_{}.prefab", path_otherModel, model),
      GameTool::TemplateAction([&](const Rec<SceneObject>& o) { tree = o; }));
  co_await GameTool::LoadAddressableCachingAsync(
      fmt::format("{}LV{}_{}.prefab", path_fxs, model, dhTreeInfo->state),
      GameTool::TemplateAction([&](const Rec<SceneObject>& o) { fruit = o; }));
  if (placing != placing_) co_return;  // it has changed meanwhile
  // Only after both loads, so the old tree stays visible until then. The water effect is a child
  // as well and goes with it, which is why it is added again at the end.
  Tree->DestroyChildren();
  for (const Rec<SceneObject>& part : {tree, fruit}) {
    // A part that could not be loaded is left out, and the other one still stands.
    if (!part) continue;
    const Ref<SceneObject> object = part->Clone(Tree.get());
    object->name = part == tree ? "Tree_Tree" : "TreeEffect";
    // Scale, tag and collider are for the tree alone; the effect keeps what its prefab has.
    if (part != tree) continue;
    object->SetLocalScale(ByLook(treeScaleList, model));
    object->tag = "Tree";
    object->GetOrAdd<BoxCollider>()->Fit();
  }
  if (drp && drp->watering) co_await AddWaterEffect("Water_Quad");
}

Routine SweepManager::AddWaterEffect(std::string name) {
  // All water effects share one name, so the drop makes way for the pouring and the two never hang
  // there together.
  if (const Ref<SceneObject> before = Tree->Child("Water")) before->Destroy();
  Rec<SceneObject> effect;
  co_await GameTool::LoadAddressableCachingAsync(
      path_fxs + name + ".prefab", GameTool::TemplateAction([&](const Rec<SceneObject>& o) { effect = o; }));
  if (!effect) co_return;
  const Ref<SceneObject> object = effect->Clone(Tree.get());
  object->name = "Water";
  // Only the waiting drop is raised and scaled, to 2.5 above the smallest look for example. The
  // pouring effect stays as its prefab has it.
  if (name != "Water_Quad") co_return;
  object->SetLocalPosition({0, ByLook(waterPosList, dhTreeInfo->modelId), 0});
  object->SetLocalScale(0.58f);
}

void SweepManager::RequestWatering() {
  if (isCleaning) return;
  isCleaning = true;
  auto refused = [this] { isCleaning = false; };
  ReqDollHouseEvent(WhenRefused(On(this, refused)))
      .Wartering(On(this, &SweepManager::RequestWateringCallBack), Home().GetController()->playerId);
}
void SweepManager::RequestWateringCallBack(const Rec<DollHouseTreeInfo>& dht, const Rec<Award>& award) {
  // Before the check for null, so that an empty answer releases the taps too.
  isCleaning = false;
  if (!dht) return;
  // Must come before SetTree: Watered compares both records to see whether the tree has grown.
  old_dhTreeInfo = dhTreeInfo;
  SetTree(dht);
  // Cleared here without waiting for the next list, or AddTreeByLv would hang the drop up again.
  if (drp) drp->watering = false;
  StartRoutine(Watered(award));
}

Routine SweepManager::Watered(Rec<Award> award) {
  constexpr float kPours = 2;
  co_await AddWaterEffect("Water");
  co_await Seconds(kPours);
  // The player may have left during the pouring, and AtHome needs the main screen.
  if (!MainDollHouseView::Instance()) co_return;
  if (!AtHome()) {
    if (award) ShowAwards(List<Award>{award});
  } else if (old_dhTreeInfo && old_dhTreeInfo->modelId < dhTreeInfo->modelId) {
    ShowGrown();
  } else {
    Toast("浇水成功.....");
  }
  // Comes last, so the tree takes its new look after the water has been poured.
  UpdateTreeState();
}

void SweepManager::ShowGrown() {
  OpenWindow<GetSingleRoleConroller>([this](auto& show) {
    show.type = GetSingleType::Tree;
    show.old_dhTreeInfo = old_dhTreeInfo, show.dhTreeInfo = dhTreeInfo;
  });
}

void SweepManager::GoToTreeView() {
  if (dhTreeInfo) GlobalManager::instance->CoinTreeController->Show();
}
