#pragma once

// Size of what the player sees, in pixels. The device keeps it at the window's size; a test sets it as it likes.
namespace Screen {
int Width();
int Height();
void SetSize(int width, int height);
}  // namespace Screen
