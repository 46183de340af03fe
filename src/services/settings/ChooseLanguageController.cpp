/*
 * Fills a scrolling list with a row for each enabled language, marks the current one and switches
 * when OK is pressed. Select keeps the marked row and its code in step, and OnOk reads only the
 * code, so closing the window drops the choice. A switch closes the settings and enters home
 * again.
 */
#include "app/core/DebugUtil.h"
#include "engine/content/Template.h"
#include "engine/data/Text.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "player/flights/EffectManager.h"
#include "ui/nodes/SimpleScenodePool.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LanguageModel.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"

namespace {

// Lets the player choose a language from those that the game can show.
class ChooseLanguageController : public UIWindowController {
    void PrivateAwake() override {
        _scroll = GetItem<ScrollRect>("ChooseLanguage/Scroll View");
        _content = GetItem("ChooseLanguage/Scroll View/Viewport/Content");
        BindClick("ChooseLanguage/OKtButton", {this, &ChooseLanguageController::OnOk}, nullptr, false);
        BindClick("ChooseLanguage/CloseBtn", {this, &ChooseLanguageController::OnClose});
    }

    void OnOpenWindow(const Args&) override {
        std::string current = LanguageModel::GetLocale();
        Ferrunkit::DebugUtil::Log("locale = {0}", current);
        auto languages = LanguageModel::GetCfg();
        for (auto& language : languages) {
            // A current language that is listed but disabled gives way to English. This is stored
            // at once, without waiting for OK.
            if (language.LKey != current || language.IsEnabled) continue;
            current = "en";
            LanguageModel::SetLocale(current);
        }
        auto row = UIRoot::LoadTemplet("TarvikUI/Setting/Language");
        for (auto& language : languages) {
            if (!language.IsEnabled) continue;
            Node& made = row->MakeIn(*_content);
            made.Get<Label>("Text")->SetText(language.DisStr);
            // The code is captured by value, because the list of languages ends with this method
            // while the rows live on.
            BindClick(made, {this, [this, code = language.LKey](Node& clicked) { Select(clicked, code); }});
            // The locale is lowered but the key is not, so only a lower-case key can match. If no
            // row does, _code stays as it was, and while it is empty OK changes nothing.
            if (LowerCase(current) == language.LKey) Select(made, language.LKey);
        }
        StartRoutine(ShowSelected());
    }

    void Select(Node& row, const std::string& code) {
        // The old mark goes before the new one is set, so tapping the marked row again leaves it
        // marked.
        if (_selected) _selected->Find("Image")->SetActive(false);
        _selected = row;
        _code = code;
        row.Find("Image")->SetActive(true);
    }

    // Scrolls it into the middle, as soon as the rows have their places.
    Routine ShowSelected() {
        co_await Frames(1);
        if (_selected) _scroll->SetPosition(_scroll->PositionFor(*_selected, _selected->Area().Center()));
    }

    void OnOk() {
        AudioManager::PlaySound("sfx_ui_Common_ClickButton");
        CloseWindowWithinUIMgr(true);
        if (_code.empty() || _code == LocalizationManager::Instance().GetCurrentLocale()) return;
        // The choice goes both to the language model and to the running localisation, before home
        // is entered again.
        LanguageModel::SetLocale(_code);
        LocalizationManager::Instance().SetCurrentLocale(_code);
        UIManager::Instance().CloseWindow(UINameConst::Settings, true);
        if (auto& pool = EffectManager::Instance().MapPool) pool->ClearAll();  // its texts are in the old language
        ClientMgr::Instance().BeforeEnterHome();
    }

    void OnClose() {
        AudioManager::PlaySound("sfx_ui_Common_Cancel");
        CloseWindowWithinUIMgr(true);
    }

    Ref<ScrollRect> _scroll;
    Ref<Node> _content, _selected;
    std::string _code;
};
WINDOW_CLASS(ChooseLanguageController)

}  // namespace
