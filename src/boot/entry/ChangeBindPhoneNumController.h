#pragma once
#include "ui/UIManager.h"

// Binds a phone number to the account, or replaces the bound one.
struct ChangeBindPhoneNumController : EasyBaseController<class ChangeBindPhoneNumView> {};
