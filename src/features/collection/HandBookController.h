#pragma once
#include "ui/BaseController.h"

// The collection book: all there is of characters, furniture, pets and garments, and what the player still misses.
struct HandBookController : EasyBaseController<class HandBookView> {
  enum TopType { Role, Furniture, Pet, Fashion };
  int type = Role;  // the page that it opens on
};
