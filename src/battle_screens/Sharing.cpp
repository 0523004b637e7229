#include "battle_screens/Sharing.h"

// Until the platform layer is there, nothing can be shared, and no screen offers it.
void Sharing::Start(Callback<>, Callback<>, Component&) {}
void Sharing::Remember(bool, int) {}
