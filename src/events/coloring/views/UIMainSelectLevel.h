#pragma once
#include "config/events/CraftConfigs.h"
#include "events/coloring/views/StudioWindow.h"

namespace EventColor {

// The pictures of the group, one at a time on an easel, and their chests.
class UIMainSelectLevel : public StudioWindow {
public:
    static constexpr const char* Path = "EventColor/UIMainSelectLevel";
    static void Open();
    static Ref<UIMainSelectLevel> Get();

    Ref<Node> GetFristRewardBox() const;
    Ref<Node> GetStartBtn() const { return FindObj("Root/ContentGroup/btnSelect"); }
    void OnStartLevel();

private:
    enum class Layout {
        Waiting,   // for the pictures' files
        Running,   // they can be painted
        RunOut,    // they are finished, and another group will come
        Finished,  // only the one that the player is on is left, to paint or to look at
    };

    void Bind() override;
    void Show(const Args& args) override;
    void Tick(float seconds) override;

    bool HasFiles();  // else it offers to fetch them
    void SetUp();
    Layout LayoutNow() const;
    void TopUpForGuide();
    void ReadGroup();
    void SetRewardGroup();
    void SetLayout(Layout layout);
    void Turn(int by);
    void SetLevelData();
    void ShowTimeLeft();
    Node& Part(const char* name) const { return *FindObj(std::string("Root/ContentGroup/") + name); }

    std::vector<Row<Tamberlo::Config::EventColor::Level>> _groupLevel;
    int _index = 0;  // of the one that is shown
    Layout _layout = Layout::Waiting;
    float _sinceCheck = 0;
};

}  // namespace EventColor
