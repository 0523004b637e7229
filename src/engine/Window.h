#pragma once
#include <glm/glm.hpp>
#include <string>

#include "engine/Callback.h"

// The program's window in front of a person: its events become Input, and the frame loop runs until it is closed.
namespace Window {
void Pump();  // once a frame: fingers, mouse, keyboard, size
void Close();
Event<bool>& Focus();           // true: the player came back to the program, false: left it for another
void SetFrameRate(int frames);  // per second; 0 leaves it to the display
void Run();                     // steps the loop in real time until the window is closed
void ShowKeyboard(bool on);     // text entry, also a phone's keyboard
bool KeyboardShown();           // that one covers a part of the screen now
void PlaceComposing(glm::vec2 low, glm::vec2 high);  // where text is composed, in pixels: choices appear beside it
std::string Clipboard();
void SetClipboard(const std::string& text);
}  // namespace Window
