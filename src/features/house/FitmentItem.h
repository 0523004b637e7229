#pragma once
#include "features/house/DollObjectItem.h"

// What stands on the floor: furniture, small things, and the dolls themselves. Some has slots, in which dolls sit or lie
// and small things stand: these belong to their host then, cover no cells, and are saved with it.
class FitmentItem : public DollObjectItem {
 public:
  Ref<FitmentItem> fiParent;  // whose slot it is in

  int Slots() const { return static_cast<int>(slotPosList_.size()); }
  // Into that slot, or the nearest free one. False: all are taken.
  bool Occupy(FitmentItem& host, int slot = -1);
  void Pose(std::string_view pose);  // of a doll
  Ref<SceneObject> Doll() const;

  void Init(bool isNew) override;
  void UnInit() override;
  void FindAllPoint() override;
  void MoveToNewPos(const glm::vec3& world) override;
  void RotateModel() override;
  void UpdateGridColor() override;
  void FreeCells() override;
  void RemoveModel() override;
  GridDir GetCurrDir() const override;
  Rec<DollHouseItem> GetHouseItem() override;
  void LateUpdate() override;

  static constexpr const char* kStands = "standPose1";
  static constexpr const char* kSits = "sitPose1";
  static constexpr const char* kLies = "liePose1";

 private:
  void LeaveHost();
  int NearestFreeSlot(const glm::vec3& world) const;
  void Accept(size_t quad, bool onHost);
  void RejectColor();
  bool TryHost(size_t quad, FitmentItem& host);  // over taken ground
  void LetIvraSitOrLie(FitmentItem& host);
  void PutDownBonsai(FitmentItem& desk);
  void StandAlone();  // on the floor, while it is dragged
  void FaceAsHost(const FitmentItem& host);

  std::vector<Ref<Transform>> slotPosList_;
  std::vector<Ref<FitmentItem>> nameIndex_;  // who is in each slot
  Ref<FitmentItem> before_;                  // whose slot it was taken from
  int slotBefore_ = -1;
  bool pressed_ = false;  // drags are followed from a press on
};
