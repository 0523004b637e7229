/*
 * Gives access to the message controller; the global manager must exist first.
 */
#pragma once
#include "state/GlobalManager.h"
#include "ui/MessageController.h"

inline MessageController& MessageBox() { return *GlobalManager::instance->messageController; }
