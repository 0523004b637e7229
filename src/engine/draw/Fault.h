#pragma once
#include <cstdio>
#include <string>

// What went wrong in drawing and was survived.
inline void DrawingFault(const std::string& fault) { std::fprintf(stderr, "drawing: %s\n", fault.c_str()); }
