#pragma once
#include <string>

class Engine;
class Node;

// One template alone on a plain ground, as its maker looks at it.
void ShowTemplate(Node& root, const std::string& path);

// Draws every template there is onto sheets of pictures, each with its path. With words, only those whose path has one.
int DrawTemplateSheets(Engine& engine, const std::string& folder, const std::string& words = "");
