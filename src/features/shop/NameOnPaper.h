#pragma once
#include "engine/ui/Label.h"

struct ItemBase;

// The name of a thing in the colour of its quality, dark enough for paper.
void ShowNameOnPaper(Label& label, const ItemBase& item);
