#pragma once
#include "ui/UIManager.h"

// Makes the player of an account that has none on this server: his name and his head.
struct ServerController : EasyBaseController<class EnterHall> {};
