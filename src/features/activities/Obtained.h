#pragma once
#include "engine/Callback.h"
#include "net/List.h"

struct Award;

// Awards in which somebody new may be: the first character or pet gets a show of her own, in place of the pop-up of things.
void ShowObtained(const List<Award>& awards, Callback<> then = {});
int RoleOfCard(int itemId);  // the character whose card an item is, or 0
