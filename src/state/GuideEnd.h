#pragma once

struct PlayerGuide;

// What the server must hear of the newbie guide, or the player's next login begins at a place that he has left. It is noted
// on the device and told until the server has answered; when the program is closed before that, the next login goes on with it.
namespace GuideEnd {
void Tell();             // the guide is over
bool WasDeclined();      // at its beginning: he wants no lessons
void NoteFirstBattle();  // the first battle is: whoever notes it also tells it once, in his own way
void FirstBattleWasHeard();
// Compares what was noted with what the server knows of the player who has just arrived.
void Check(PlayerGuide& guide);
}  // namespace GuideEnd
