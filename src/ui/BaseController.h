#pragma once
#include <optional>

#include "engine/WidgetTween.h"
#include "ui/BaseModel.h"
#include "ui/BaseView.h"
#include "ui/ScreenType.h"

enum class MoudleType {
  module,  // a full screen: the one under it is hidden
  window,  // stands over the screen under it, which stays visible
};

// What the screen stack holds and drives: one opened screen. Whoever opens a screen makes its controller, sets its
// public fields and hands it to UIManager::NextMoudle. It outlives its view, which goes with every scene change and is
// made again when the screen shows.
class BaseController : public Living {
 public:
  BaseController() = default;
  explicit BaseController(MoudleType t) : type(t) {}

  MoudleType type = MoudleType::module;
  std::optional<bool> forceNoStaticTop;  // hides or shows the top bar, whatever the class is marked with
  Ref<Transform> forceParent;            // the view is moved there: a screen inside another screen's panel
  Rec<BaseModel> model = New<BaseModel>();

  const ScreenType& Type() const { return ScreenType::Of(*this); }
  const std::string& Name() const { return Type().name; }

  virtual Ref<BaseView> GetView() const = 0;
  virtual bool CheckModuleEnable() { return true; }      // false refuses to open; the screen says why
  virtual void DoInit() {}                               // loads and shows the view
  virtual void DoinitBack(Rec<BaseModel>) { DoInit(); }  // opens again, with what was recorded or handed back
  virtual void BeforDoinit(Callback<> finished);
  virtual void DoHide(bool isWin);  // true: covered by a window, so it stays visible and is made again if it is gone
  virtual void OnHide() {}
  virtual void OnShow() {}                                               // after every show
  virtual void DoShow(Rec<BaseController> subMoudle, Rec<Counted> obj);  // subMoudle has closed and handed back obj
  virtual void DoDestory();
  virtual void DoMoveBack(Rec<Counted> obj);
  virtual void DoBackHome();

  void DoDestoryImmediately();

  // Appear and disappear effects of the view; none are played where the platform has them switched off.
  void TurnIn();
  void TurnInFast();
  Ref<WidgetTween> TurnOut();
  void TurnOutAndDestroy();

 protected:
  void AfterShow();       // closes the wait mask that opening raised
  bool covered_ = false;  // told to hide; a view that arrives later is set up and then hidden
  bool left_ = false;     // no longer on the stack

 private:
  friend class UIManager;
  void EndTween();
  Ref<WidgetTween> turning_;
  bool leaving_ = false;  // the running tween destroys the view when it ends
};

// A controller that finds, loads and shows its view by itself. This is all of it that does not know the view's type.
class IEasyBaseController : public BaseController {
 public:
  using BaseController::BaseController;
  bool CheckLoadViewFinish() const { return loadViewFinish; }  // a view was loaded and shown
  void DoInit() override;
  virtual std::string RewritePath(std::string path) { return path; }  // another template, by the opening fields
  virtual void InitData() {}                                          // of a screen without a view

  std::string TemplatePath() const;  // as marked, else "Arena/Prefab_Arena" for ArenaController

 protected:
  bool loadViewFinish = false;

 private:
  virtual void SetView(BaseView* view) = 0;
  void Load(Rec<SceneObject> prototype, const std::string& path);
  void EasyOnShow(BaseView& view);
  int load_ = 0;  // number of the newest load: an overtaken one shows nothing
};

// The base of nearly all screens: struct ArenaController : EasyBaseController<class ArenaView> { … };
template <class View>
class EasyBaseController : public IEasyBaseController {
 public:
  using IEasyBaseController::IEasyBaseController;
  Ref<View> view;  // none until it is loaded; usable where the view's class is known
  Ref<BaseView> GetView() const override { return static_cast<BaseView*>(view.Thing()); }

 private:
  void SetView(BaseView* v) override { static_cast<RefBase&>(view) = RefBase(v); }
};
