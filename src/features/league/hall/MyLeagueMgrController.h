#pragma once
#include "ui/BaseController.h"

// The league's hall: what it is, its members, whom it invites and takes in, and what a week brings.
struct MyLeagueMgrController : EasyBaseController<class MyLeagueMgrView> {};
