#pragma once
#include <string>
#include <vector>

#include "net/List.h"

struct AchievementAward;
struct Award;
struct QuestDetail;
struct QuestProgress;

// A row of the tasks' screen: a task of the day, or the stage at which an achievement stands.
struct BaseTaskAchieveData {
  int id = 0;
  std::string Name, Describe, Icon;
  int CurProgess = 0, TotalProgess = 0;
  std::string JumpModule;  // "0": none
  bool IsDisplay = true;
  int state = 0;  // Award::CANNOT_GET, CAN_GET, ALEADY_GET
  Rec<Award> FirstAward;
  int awardPoint = 0;      // of a task: the activity that it brings
  Rec<Award> SconedAward;  // of an achievement, or none

  float Part() const { return TotalProgess ? static_cast<float>(CurProgess) / static_cast<float>(TotalProgess) : 0; }
};

struct ActiveData {  // a chest
  int id = 0, point = 0;
  std::string description;
  List<Award> awardList;
  bool isGet = false;
};

// What a tab of the screen shows, as the server told it and its pushes changed it.
class TabData : public Counted {
 public:
  std::vector<BaseTaskAchieveData> list;
  std::vector<ActiveData> chests;
  int pointCount = 0;                     // the day's activity; the achievements completed
  int totalPoint = 0;                     // that can be had
  int curFineshCout = 0, totalCount = 0;  // "6/14"

  void Refresh(const List<QuestProgress>& pushed);
  void SetActiveProgress(int chestId);  // it was opened
  virtual void SetPoints(int points) { pointCount = points; }
  static bool Shows(const BaseTaskAchieveData& row);
  std::vector<BaseTaskAchieveData> Shown() const;
  bool AnyRowToClaim() const;
  bool AnyToClaim() const;  // or a chest

 protected:
  void Take(const List<QuestDetail>& details, int type, const List<AchievementAward>& chestRows);
  virtual void SetListData() = 0;
  Rec<QuestProgress> ProgressOf(int id) const;

 private:
  List<QuestProgress> progress_;
};

class TaskData : public TabData {
 public:
  TaskData(const List<QuestDetail>& details, const List<AchievementAward>& chestRows, const List<int>& hidden);
  void PutSecond(int id);  // where the guide points

 private:
  void SetListData() override;
  List<int> hiddenDailyQuestId_;
};

class AchievementData : public TabData {
 public:
  explicit AchievementData(const List<QuestDetail>& details);
  void SetPoints(int points) override { pointCount = curFineshCout = points; }

 private:
  void SetListData() override;
};
