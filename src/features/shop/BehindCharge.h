#pragma once

class EasySmallView;

// A pop-up makes room for the charge screen, and is there again when the player comes back. When he went home instead, and
// the screen under the pop-up has closed, it closes too.
void HideBehindCharge(EasySmallView& popup);
