#pragma once
#include "features/formation/LineUpController.h"

// Which pets come along to battles, and in which order.
struct PetPreFightController : LineUpController<class PetPreFightView> {};
