#pragma once

class Engine;

// What developers can ask for on the command line. A game that is built without this folder has none of it.
namespace DeveloperOptions {

bool LooksAtContent();            // templates are shown or drawn, and no game is played
bool DrawSheets(Engine& engine);  // false when none are asked for
void LoadFirstScene();

}  // namespace DeveloperOptions
