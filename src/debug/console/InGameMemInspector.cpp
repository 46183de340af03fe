/*
 * Puts the inspector's window into the scene as a component on a named node under the staying
 * root. No flag is kept: the window counts as on while that node is found, so closing it by its
 * own button needs no report here.
 */
#include "debug/console/InGameMemInspector.h"

#include <imgui/imgui.h>

#include "debug/console/GameGUITools.h"
#include "debug/console/ImGuiLayer.h"
#include "debug/inspector/GameRoots.h"
#include "debug/inspector/Inspector.h"
#include "engine/scene/World.h"

namespace {

class MBCodeMemInspector : public ImGuiWindows {
    void OnGUI() override {
        ImGui::SetNextWindowPos({12, 12}, ImGuiCond_FirstUseEver);
        ImGui::SetNextWindowSize({640, ImGui::GetIO().DisplaySize.y - 24}, ImGuiCond_FirstUseEver);
        bool isOpen = true;
        if (ImGui::Begin("Inspector", &isOpen)) DataInspector::InspectGame(_inspector, _typeName);
        // Dear ImGui wants End after each Begin, even one that returned false for a collapsed
        // window.
        ImGui::End();
        if (!isOpen) Host().Destroy();
    }

    DataInspector::GameGUITools _widgets;
    DataInspector::Inspector _inspector{_widgets};
    std::string _typeName = "Framework.Main";
};

}  // namespace

namespace Framework::InGameMemInspector {

static constexpr const char* NodeName = "Framework.InGameMemInspector";

bool IsOn() { return bool(World::Instance().StayingRoot().Find(NodeName)); }

void SetOn(bool isOn) {
    Node& root = World::Instance().StayingRoot();
    // Keeps a second node from being added, and leaves Find below with a node to return.
    if (isOn == IsOn()) return;
    if (isOn) {
        root.AddChild(NodeName).Add<MBCodeMemInspector>();
    } else {
        root.Find(NodeName)->DestroyNow();
    }
}

}  // namespace Framework::InGameMemInspector
