#pragma once
#include <array>

#include "engine/draw3d/Camera.h"
#include "engine/draw3d/Renderer.h"
#include "engine/Field.h"

// The stage behind the hub: the player's attack team, one doll on each place of the line-up that is taken. A tap on one
// of them opens her. The stage shows as long as the hub does, also behind windows; a full screen over the hub hides it.
class UIMainGameTeam : public Component {
 public:
  FIELDS(SceneObject, teamPosList);  // the six places of the line-up; each has a box that can be tapped
  FIELD(Camera, teamCarmera);
  FIELD(SceneObject, backBg);           // what the player's choice of scale changes
  OPTIONAL(SceneObject, highEffectGo);  // for devices that can afford it
  OPTIONAL(PictureRenderer, meshRenderer);
  VALUE(std::string, mainBg, "");  // the picture that it draws

  static Ref<UIMainGameTeam> Instance();  // of the last stage; none once it is gone

  // Shows the line-up as it is now. Who stands there already in the same garment stays; who could not be loaded before
  // is tried again.
  void InitTeamData();
  bool CheckNotOverdue() const;  // it shows, or has tried to show, the line-up as it is now
  void ReloadScale();

  void Awake() override;
  void Update() override;

 private:
  struct Place {
    std::string path;  // of the model that stands there
    Ref<SceneObject> model;
  };
  Routine InitTeamRoleData();
  Routine LoadDefautRole(int index, int roleId, int load);
  void Clear(int index);
  void Arrange(const std::vector<int>& taken);
  bool HubShows() const;
  void Tap();

  std::array<Place, 6> places_;
  std::string charatorSnap;
  int load_ = 0, loading_ = 0;  // the newest load, and how many of its models are on their way
};
