/*
 * Defines five small screens with their controllers and registers them at the end. Where a screen
 * shows data, its controller carries the list and the view reads it in InitView, so the list must
 * be filled before the view is set up. The others only lead on, lead back or close.
 */
#include "engine/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/TapArea.h"
#include "entities/Award.h"
#include "entities/DailyInfo.h"
#include "entities/GateDefine.h"
#include "entities/GateLoot.h"
#include "entities/GateTry.h"
#include "entities/PlayerCareer.h"
#include "entities/WeightAward.h"
#include "requests/ReqCareer.h"
#include "state/UserInstance.h"
#include "ui/AwardStrip.h"
#include "ui/BaseController.h"
#include "ui/Open.h"

// Screens beside the story's gates that nothing leads to today: they open by their names.

// --- The choice of a way to play; two of them never opened

struct GameModelController : EasyBaseController<class GameModelView> {};
class GameModelView : public EasyBaseView<GameModelController> {
 public:
  FIELD(Button, chaotic);
  FIELD(Button, fairyland);
  HANDLER(OnReturnClick);
  HANDLER(OnEnterTranscriptClick);
  // Both buttons are switched off each time the view is set up, whatever the prefab says.
  void InitView() override { chaotic->SetEnabled(false), fairyland->SetEnabled(false); }
  // Static, and it writes only to UserInstance, so storing the answer needs nothing from this
  // view. Without daily info the career is still set and the tries are dropped.
  static void GetChapterCareer(const Rec<PlayerCareer>& pc1, const List<GateTry>& gateTry) {
    UserInstance::SetPlayerCareer(pc1);
    if (const Rec<DailyInfo> daily = UserInstance::DailyInfo()) daily->careerTry = gateTry;
  }
};
void GameModelView::OnReturnClick() { ClickBack(); }
void GameModelView::OnEnterTranscriptClick() {
  // The answer is bound to the login rather than to this screen.
  ReqCareer().FindChapterCareer(On(UserInstance::Login(), &GetChapterCareer));
}

// --- What the story's panel led back to

struct TranscriptController : EasyBaseController<class TranscriptView> {};
class TranscriptView : public EasyBaseView<TranscriptController> {
 public:
  // Going back opens the choice of play modes instead of doing what the base class does.
  void ClickBack() override { Open<GameModelController>(); }
};

// --- A gate's description and what falls there

struct TranscriptDescriptionController : EasyBaseController<class TranscriptDescription> {
  List<GateDefine> gates;
};
class TranscriptDescription : public EasyBaseView<TranscriptDescriptionController> {
 public:
  FIELD(Label, label_desc);
  FIELD(Label, label_name);
  FIELDS(Label, label_drops);
  void InitView() override { Fun(GetController()->gates); }
  // Each gate writes to the same labels, so a list of several does not build up a longer text. An
  // empty list leaves the labels as they are. Every gate needs its normal entry, which is read
  // without a check.
  void Fun(const List<GateDefine>& rows) {  // the last one remains
    for (const Rec<GateDefine>& gate : rows) {
      label_desc->SetText("副本简介：" + gate->description);
      label_name->SetText("副本名：" + gate->name);
      const List<WeightAward>& drops = gate->normal->itemList;
      // Stops at the shorter of the two: five drops and three labels show the first three amounts.
      // The cast gives std::min two values of one type.
      for (int i = 0; i < std::min(drops.size(), static_cast<int>(label_drops.size())); ++i)
        label_drops[i]->SetText(drops[i]->num);
    }
  }
};

// --- A list of things that may fall

struct WorldDorpPropController : EasyBaseController<class WorldDorpPropView> {
  List<WeightAward> dropList;
};
class WorldDorpPropView : public EasyBaseView<WorldDorpPropController> {
 public:
  FIELD(AwardStrip, grid);
  void InitView() override {
    // The strip is given a list of Award, so the weighted awards are copied over one by one as
    // their base type; the entries themselves are shared.
    List<Award> all;
    for (const Rec<WeightAward>& award : GetController()->dropList) all.push_back(award);
    grid->Show(all);
  }
};

// --- The road of sprites: a picture that a tap closes

struct SpriteRoadController : EasyBaseController<class SpriteRoadView> {};
class SpriteRoadView : public EasyBaseView<SpriteRoadController> {
 public:
  HANDLER(OnClickCloseButton);
  HANDLER(OnClickButtonMiddle);
};
void SpriteRoadView::OnClickCloseButton() { ClickBack(); }
void SpriteRoadView::OnClickButtonMiddle() { ClickBack(); }

namespace {
// Each entry ties a controller to its view; a new screen here needs one as well, or opening its
// controller has no view to show.
SCREEN(GameModelController, GameModelView, PrefabAttr("GameModel/Prefab_GameModelSelect", REMOTE));
SCREEN(TranscriptController, TranscriptView, PrefabAttr("Transcript/Prefab_Transcript"));
SCREEN(TranscriptDescriptionController, TranscriptDescription, Window);
SCREEN(WorldDorpPropController, WorldDorpPropView, Window);
SCREEN(SpriteRoadController, SpriteRoadView, Window, PrefabAttr("SpriteRoad/Prefab_SpriteRoad", REMOTE));
}  // namespace
