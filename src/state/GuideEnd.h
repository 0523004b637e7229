#pragma once

struct PlayerGuide;

// The newbie guide's end must not get lost, or the player's next login begins with the narration again. So the server is
// told until it has answered; when the program is closed before that, the next login goes on with it.
namespace GuideEnd {
void Tell();
// Compares it with what the server knows of the player who has just arrived: the guide's end, if that was told by halves.
void Check(PlayerGuide& guide);
}  // namespace GuideEnd
