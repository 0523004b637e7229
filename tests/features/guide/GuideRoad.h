/*
 * Plays the guide by itself: a loop looks where the guide points, taps or drags there, and notes
 * each row it meets until a given condition holds. GuideRoad prepares an account on the server,
 * logs in and runs that loop through Follow; Album sets the pace of its frames and can save
 * pictures on the way. The account must be prepared before the login, because the client works
 * with what the login brings. `trail` gathers the rows and serves as the message when something
 * fails.
 */
#pragma once
#include <filesystem>

#include "battle/ScenceInit.h"
#include "battle_screens/BattleStart.h"
#include "boot/Person.h"
#include "config/Newcomer.h"
#include "config/XmlSysConfig.h"
#include "engine/draw/Device.h"
#include "engine/draw/Screen.h"
#include "entities/AllRecords.h"
#include "features/challenges/GoldBattleController.h"
#include "features/formation/PetHeadIDrag.h"
#include "features/formation/PreFightItem.h"
#include "features/formation/PreFightView.h"
#include "features/guide/GuideOverlay.h"
#include "hub/GuiderAsideController.h"
#include "hub/MainGameController.h"
#include "server/features/guide/Guide.h"
#include "server/features/house/Rooms.h"
#include "server/game/Growth.h"
#include "session/Session.h"
#include "SetTables.h"
#include "state/Global.h"
#include "ui/Open.h"
#include "ui/ScreenNamed.h"
#include "ui/StaticModelController.h"

// The newbie guide, played by tapping where its finger points, against the local server.
// GUIDE_PICTURES=FOLDER writes a picture of each row that shows, on a screen of GUIDE_SIZE (960x540).
struct Album {
  // Both are null when the variable isn't set, and without a folder nothing is drawn or saved.
  const char *folder = getenv("GUIDE_PICTURES"), *size = getenv("GUIDE_SIZE");
  int width = 960, height = 540;
  std::string last;  // row
  bool hurries = false;

  void Open() {
    // What sscanf can't read keeps its default, so a malformed size still leaves 960 and 540 to
    // fall back on.
    if (size) std::sscanf(size, "%dx%d", &width, &height);
    if (folder && !Device::Ready()) ASSERT_TRUE(Device::Open(width, height));
    if (folder) std::filesystem::create_directories(folder);
    Screen::SetSize(width, height);
  }
  // True when the row differs from the last one asked about; a row that returns after another is
  // wanted again. Without a folder `last` stays untouched.
  bool Wants(const std::string& row) { return folder && std::exchange(last, row) != row; }
  // Battles take long to draw: while nobody looks at them, they are small and seldom drawn.
  void Hurry(bool on) {
    // Resizes the device only when the state changes: 960x540 becomes 240x135 and back.
    if (!folder || hurries == on) return;
    hurries = on;
    Device::SetSize(on ? width / 4 : width, on ? height / 4 : height);
  }
  // Seconds that one step of the loop covers. At a tenth instead of a thirtieth, a battle needs a
  // third of the frames.
  double Frame() const { return hurries ? 1 / 10. : 1 / 30.; }
  void Take(const std::string& row) const { Device::Capture().SavePng(fmt::format("{}/{}.png", folder, row)); }
};

struct GuideRoad : Session {
  Album album;
  std::string trail;  // the rows that showed

  void SetUp() override {
    Session::SetUp();
    UseShippedTables();
    album.Open();
    // Whenever the person waits, the loop advances by the album's current frame, so hurrying takes
    // effect at once.
    person.frame = [this] { Loop::Step(album.Frame()); };
    templates.clear();  // the scenes as they are, with an interface that can be tapped
    Template::Forget();
    ScreenHooks::checkHideTop.Set(&StaticModelController::CheckHideTop);  // its buttons are pressed
    KeepPlayers();
    Enter("Main");
  }
  // `prepare` changes the server's account between its creation and the login, so the client sees
  // the result from the start.
  void Begin(const std::string& as, std::function<void(server::Account&)> prepare = {}) {
    Prepare(as);
    if (prepare) prepare(me());
    LogIn();
  }
  void LogIn() {
    Loop::StepFor(0.5);
    Login();
    Loop::Steps(20);
    UserInstance& own = *UserInstance::instance;
    // Marked as shown already, so that the hub's own windows don't cover what the finger points
    // at.
    own.isShowActivity = own.isShowActivityCenter = own.isShowPromotion = own.isShowReturnReward = true;
    Global->gameWorldConfig = UserInstance::instance->playerExtra->gameWorldConfig;
  }

  // --- What the player does
  template <class Head>
  void Drag(std::function<bool(const Head&)> which, glm::vec2 place) {
    // Drags the first head that matches, from the middle of a box of 40 by 40 around it. If nobody
    // matches the test is marked as failed but goes on.
    for (auto& head : UIRoot::Current()->Object().GetAllInChildren<Head>())
      if (which(*head))
        return person.Drag(Person::Middle(head->Object(), {-20, -20, 20, 20}), UIRoot::Current()->ToPixel(place));
    ADD_FAILURE() << "nobody to drag to " << place.x << "," << place.y;
  }
  void DragRole(int id, glm::vec2 place) {
    Drag<PreFightItem>([id](auto& head) { return head.RoleId == id; }, place);
  }
  // Does the steps that a tap can't do, and returns true if it dragged, so that Follow looks at
  // the guide again instead of tapping.
  bool DragsForTheGuide() {
    const PlayerGuiderInstance& guide = UserInstance::Guider();
    if (Open("PetPreFightController")() && guide.IsStep(16, 11))
      return Drag<PetHeadIDrag>([](auto&) { return true; }, {-242, -120}), true;
    if (guide.IsStep(10, 15)) return person.Drag(At({0, 0}), At({60, 40})), true;  // the doll to the sofa
    if (Open("MainDollHouseController")() && GuideOverlay::Instance() && !GuideOverlay::Instance()->TapHere())
      return person.Drag(At({0, -40}), At({-280, 60})), true;  // he moves the house
    if (!Open("PreFightController")()) return false;
    if (guide.IsStep(2, 4)) return DragRole(3, {-67, -100}), true;
    if (guide.IsStep(2, 5)) return DragRole(2, {-254, -100}), true;
    if (!guide.IsStep(20, 1) || guide.TinyStep() != 1) return false;
    const Ref<PreFightView> lineUp = PreFightView::Instance();
    // The place depends on who already stands in the team, so it is computed from the current
    // line-up and not fixed like the two above.
    const int place = Newcomer::PlaceIn(lineUp->CurRoleData());
    return DragRole(Newcomer::kRole, lineUp->joinTeamList[place]->LocalPosition()), true;
  }
  void TakeHelper() {
    person.Wait(0.5);  // the window has come to rest
    for (auto& label : UIRoot::Current()->Object().GetAllInChildren<Label>())
      if (label->Text() == "出战") return person.TapAt(Person::Middle(label->Object(), label->GetBox()));
  }
  static glm::vec2 At(glm::vec2 canvas) { return UIRoot::Current()->ToPixel(canvas); }
  void Note() {
    const GuiderInfoLinked* now = UserInstance::instance->guiderCurrent;
    const std::string row =
        now ? fmt::format("{},{},{}", now->guiderInfo->bigid, now->guiderInfo->smallid, now->guiderInfo->tinyId) : "-";
    // The space in front keeps row 2,1,0 from being taken for the end of 12,1,0.
    if (!trail.ends_with(" " + row + " ")) trail += row + " ";
    const Ref<GuideOverlay> overlay = GuideOverlay::Instance();
    album.Hurry(!overlay && ScenceInit::instance());
    // Wants must be asked last, because asking marks the row as taken. Asked while the screen
    // still loads, it would cost the row its picture.
    if (!overlay || UILoading::Showing() || !(overlay->TapHere() || overlay->guider->Object().Active()) ||
        !album.Wants(row))
      return;
    person.Wait(0.8);  // the finger has come
    album.Take(row);
  }
  // Taps where the finger points. Where the guide is silent he goes on as anybody would: hurries what is said, and takes
  // the first helper.
  bool Follow(std::function<bool()> until, double seconds = 300) {
    // The condition is tested before anything is done, so one that holds already costs no tap.
    // False means that the time ran out.
    for (const double end = Clock::Real() + seconds; !until();) {
      if (Clock::Real() > end) return false;
      Note();
      if (DragsForTheGuide()) continue;
      const Ref<GuideOverlay> overlay = GuideOverlay::Instance();
      // An overlay without a place to tap means that something is still under way: then he just
      // waits, unless a dialogue can be hurried.
      if (const auto at = overlay ? overlay->TapHere() : std::nullopt) {
        EXPECT_LT(std::abs(at->x), UIRoot::Canvas().x / 2) << trail << "points beyond the screen";
        person.TapAt(At(*at));
      } else if (!overlay && Person::Find("选择帮手")) TakeHelper();
      else if (!overlay || Open("BattleDialogueController")()) person.TapAt(At({0, -210}));
      person.Wait(0.4);
    }
    // Records the row at which the condition came true, which the loop itself didn't note.
    Note();
    return true;
  }
  static void HasWon(server::Account& me, int gates) {
    // Appends a new entry for each gate with three stars and doesn't look for existing ones, so it
    // suits an account without victories. With 0 it adds none.
    for (int gate = 1; gate <= gates; ++gate) {
      auto won = New<SectionInfo>();
      won->gateId = gate, won->star = 3;
      me.extra->career->careerInfo.push_back(won);
    }
    me.extra->career->maxGateId = gates;
  }
  // Holds at exactly this step and not at later ones. The numbers are captured by value, as the
  // function outlives this call.
  static std::function<bool()> Reached(int big, int small) {
    return [=] { return UserInstance::Guider().IsStep(big, small); };
  }
};
