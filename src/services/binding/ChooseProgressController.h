#pragma once
#include <optional>

#include "meta/levelui/LevelDialog.h"

// What tells one save from another.
struct ChooseProgressData {
    int MapId = 0, Level = 0;
    double Time = 0;  // of its last change, in milliseconds since 1970
    int DiamoNum = 0;

    static std::optional<ChooseProgressData> Parse(std::string_view json);  // none when it is no save
};

// The server's save and that of this device side by side, when both have moved on. There is no way out but to choose.
class ChooseProgressController : public LevelDialog {
public:
    // Puts the conflict that ProfileSync holds before the player: once the tables are loaded and no level runs, and
    // again if a change of scene takes the window away. A server's save that can't be read is no choice: the player
    // plays on.
    static void Ask();
    static bool IsOpenWindow();

private:
    static Routine KeepAsking();
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void ShowSide(const char* path, const ChooseProgressData& save);
    void Choose(bool useServer);
};
