#pragma once
#include <string>

#include "config/features/HotelConfigs.h"
#include "meta/levelui/LevelDialog.h"

class Label;

// Celebrates a hotel's new star, whose rewards are in the wallet already; an advert pays them once more. It is opened
// with the level's row and with what goes on afterwards, which is called once however the window ends.
class JournalUpgradeController : public LevelDialog {
public:
    using Reputation = Tamberlo::Config::Reputation::Reputation;

    // Counts a label up, with a tick at each step.
    static Routine DoNumberJump(Ref<Label> label, int from, int to, float seconds, std::string prefix);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void OnCloseWindow(bool destroy) override;

    void ClickOnGet();
    void ClickOnRv();
    static void OnVideoEnd(const Ref<JournalUpgradeController>& window, const Row<Reputation>& level, bool watched);
    void HandOverToChest(int times);

    Row<Reputation> _config;
    Action _onLvUpEnd;
    bool _isWatching = false;
};
