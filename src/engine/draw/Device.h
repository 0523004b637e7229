#pragma once
#include "engine/draw/Picture.h"

struct SDL_Window;
class Target;

// The window and its OpenGL ES 3 context. Everything is drawn into a framebuffer of our own, so that any size can be
// drawn without a display. As long as no device is open, textures, shaders and draw lists accept every call and only
// keep count: tests that look at no pixels need none.
namespace Device {
bool Open(int width, int height, const char* title = "");  // false, with a report, when there is no OpenGL ES 3
void Close();
bool Ready();
int Number();  // grows with every Open: objects of an earlier device are void
SDL_Window* Window();

Target& Frame();                      // what the player gets to see, as large as Screen says
void SetSize(int width, int height);  // of the window; one that is higher than 4:3 has bars above and below the frame
int Bar();                            // the lower one's height
bool Present();                       // shows the frame; false: it shows already
void PresentAgain();                  // the next time in any case
Picture Capture();                    // the frame as it stands now

// Draws the frame; without a display only when Capture looks at it before the next one comes.
void Draw(void (*frame)());
void DrawUnseen();  // from now on every frame is drawn, looked at or not: to try out the drawing itself
}  // namespace Device
