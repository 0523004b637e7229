/*
 * Keeps one size for the whole program, 1920 × 1080 until SetSize changes it.
 */
#include "engine/draw/Screen.h"

namespace {
struct {
  int width = 1920, height = 1080;
} size;
}  // namespace

int Screen::Width() { return size.width; }
int Screen::Height() { return size.height; }
void Screen::SetSize(int width, int height) { size = {width, height}; }
