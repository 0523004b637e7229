#pragma once
#include <functional>

#include "ui/BaseController.h"

struct LandLoadingController;

// The screen manager: a component on the object "UIManager" of every scene that shows screens. That object is the UI
// root under which all views, dialogs, toasts and masks stand. It keeps one stack of controllers that outlives scene
// changes; every feature reaches the other screens only through it:
//
//   auto arena = New<ArenaController>();
//   arena->goToShop = true;
//   UIManager::NextMoudle(arena);
//
// Everything here is static: the stack belongs to the run, and without a manager in the scene nothing is opened.
class UIManager : public Component {
 public:
  VALUE(bool, isInGame, true);  // false in the start scene, which opens the first screen
  // Templates below UIPrefab/
  VALUE(std::string, maskPath, "");        // a cover that fades away when a loading screen has gone
  VALUE(std::string, messageBoxPath, "");  // of MessageBox

  static Ref<UIManager> instance();     // of this scene, or none
  static SceneObject* getGameObject();  // the UI root, or none

  // --- Opening (UIManagerStack.cpp). They return the controller given, or none when it refuses to open.
  static Rec<BaseController> NextMoudle(Rec<BaseController> next);  // the one general way
  static void NextMoudleForNewWin(Rec<BaseController> next);        // as a window over the current screen
  static Rec<BaseController> NextMoudleForNewMoudleByMask(Rec<BaseController> next);
  static Rec<BaseController> NextMoudleForNewMoudle(Rec<BaseController> next);   // without waiting for frames
  static Rec<BaseController> NextMoudleImmediately(Rec<BaseController> next);    // shown and hidden in this call
  static Rec<BaseController> ToNextMudelRemoveBefore(Rec<BaseController> next);  // in place of the current screen

  // --- Going back and jumping down
  static void BackMoudle(Rec<BaseController> sub, Rec<Counted> obj = nullptr);  // closes it and shows the one under it
  static void BackModuleFromWin(Rec<BaseController> sub);
  static void BackUIMainGameView();                          // home
  static void ShowBeforeWin(const Rec<BaseController>& bc);  // what lies under it, down to the first module
  static void HideBeforeAll(const Rec<BaseController>& bc);  // it and all under it
  template <class C>
  static void HideBeforeAll() {
    HideBeforeAll(Lowest(typeid(C)));
  }
  // To the screen of that class, closing all above it; none and no change when there is none above the bottom one.
  template <class C>
  static Rec<C> ToMoudle(Rec<BaseModel> handedBack = nullptr) {
    return As<C>(JumpTo(ScreenType::Of(typeid(C)).name, handedBack));
  }
  static Rec<BaseController> ToMoudle(const std::string& controllerName, Rec<BaseModel> model);  // and opens it anew
  template <class C>
  static Rec<C> ToMoudleNoShow() {  // only drops what lies above
    return As<C>(DropAbove(ScreenType::Of(typeid(C)).name));
  }
  static Rec<BaseController> ToMoudleNoShow(const std::string& controllerName) { return DropAbove(controllerName); }
  // Closes the topmost screen of each listed class, and sets up anew every screen of the last one.
  static void ToNextModleAndRemoeModleByCnt(std::vector<std::type_index> close, std::type_index next);

  // --- The screen to reopen in the next scene
  static void TurnBackScene(const std::string& name, Rec<BaseModel> model);  // one that stays on the stack
  static void TurnNextMoudleLater(const Rec<BaseController>& next, Rec<BaseModel> model);
  static void TurnNextMoudle(Rec<BaseController> next, Rec<BaseModel> model);  // a new one, opened there

  // --- Scenes and loading screens (UIManagerLoading.cpp)
  static void LoadLevel(const std::string& sceneName);
  // Changes the scene behind a loading screen. `prepare` gets the one that goes on in the new scene, from `subMid` of the
  // bar: it sets that one's work and next screen.
  static void CrossScenceLoading(std::function<void(LandLoadingController&)> prepare, const std::string& sceneName,
                                 float subMid);
  // The screen to reopen in the next scene, behind a loading screen that covers this part of the bar.
  static void TurnNextMoudleWithLoading(Rec<BaseController> next, Rec<BaseModel> model, float subStart, float subEnd,
                                        Callback<> afterComplete = {});
  static Rec<BaseController> NextModuleLoading(Rec<BaseController> next);  // opens it under the loading screen
  // Back to the screen of that class, or, when there is none on the stack, that one opened anew.
  static void BackViewWithLoading(Rec<BaseController> controller);

  // --- Asking
  static Rec<BaseController> getCurrUIController();  // the top one, or none
  static const std::vector<Rec<BaseController>>& UIList();
  static bool Has(const BaseController* bc);

  // --- Start of a scene
  static void InitUIList();
  static void CreateFirstMoudle(Rec<BaseController> first);
  static void ClearMoudle();

  // --- Templates (UIManagerPanels.cpp), by their path below UIPrefab/
  static Ref<SceneObject> ShowPanel(const std::string& name, SceneObject* parent = nullptr);
  static void ShowRemotePanel(const std::string& name, Callback<Ref<SceneObject>> afterLoad);  // none: no such template
  static Rec<SceneObject> FindPanel(const std::string& name);
  static void LoadRemotePanel(const std::string& name, Callback<Rec<SceneObject>> afterLoad);
  // An instance under the UI root, with a view of that class on it also when the template doesn't name it.
  static Ref<SceneObject> AddPanel(const Rec<SceneObject>& prototype, std::optional<std::type_index> view);
  static void BringForward(SceneObject& panel, float depth);  // at least to that depth

  // Depths of what stands over the screens: whoever sets one as its z stands in front of all that are farther.
  static constexpr float kTopBarDepth = -150, kWindowDepth = -200, kObtainedDepth = -300, kMaskDepth = -2400,
                         kMessageDepth = -2500, kToastDepth = -2600;

  // --- Services of each scene (UIManagerServices.cpp)
  static void BackMainMenu();       // logout, back to the start scene
  static void QuickBackMainOK();    // the channel has logged out; now the game
  static void BackMainMenuAfter();  // the game has logged out: forgets the player and goes to the start scene
  static bool NotAlreadyEnterGame();
  static void ClearAsset(bool isBack);  // false: also the views of all screens under the top one
  static void ShowRollNotice();         // the marquee of this scene
  static void ShowUserSpeak();          // its loudspeaker
  static void StopAllCoroutineAndNotice();
  // Puts tips beside what is pressed, so that they open towards the screen's middle.
  static glm::vec3 ShowGeneralPopupTips(SceneObject* pressingObject, SceneObject* tipsObject);
  // The platform calls these by name, with a text.
  HANDLER(PayVerificateForIos, const UiEvent& e);
  HANDLER(IOSIAPCaLLback, const UiEvent& e);

  // --- For the controllers' bases
  static void CloseMaskAtFrameEnd(const BaseController& shown);
  static void OpeningFailed(Rec<BaseController> bc);  // takes it off the stack and shows again what was visible
  static void PutInOrder(BaseController& bc);         // its view among those of the stack
  static void LockLoad();
  static bool IsLockedLoadModule(const Rec<BaseController>& bc);

  void Start() override;
  void LateUpdate() override;  // UIManagerPopups.cpp

 private:
  static bool Refused(BaseController& next);
  static bool OpenedMeanwhile(BaseController& next);
  static void RaiseMask(BaseController& next);
  static bool Opened(const BaseController* bc);  // or given up; false if it wasn't being opened
  static void Push(const Rec<BaseController>& bc);
  static void Remove(const Rec<BaseController>& bc);
  static void Close(const Rec<BaseController>& bc);
  static int IndexAboveBottom(const std::string& name);
  static Rec<BaseController> Lowest(std::type_index type);
  static Rec<BaseController> JumpTo(const std::string& name, Rec<BaseModel> handedBack);
  static Rec<BaseController> DropAbove(const std::string& name);
  static void CloseAbove(int index);
  static void HidePrevious(const Rec<BaseController>& previous, const Rec<BaseController>& next);
  static Routine OpenMoudle(Rec<BaseController> next);
  static Routine OpenWindow(Rec<BaseController> next);
  static Routine HideLater(Rec<BaseController> next, Rec<BaseController> previous);
  static Routine CloseMask();
  Routine MakeHearBeat();
  bool showNoticeStart = false, showUserSpeakSrart = false;
};
