#pragma once

// Screens are opened by their names, so a misspelt one would say "敬请期待" for ever. This reads the program's own source,
// from its root, and prints the names that no screen has, and the fields given by With that its line of registration
// doesn't name. Answers how many of the second kind there are: those are mistakes.
int PrintMissing();
