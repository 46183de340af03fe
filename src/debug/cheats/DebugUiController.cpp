/*
 * Shows the cheat panel, where a click on a tab fills the list on the right and a click on an
 * entry runs it through DebugModel::Run. Opening the window prepares DebugModel and builds the
 * tabs, and a REFRESH_UI event rebuilds them later. The cells are made from templates and thrown
 * away at each reload, so nothing may hold on to them beyond that.
 */
#include "debug/cheats/DebugModel.h"
#include "engine/content/Template.h"
#include "ui/window/UIManager.h"

namespace {

// The cheat panel: tabs on the left, the entries of one on the right, and two fields for what they take.
class DebugUiController : public UIWindow {
    bool LeavesHomeFree() const override { return true; }

    void PrivateAwake() override {
        BindClick("DebugUi/Title/close", {this, [this](Node&) { CloseWindowWithinUIMgr(true); }});
        _tabs = FindObj("DebugUi/MidImage1/Scroll View/Viewport/Content");
        _entries = FindObj("DebugUi/MidImage/CoinsEnough/Scroll View/Viewport/Content");
        _first = GetItem<InputField>("DebugUi/Scenode/InputField1");
        _second = GetItem<InputField>("DebugUi/Scenode/InputField2");
        AddEvent(DebugModel::REFRESH_UI, {this, &DebugUiController::ReloadUi});
    }

    void OnOpenWindow(const Args&) override {
        DebugModel::Instance().Init();
        ReloadTabs();
    }

    // The event carries the place of a tab: 54 shows the entries of that tab, while a missing or
    // negative value rebuilds the tabs and returns to the first.
    void ReloadUi(const BaseEvent& event) {
        int tab = event.Datas.Get<int>(0, -1);
        if (tab < 0) return ReloadTabs();
        ReloadTabUi(tab);
    }

    void ReloadTabs() {
        _tabs->DestroyChildren();
        // The marks refer to nodes in the cells just destroyed, so they have to go as well.
        _marks.clear();
        for (const DebugTabCfg& tab : DebugModel::GetCfg()) {
            Node& cell = AddCell(*_tabs, "HotelUI/DebugCellUi1", tab.TitleStr, tab.English);
            // Copies the place, because the tab belongs to a temporary list that is gone when the
            // loop ends.
            BindClick(&cell, {this, [this, place = tab.Idx](Node&) { ReloadTabUi(place); }});
            _marks[tab.Idx] = cell.Find("Chosen");
        }
        // The map is sorted by place, so its first key is the topmost tab.
        if (!_marks.empty()) ReloadTabUi(_marks.begin()->first);
    }

    // For a place without a tab, no mark is lit and the list stays empty unless entries are
    // registered there.
    void ReloadTabUi(int tab) {
        for (auto& [place, mark] : _marks) mark->SetActive(place == tab);
        _entries->DestroyChildren();
        for (const DebugCfg& entry : DebugModel::GetEntries(tab)) {
            Node& cell = AddCell(*_entries, "HotelUI/DebugCellUi", entry.TitleStr, entry.English);
            // The entry is copied into the handler, as its list is temporary. The two fields are
            // read at the moment of the click, so the action gets what they hold then.
            BindClick(&cell,
                      {this, [this, entry](Node&) { DebugModel::Run(entry, {_first->Text(), _second->Text()}); }});
            // Only entries with onDelete get a working delete button; it is made visible here.
            if (!entry.onDelete) continue;
            BindClick("Delete", [action = entry.onDelete](Node&) { action(); }, &cell)->SetActive(true);
        }
    }

    // It is named as its title begins, so that a tool can click it.
    static Node& AddCell(Node& list, const char* path, const std::string& title, const std::string& english) {
        Node& cell = UIRoot::LoadTemplet(path)->MakeIn(list);
        const std::string& name = english.empty() ? title : english;
        // "Set keys (1: count)" makes a cell named "Set keys". If there is no " (", find returns
        // npos and the whole name is kept.
        cell.Name = name.substr(0, name.find(" ("));
        cell.Get<Label>("English")->SetText(name);
        // Left blank when the title is already shown as the English name, so that it doesn't
        // appear twice.
        cell.Get<Label>("Text")->SetText(name == title ? "" : title);
        return cell;
    }

    Ref<Node> _tabs, _entries;
    Ref<InputField> _first, _second;
    std::map<int, Ref<Node>> _marks;  // of the chosen tab, by place
};

// The frame of a panel in two levels, with a console. Nothing opens or fills it.
class UIDebugPanelController : public UIWindowController {
    void PrivateAwake() override {
        FindObj("ButtonList/Scroll View2")->SetActive(false);
        GetItem<Label>("Console/Text")->SetText("");
        BindClick("ButtonClose", {this, [this](Node&) { CloseWindowWithinUIMgr(true); }});
    }
};

}  // namespace

WINDOW_CLASS(DebugUiController)
WINDOW_CLASS(UIDebugPanelController)
