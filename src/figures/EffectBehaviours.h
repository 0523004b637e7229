#pragma once
#include "engine/draw3d/Renderer.h"
#include "engine/Field.h"

// Small behaviours that effects and models carry in their templates. Times are game time.

// Removes its object after so many seconds. (In a component's own code it is ::Destroy.)
struct Destroy : Component {
  VALUE(float, lifetime, 2);
  void Awake() override;
};
struct DestroyObject : Component {
  VALUE(float, m_DestroytTime, 0);
  double m_Time = 0;
  void Start() override;
  void Update() override;
};

// A hit that looks different for one of two magics.
struct Effect1030CEx : Component {
  OPTIONAL(SceneObject, go9011);
  OPTIONAL(SceneObject, go9012);
  void ResetByMagicId(int id);
};

struct LookAtTargetVfx : Component {
  Ref<SceneObject> Target;
  void Update() override;
};

// Numbers over time: "0:0,0.5:1,1:0". Before the first and after the last it stays as there.
struct Curve {
  std::vector<glm::vec2> points;
  float At(float time) const;
};
bool FromText(std::string_view text, Curve& curve);

// Moves the texture of its renderer's shared material, and puts it back when it goes off.
struct UVAnimation : Component {
  VALUE(bool, allowCurve, false);
  VALUE(Curve, curveX, {});
  VALUE(Curve, curveY, {});
  VALUE(glm::vec2, Direction, glm::vec2(0));
  VALUE(float, Speed, 0);
  Rec<Material> mat;
  float mTime = 0;
  glm::vec2 oldOffset{0}, localOffset{0};
  void OnEnable() override;
  void OnDisable() override;
  void Update() override;
};

struct AnimationEventListener : Component {
  Callback<std::string> delegateAction;
  HANDLER(OnStartPlayAnimation, const UiEvent& e);
  HANDLER(OnAnimationEndEvent, const UiEvent& e);
};

struct LeaveParent : Component {
  void Start() override;
};

// Draws its renderer over what one sees through, the higher the later.
struct ParticleRenderQueue : Component {
  VALUE(int, renderQueue, 4000);
  void Awake() override;
};

// Tells when each of its phases ends, one in a frame, and then removes itself.
struct EventTimer : Component {
  Event<int> OnPhaseEnd;
  std::vector<float> phaseEndTime;
  float since = 0;
  int phaseIndex = 0;
  void Update() override;
};

// Keeps its apparent width and height while another object is scaled.
struct AntiZoomParent : Component {
  glm::vec3 basicZoom{1}, markScale{1};
  Ref<SceneObject> markParent;
  void Awake() override;
  void Update() override;
};

struct UVscroll : Component {
  VALUE(int, materialId, 0);
  VALUE(float, scrollSpeedX, 0.5f);
  VALUE(float, scrollSpeedY, 0.5f);
  Ref<Renderer> rend;
  void Start() override;
  void Update() override;
};

struct UVscrollRand : Component {
  VALUE(int, materialId, 0);
  VALUE(float, scrollSpeedXMin, 0.5f);
  VALUE(float, scrollSpeedXMax, 0.5f);
  VALUE(float, scrollSpeedYMin, 0.5f);
  VALUE(float, scrollSpeedYMax, 0.5f);
  VALUE(float, period, 1);
  VALUE(float, dampSpeed, 10);
  Ref<Renderer> rend;
  int lastPeriod = -20;
  glm::vec2 target{0}, current{0}, offset{0};
  void Start() override;
  void Update() override;
};

struct AutoDumpingRotate : Component {
  VALUE(float, dir, 1);
  VALUE(bool, zoom, false);
  glm::vec3 baseScale{1};
  void Start() override;
  void Update() override;
};

struct RotateSelf : Component {  // degrees in each frame
  VALUE(float, rotateSpeed, 0);
  void Update() override;
};
struct RotateSelfAngle : Component {
  VALUE(glm::vec3, rotateSpeed, glm::vec3(0));
  void Update() override;
};
