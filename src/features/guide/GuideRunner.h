#pragma once

// Goes along the chain of the newbie guide's rows, and tells the server of each stage that was completed.
namespace GuideRunner {
bool Open();         // shows the guide where the player stands; false: he is not in it
bool OpenOnHub();    // likewise; there a lesson begins at its key row
void LeaveLesson();  // the player has come to the hub: one that belongs to another screen is over
void InvokeNext();   // does what the row says, and goes on to the next one
void ExecuteNext();  // and shows it, if the overlay is there
}  // namespace GuideRunner
