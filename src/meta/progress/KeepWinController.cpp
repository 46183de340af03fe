/*
 * Runs the button and the window of a timed run of levels, both fed by the run that ClientMgr
 * holds. The button counts down in OnFrame and also ends the run: it clears the flags, hides
 * itself and sends the event. The window lists the key levels each time it opens and shows the
 * same countdown, but changes nothing in the run.
 */
#include "meta/progress/KeepWinController.h"

#include "app/util/TimeUtils.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "level/ClientMgr.h"
#include "player/HotelUtils.h"
#include "player/progress/HotelKeepWinModel.h"
#include "ui/sound/AudioManager.h"
#include "ui/window/UIManager.h"

static constexpr const char* s_keepWinWindow = "HotelUI/KeepWin";

// Zero or negative once the run is over.
static int64_t SecondsOfRun(const StorageKeepWin& run) { return run.EndTime - Ferrunkit::Utils::TotalSeconds(); }

// --- The button -----------------------------------------------------------------------------------------------------

Ref<KeepWinButtonController> KeepWinButtonController::Create(Node& parent) {
    auto button = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/HotelUI/KeepWinButton");
    // Null when the template can't be loaded.
    return button ? &button->MakeIn(parent).Add<KeepWinButtonController>() : nullptr;
}

static void OpenKeepWinWindow() {
    AudioManager::PlaySound("sfx_ui_Common_ClickButton");
    UIManager::Instance().OpenWindow(s_keepWinWindow, UIWindowType::Normal);
}

void KeepWinButtonController::OnCreate() {
    _timeText = Host().Get<Label>("Text");
    Host().Get<Button>()->Clicked.Add(&OpenKeepWinWindow);
}

void KeepWinButtonController::OnFrame() {
    ClientMgr& client = ClientMgr::Instance();
    if (!client.CurKeepWinStorage) return;
    int64_t left = SecondsOfRun(*client.CurKeepWinStorage);
    // The text is built only when the second has changed, not on every frame.
    if (left != std::exchange(_shownSeconds, left)) _timeText->SetText(HotelUtils::GetFormatTimeString(left));
    if (left > 0) return;
    // The flags in the client and in the stored run are cleared before the event goes out, so its
    // listeners already find the run ended.
    client.InKeepWinActivity = false;
    client.CurKeepWinStorage->IsInActivity = false;
    Host().SetActive(false);
    CommonEvent::DispatchEvent(EventEnum::HOTEL_KEEP_WIN_END);
}

// --- The window -----------------------------------------------------------------------------------------------------

// Shows the key levels of the run that is going on, and which of them are won.
class KeepWinController : public UIWindow {
    void PrivateAwake() override {
        BindClick("KeepWin/CloseButton", {this, &KeepWinController::Cancel}, nullptr, false);
        BindClick("KeepWin/ConfirmButton", {this, &KeepWinController::Leave});
        _timeText = GetItem<Label>("KeepWin/TimeLeft");
        _list = FindObj("ProgressGroup/Viewport/Content");
        _level = _list->Find("Level");
        _dash = _list->Find("DashImage");
        // The level and the dash stay in the list as hidden models. Being switched off is what
        // tells them from their copies.
        for (auto& original : _list->Children()) original->SetActive(false);
    }

    void OnOpenWindow(const Args&) override {
        for (auto& cell : _list->Children()) {
            // Only copies from the last opening are switched on, so the models survive this.
            if (cell->IsOn()) cell->Destroy();
        }
        auto run = ClientMgr::Instance().CurKeepWinStorage;
        // Without a run the list stays empty.
        if (!run) return;
        Rows<KeepWinConfig> levels = HotelKeepWinModel::Instance().GetKeepWinConfigListByGroup(run->GroupId);
        for (auto& level : levels) {
            if (!level->KeyLevel) continue;
            // The dash is added before its level, so three key levels of which one opens the group
            // stand as level, dash, level, dash, level.
            if (level != levels.front()) _dash->CopyTo(*_list).SetActive(true);
            AddLevel(*level);
        }
    }

    void Tick(float) override {
        // With no run the last text stays.
        if (auto run = ClientMgr::Instance().CurKeepWinStorage)
            _timeText->SetText(HotelUtils::GetFormatTimeString(SecondsOfRun(*run)));
    }

    void AddLevel(const KeepWinConfig& level) {
        Node& cell = _level->CopyTo(*_list);
        cell.SetActive(true);
        cell.Get<Image>("BackImage")->SetSprite(HotelUtils::GetCommonSprite(level.LevelImage));
        cell.Get<Label>("Text")->SetText(Format("Lv {0}", HotelUtils::GetLevelCntByLevelId(level.LevelId)));
        // A level counts as won when the player's current one has a higher id: at 12, levels 8 and
        // 10 have a check and 12 has none.
        cell.Find("Check")->SetActive(level.LevelId < ClientMgr::Instance().CurLevelId());
    }

    void Cancel() {
        // Closing and confirming differ only in this sound.
        AudioManager::PlaySound("sfx_ui_Common_Cancel");
        Leave();
    }
    void Leave() { CloseWindowWithinUIMgr(true); }

    Ref<Label> _timeText;
    Ref<Node> _list, _level, _dash;
};

WINDOW_CLASS(KeepWinController)
