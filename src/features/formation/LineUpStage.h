#pragma once
#include <array>

#include "engine/draw3d/Camera.h"
#include "engine/Field.h"

// A stage on which the player puts who fights: numbered places with one figure each, which he carries from place to place,
// takes off, and taps. What stands where is the screen's business: it listens, and tells the stage.
//   stage->moved = On(this, &PreFightView::Swap);
//   stage->Put(2, {.model = 12, .scale = 1});       the newest figure of a place wins; a late one never stands there
class LineUpStage : public Component {
 public:
  FIELDS(SceneObject, posTransform);  // the places, named by their numbers, with a box that rays hit
  FIELDS(SceneObject, emptyPosFx);
  FIELDS(SceneObject, fullPosFx);
  FIELD(Camera, mainCamera);
  FIELD(Camera, camera);       // draws what is carried in front of everything …
  FIELD(SceneObject, parent);  // … which is below this object, as large as those on the front places

  struct Look {
    int model = 0;
    float scale = 1;
    std::string greets = "f_TinyIdle";  // what it does when it comes
  };
  void Put(int place, const Look& look, Callback<> stands = {});
  void Clear(int place);
  void Swap(int a, int b);  // the figures change places; one may be empty
  bool Has(int place) const { return static_cast<bool>(Figure_(place)); }  // or one is on its way
  bool Shows(int place, int model) const;                                  // in the dress that she wears now
  Ref<SceneObject> Model(int place) const;                                 // none while it loads
  void ShowTaken(int place, bool taken);                                   // how the place itself looks

  // A figure in the hand that came out of a list. It goes when it is let go.
  void Carry(const Ref<SceneObject>& model);
  void LetGo();
  int PlaceUnderFinger() const;  // -1: none

  // What the player does with those that stand there. They are back in their places before these are called.
  bool locked = false;  // nothing
  Callback<int> lifted;
  Callback<int, int> moved;
  Callback<int> takenOff;        // let go beside all places
  Callback<int, double> tapped;  // seconds since the press
  Callback<> emptyTapped;        // a place where nobody stands

  void Awake() override;
  void OnEnable() override;
  void LateUpdate() override;

 private:
  struct Figure : Counted {
    Look look;
    std::string path;
    Callback<> stands;
    Ref<SceneObject> model;
  };
  static constexpr size_t kMost = 6;
  const Rec<Figure>& Figure_(int place) const { return figures_.at(static_cast<size_t>(place)); }
  Routine Load(Rec<Figure> figure);
  void Stand(int place);
  void Press();
  void Hold();
  void Release();
  void Follow(SceneObject& model) const;

  std::array<Rec<Figure>, kMost> figures_;
  Ref<SceneObject> carried_;          // out of a list
  int from_ = -1;                     // the place that the finger holds
  bool still_ = false;                // and has not moved yet
  glm::vec2 pressedAt_{0}, grip_{0};  // pixels; the grip is from the finger to the figure's feet
  double pressed_ = 0;
};
