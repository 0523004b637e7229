#pragma once

// The newbie guide's end must not get lost, or the player's next login begins with the narration again. So the server is
// told until it has answered; when the program is closed before that, the next login goes on with it.
namespace GuideEnd {
void Tell();
bool Untold();  // this player has finished it, and the server may not know
}  // namespace GuideEnd
