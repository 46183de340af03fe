#pragma once
#include <string>

class Engine;

// Draws the animations of every figure there is onto sheets of pictures: a row each, from left to right through its
// time. With words, only figures whose path has one.
int DrawFigureSheets(Engine& engine, const std::string& folder, const std::string& words = "");
