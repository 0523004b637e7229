#pragma once

// Closes every pop-up that belongs to a screen: who goes home wants to see the hub, not what was open over it.
void ClosePopups();
