#pragma once
#include <cstdio>
#include <functional>
#include <string>

// What a Person cannot do. A test fails then; a program that walks through the game by itself says so.
inline std::function<void(const char* file, int line, const std::string& what)> complain =
    [](const char*, int, const std::string& what) { std::fprintf(stderr, "%s\n", what.c_str()); };
