#pragma once
#include "engine/draw3d/Material.h"
#include "engine/draw3d/Model.h"
#include "engine/draw3d/SpacePainter.h"
#include "engine/SceneObject.h"

// Base of whatever a camera sees. It is drawn while it is on, by the cameras that draw its object's layer.
class Renderer : public Component {
 public:
  int order = 0;      // what one can see through: higher comes later, so over the others
  glm::vec4 tint{1};  // of this renderer alone

  const Rec<Material>& SharedMaterial() const { return material_; }
  void SetMaterial(Rec<Material> material) { material_ = std::move(material), own_ = false; }
  Material& OwnMaterial();  // from the first call on this renderer has one of its own
  void SetTexture(const std::string& path);

  Bounds WorldBounds() const;
  static const std::vector<Renderer*>& All();  // those that are on

  // What it consists of, as far as it has it. The model's pose is that of this frame.
  virtual void DrawSolids() {}
  virtual void DrawOutline() {}
  virtual void DrawSeeThrough(const glm::mat4& cameraPlace) {}
  virtual Bounds LocalBounds() const { return {}; }
  virtual Bounds DrawnBounds() const { return LocalBounds(); }  // never too small, whatever it does in this frame
  virtual const Light* OwnLight() const { return nullptr; }     // a stage brings the light for all that stands on it
  virtual bool StandsStill() const { return false; }  // looks the same as long as what NoteLook writes is the same
  virtual void NoteLook(std::string& key) const {}
  glm::vec4 Colour() const { return material_ ? tint * material_->colour : tint; }

  void OnEnable() override;
  void OnDisable() override;

 private:
  Rec<Material> material_;
  bool own_ = false;
};

// Shows a model: a figure, a tree, a whole stage. Its bones are objects below its own, found by name.
class ModelRenderer : public Renderer {
 public:
  ModelRenderer() = default;
  ModelRenderer(const ModelRenderer& o) : Renderer(o), model_(o.model_) {}

  bool still = false;  // hardly ever moves or changes, as a stage: cameras then remember its picture

  void SetModel(Rec<Model> model);          // makes the bones that are not there yet
  void SetShape(const std::string& shape);  // by name, with values: "tree.fir leaf=#4f9088 scale=0.6"
  const Rec<Model>& GetModel() const { return model_; }
  Ref<SceneObject> Bone(std::string_view name) const;
  const std::vector<glm::mat4>& Pose();  // of this moment: where each bone takes its vertices in the world

  void DrawSolids() override;
  void DrawOutline() override;
  void DrawSeeThrough(const glm::mat4&) override;
  Bounds LocalBounds() const override;
  Bounds DrawnBounds() const override;
  const Light* OwnLight() const override { return model_ && model_->light ? &*model_->light : nullptr; }
  bool StandsStill() const override { return (still || OwnLight()) && model_ && model_->bones.size() == 1; }
  void NoteLook(std::string& key) const override;

 private:
  Rec<Model> model_;
  std::vector<Ref<SceneObject>> bones_;
  std::vector<glm::mat4> pose_;
};

// A flat picture in space; one sees it the right way round when looking along its +z. Its size is in units of its object.
class PictureRenderer : public Renderer {
 public:
  glm::vec2 size{1};
  void DrawSeeThrough(const glm::mat4&) override;
  Bounds LocalBounds() const override;
};

// A line through points of the world, always as wide towards the camera.
class LineRenderer : public Renderer {
 public:
  float width = 0.05f, endWidth = 0.05f;
  glm::vec4 endColour{1};  // the colour changes from the material's to this times the material's
  void SetPointCount(int count) { points_.resize(static_cast<size_t>(std::max(count, 0))); }
  int PointCount() const { return static_cast<int>(points_.size()); }
  void SetPoint(int index, const glm::vec3& world);  // beyond the end: nothing
  void DrawSeeThrough(const glm::mat4& cameraPlace) override;
  Bounds LocalBounds() const override;

 private:
  std::vector<glm::vec3> points_{glm::vec3(0), glm::vec3(0, 0, 1)};
};
