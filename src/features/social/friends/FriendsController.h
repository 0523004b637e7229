#pragma once
#include "ui/BaseController.h"

// Friends: their energy, fights, gifts and houses; new ones, and who wants to become one.
struct FriendsController : EasyBaseController<class FriendsView> {};
