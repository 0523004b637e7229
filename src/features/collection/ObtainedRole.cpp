/*
 * Presents a character the player has just received and, if she is new, offers her a place in the
 * line-up. InitRole fills in the names and icons, then starts DelayExecute, which picks the title
 * and passes on to ShowRoleModel for the model, the voice and the end of the show. SetName has to
 * run first, because it sets rc, which the later steps read. The transformation is a separate
 * routine that swaps roleModel and roleModel2. A change of the line-up goes to the server as a
 * copy and reaches the player's data only through Saved.
 */
#include "assets/AnimatorLoaders.h"
#include "assets/CharacterLoaders.h"
#include "assets/ContentStore.h"
#include "assets/FashionModels.h"
#include "assets/SoundLoaders.h"
#include "battle/CharactorEventListener.h"
#include "config/XmlSysConfig.h"
#include "entities/ItemBase.h"
#include "entities/PlayerDefaultRole.h"
#include "entities/PlayerExtra.h"
#include "entities/RoleConfig.h"
#include "features/characters/RoleNameRebirthColor.h"
#include "features/collection/GetSingleRoleView.h"
#include "hub/UIMainGameTeam.h"
#include "net/Log.h"
#include "requests/ReqBattle.h"
#include "state/EventController.h"
#include "state/GameTool.h"
#include "state/Global.h"
#include "state/GlobalManager.h"
#include "state/UserInstance.h"
#include "ui/MessageController.h"
#include "ui/MsgToastController.h"
#include "ui/UILoading.h"

// A new character, one who was there already, or one in a new garment.

namespace {
constexpr int kFirstCard = 3000, kOfferLevel = 4;
constexpr const char* kTransformed = "GetSingleRoleView";  // who keeps the transformed models

// Role 12 gives "M12"; the transformed model has the same name with an "R" behind it, so "M12R".
std::string ModelName(const RoleConfig& role) { return "M" + std::to_string(role.id); }

// A refusal leaves the player's team as it was. On success the ids are taken over first, because
// the fighting text and the team on the main stage are refreshed after them.
void Saved(const Rec<PlayerDefaultRole>& lineUp, bool isSave) {
  if (!isSave) return Toast("阵容部署保存失败!");
  Toast("阵容部署保存成功!");
  UserInstance::instance->playerExtra->playerDefaultRole->rIds = lineUp->rIds;
  UserInstance::SetFightingText();
  if (auto stage = UIMainGameTeam::Instance()) stage->InitTeamData();
}
}  // namespace

void GetSingleRoleView::InitRole() {
  HideUntilPlayed(*roleContainer);
  roleGo->SetActive(true);
  // Sets rc, so it must come before the routine that loads the model by it.
  SetName();
  StartRoutine(DelayExecute());
}

void GetSingleRoleView::SetName() {
  const GetSingleRoleConroller& shown = *GetController();
  GameTool::GravityTop(roleContainer->Object().Child("Titel"), 4);
  // The division drops the last digit: 3120 and 3125 both lead to role 12.
  rc = XmlSysConfig::GetRoleConfig((shown.RoleId - kFirstCard) / 10);
  if (!rc) return;
  startIco->SetName("element_" + std::to_string(rc->element));
  classIco->SetName("class_" + std::to_string(rc->roleClass));
  ivraIco->SetName(std::string(rc->isMaster ? "human" : "fairy") +
                   (rc->sex == RoleConfig::SEX_MAN ? "_male" : "_female"));
  roleName->SetText(rc->name);
  // The item is looked up by the card id with its last digit set to 0, so 3125 becomes 3120.
  // Quality counts from 1 and the colours here from 0; quality 0 keeps the label's own colour.
  if (const Rec<ItemBase> card = Global->GetItemBaseById(shown.RoleId / 10 * 10); card && card->quality)
    roleName->SetColour(RoleNameRebirthColor::GetColorByQuality(card->quality - 1));
  if (shown.roleConf) sprite_title->SetName("new fashion");
}

Routine GetSingleRoleView::DelayExecute() {
  // Each type but GOTROLE counts as new. This picks the title and, through isNewRole, decides
  // whether OfferPlace may ask.
  const bool isNew = GetController()->type != GetSingleType::GOTROLE;
  GameTool::PlaySoundEffect("uiCommon/Get");
  roleTitle->SetName(isNew ? "congratulation word" : "huan cheng mingpian");
  GlobalManager::instance->eventController->isNewRole = isNew;
  co_await Appearing(*roleContainer);
  co_await ShowRoleModel();
}

Routine GetSingleRoleView::ShowRoleModel() {
  const Rec<RoleGarmentConf> garment = GetController()->roleConf;
  {
    // The notice lasts for this block only. Finally closes it on leaving, whether or not a model
    // came, and before the panel plays.
    UILoading::Show(UILoading::REQUESTING);
    Finally open([] { UILoading::Close(UILoading::REQUESTING); });
    if (rc) {
      Rec<SceneObject> prototype;
      // The callback writes to a local by reference, which works because the routine waits here
      // until loading is done.
      co_await GameTool::LoadCharaterAsyncByPathNoCache(
          GameTool::ResType::SUIT, rc->id, garment ? FashionModels::GetGarmentModleName(*garment) : ModelName(*rc),
          [&](const Rec<SceneObject>& loaded) { prototype = loaded; });
      if (prototype) {
        roleModel = prototype->Clone(stage->Stage()->Find("rolePos").get());
        roleModel->SetLocalPosition(Global->FarFarAway);  // until she can move
        co_await GameTool::WaitLoadAnimator(roleModel, rc->id, AnimatorType::IDLE);
        StartMove(*roleModel);
      } else {
        Log::b("模型为 null");
      }
    }
  }
  // Played without a model or a config row too, since InitRole has hidden the container until
  // then.
  roleContainer->PlayForward();
  if (!rc) co_return;
  GameTool::PlayVoiceSound(rc->id, 1, 2);
  // She can transform only if her model is there, she is not shown in a garment, and the content
  // has an "R" model for her.
  shiftButton->Object().SetActive(roleModel && !garment &&
                                  ContentStore::Has<SceneObject>(GameTool::GetRoleModelPath(ModelName(*rc) + "R")));
  co_await Seconds(garment ? 2 : 1);
  // A garment only sets the flag: there is nobody new to place in the team.
  if (garment) isShowOver = true;
  else ShowIsOver(), OfferPlace();
}

// --- The transformation

void GetSingleRoleView::PlaySkill() {
  // Hidden for as long as Transform runs, so that it cannot be started a second time meanwhile.
  shiftButton->Object().SetActive(false);
  StartRoutine(Transform());
}

Routine GetSingleRoleView::Transform() {
  const int id = rc->id;
  SceneObject* place = roleModel->Parent();
  // Loaded at the first press and kept in roleModel2; later presses go straight to the effect and
  // the clips. Both models need the battle animators, as each plays one half of the change.
  if (!roleModel2) {
    Rec<SceneObject> prototype, effect;
    co_await GameTool::LoadHenshinCharaterAsyncByPathNoCache(
        id, ModelName(*rc) + "R", [&](const Rec<SceneObject>& loaded) { prototype = loaded; }, kTransformed);
    if (!prototype) co_return;
    roleModel2 = prototype->Clone(place, false);
    co_await GameTool::EasyLoadAnimators({roleModel, roleModel2}, id, AnimatorType::BATTLE,
                                         GameTool::CacheStrategy::NONE);
  }
  co_await GameTool::CheckLoadSkillAndLoad(fmt::format("Effects/role/{}/shift/", id), fmt::format("shift_{}", id),
                                           On(this, [this](const Rec<SceneObject>& effect) {
                                             if (effect) effect->Clone(roleModel->Parent());
                                           }));
  // The normal model plays the first half, the other one takes over for the second and stays for
  // two seconds, then they change back.
  co_await PlayToEnd(roleModel, "f_Shift01");
  roleModel->SetActive(false), roleModel2->SetActive(true);
  co_await PlayToEnd(roleModel2, "f_Shift02");
  co_await Seconds(2);
  roleModel2->SetActive(false), roleModel->SetActive(true);
  shiftButton->Object().SetActive(true);
  ShowIsOver();
}

// Returns when the clip has ended. clipOver_ is one flag for the whole view, so only one clip may
// be waited for at a time. It is reset before playing, or the end of the previous clip would count
// for this one.
Routine GetSingleRoleView::PlayToEnd(Ref<SceneObject> model, std::string clip) {
  clipOver_ = false;
  model->Get<Animator>()->Play(clip, 0);
  model->GetOrAdd<CharactorEventListener>()->onOver.Set(On(this, [this] { clipOver_ = true; }));
  co_await Until([this] { return clipOver_; });
  model->Get<CharactorEventListener>()->onOver.Clear();
}

// The key must be the one Transform loads with, or the models would stay behind.
void GetSingleRoleView::OnDestroy() { RemoteAddressableManager::ClearHenshinObjectByKey(kTransformed); }

// --- The line-up

// Somebody new may go into the first empty place at once.
void GetSingleRoleView::OfferPlace() {
  if (!GetController()->isEnable) return;  // the guide has a lesson for that
  if (UserInstance::UserData()->level < kOfferLevel || !GlobalManager::instance->eventController->isNewRole) return;
  // An id below 1 is an empty place: in {12, 0, 7} the second is free. She is not offered if she
  // already stands in the team.
  const List<int>& team = UserInstance::instance->playerExtra->playerDefaultRole->rIds;
  if (std::ranges::any_of(team, [](int id) { return id < 1; }) && !std::ranges::count(team, rc->id))
    Dialog().Show("", "阵容还有空缺！是否自动要上阵！", On(this, &GetSingleRoleView::SaveBattleTeamArray), {});
}

// The player's team changes when the server has agreed, also if the show is over by then.
void GetSingleRoleView::SaveBattleTeamArray() {
  // Changed on a copy, so that a refused save needs no undoing.
  auto lineUp = New<PlayerDefaultRole>(*UserInstance::instance->playerExtra->playerDefaultRole);
  // Looked for anew, because the team may have changed while the dialog was open.
  auto empty = std::ranges::find_if(lineUp->rIds, [](int id) { return id < 1; });
  if (empty == lineUp->rIds.end()) return;
  *empty = rc->id;
  // Bound to the login and not to this view, and it holds lineUp itself, so the answer needs
  // nothing from the view.
  ReqBattle().SaveBattleArray(On(UserInstance::Login(), [lineUp](bool isSave) { Saved(lineUp, isSave); }), lineUp->rIds,
                              lineUp->gIds);
}
