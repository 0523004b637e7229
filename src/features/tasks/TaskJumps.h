#pragma once
#include <string>

// From a task's key word to the feature where it is done. What the player's level has not opened says so; an unknown word
// does nothing.
enum class TasksOf { Day, Pass };
void GoToTask(const std::string& jumpModule, TasksOf whose = TasksOf::Day);
