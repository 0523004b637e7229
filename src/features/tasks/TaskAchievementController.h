#pragma once
#include "ui/BaseController.h"

// The tasks of the day and the achievements.
struct TaskAchievementController : EasyBaseController<class TaskAchievementView> {
  bool isNewbieGuide = false;
};
