/*
 * Fills a reusable dialog from NoticeUIData and turns a tap on one of its buttons into the answer
 * to the question shown. PrivateAwake finds the parts and keeps the template's title, height and
 * text area, to which SetData returns when a question brings none of its own. SetData either shows
 * a question or puts it into _waiting; Answer runs the callback, then shows the next waiting
 * question or closes. The two are tied by _isAnswered, which SetData clears and Answer sets.
 */
#include "ui/notices/NoticeController.h"

#include <algorithm>

#include "app/core/BackKeyGuard.h"
#include "engine/content/Template.h"
#include "engine/ui/Layout.h"
#include "ui/common/CommonUtils.h"
#include "ui/sound/AudioManager.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UIManager.h"

WINDOW_CLASS(NoticeController)
WINDOW_CLASS_AT(NoticeController, UINotice::Path)
WINDOW_CLASS_AT(NoticeController, UINoticeDownload::Path)

static constexpr int HighSortingOrder = 9999;
static const char* const OkSound = "sfx_ui_Common_ClickButton";
static const char* const CancelSound = "sfx_ui_Common_Cancel";

static const Registered<BackKeyGuard> NAMELESS{
    {"a question waits", [] { return NoticeController::IsLockSystemBack(); }}};

bool NoticeController::IsLockSystemBack() {
    auto notice = UIManager::Instance().GetUIWindow<NoticeController>(Path);
    return notice && notice->_data.IsLockSystemBack;
}

void NoticeController::PrivateAwake() {
    _root = FindObj("Root");
    _height = _root->Size().Y;
    _textPlace = FindObj("Root/MiddleGroup")->Layout();
    _title = GetItem<Label>("Root/Title");
    _ownTitle = _title->Text();
    _description = GetItem<Label>("Root/MiddleGroup/Title");
    _okText = GetItem<Label>("Root/ButtonGroup/YesButton/Text");
    _cancelText = GetItem<Label>("Root/ButtonGroup/NoButton/Text");
    _closeButton =
        BindClick("Root/BGGroup/CloseButton", {this, [this](Node&) { Answer(nullptr, CancelSound); }}, nullptr, false);
    _cancelButton = BindClick("Root/ButtonGroup/NoButton",
                              {this, [this](Node&) { Answer(_data.CancelCallback, CancelSound); }}, nullptr, false);
    BindClick("Root/ButtonGroup/YesButton", {this, [this](Node&) { Answer(_data.OKCallback, OkSound); }}, nullptr,
              false);
}

void NoticeController::SetData(const NoticeUIData& data) {
    // A question waits only behind an unanswered one that locks the back key and has no close
    // button. On the first call _data still holds its defaults, which lock nothing, so that
    // question is shown at once.
    if (!_isAnswered && _data.IsLockSystemBack && !_data.HasCloseButton) {
        auto isSame = [&](const NoticeUIData& other) { return other.DescString == data.DescString; };
        // Questions count as the same by their text alone: a repeat of the one shown or of one
        // waiting is dropped along with its callbacks.
        if (!isSame(_data) && std::ranges::none_of(_waiting, isSame)) _waiting.push_back(data);
        return;
    }
    _data = data;
    _isAnswered = false;
    auto canvas = Host().Get<Canvas>();
    if (data.IsHighSortingOrder && canvas->Order() < HighSortingOrder) canvas->SetOrder(HighSortingOrder);
    _title->SetText(data.TitleString.empty() ? _ownTitle : data.TitleString);
    SetTerm(*_description, data.DescString);
    _closeButton->SetActive(data.HasCloseButton);
    _cancelButton->SetActive(data.HasCancelButton);
    _okText->SetText(data.OKButtonText.empty() ? Localized("UI_button_ok") : data.OKButtonText);
    _cancelText->SetText(data.CancelButtonText.empty() ? Localized("UI_button_no") : data.CancelButtonText);
    _cancelButton->Get<Image>()->SetSprite(data.CancelLeadsOn ? "UICommon/button_blue" : "UICommon/button_red");
    TextStyle style = _cancelText->Style();
    style.OutlineColor = NamedColor(data.CancelLeadsOn ? "blue-deep" : "coral-deep");
    _cancelText->SetStyle(style);
    ShowPicture();
    float height = data.Height > 0 ? data.Height : _height;
    // A Width of 1400 becomes 1280 and one of 300 becomes 500. The template's own height is held
    // to 400 to 750 as well.
    _root->SetSize({std::clamp(data.Width, 500.f, 1280.f), std::clamp(height, 400.f, 750.f)});
    if (auto scroll = _root->Get<ScrollRect>("MiddleGroup")) {  // a long text begins at its top
        // The layout is rebuilt first, so that the scroll position is applied to the new text's
        // size and not to the last one's.
        Layout::Rebuild(scroll->Host());
        scroll->SetPosition({0, 1});
    }
}

void NoticeController::ShowPicture() {
    Image& picture = *GetItem<Image>("Root/Picture");
    Node& text = *FindObj("Root/MiddleGroup");
    picture.Host().SetActive(!_data.Picture.empty());
    // The last question may have had a picture and moved the text, so the template's area is put
    // back before anything else is decided.
    text.SetLayout(_textPlace);
    if (_data.Picture.empty()) return;
    picture.SetSprite(_data.Picture);
    constexpr float side = 44, below = 140, above = 226;
    text.Fill(side, below, side, above);
}

static Ref<NoticeController> OpenNotice(const char* path, const NoticeUIData& data, UIWindowType type) {
    auto window = UIManager::Instance().OpenWindow<NoticeController>(path, type);
    // If no window opens, the data is dropped and the caller gets null.
    if (window) window->SetData(data);
    return window;
}

Ref<NoticeController> UINotice::Open(const NoticeUIData& data, UIWindowType type) {
    return OpenNotice(Path, data, type);
}
Ref<NoticeController> UINoticeDownload::Open(const NoticeUIData& data, UIWindowType type) {
    return OpenNotice(Path, data, type);
}

void NoticeController::OnOpenWindow(const Args&) {
    CommonUtils::TweenOpen(_root);
    CommonUtils::SetUIBgTheme(FindObj("Root/BGGroup"));
}

// The callback is taken by value because it may call SetData, which overwrites the _data it came
// from.
void NoticeController::Answer(Action callback, const char* sound) {
    // The first tap counts; more taps while the closing tween runs find the flag set and do
    // nothing.
    if (std::exchange(_isAnswered, true)) return;  // it is closing
    AudioManager::PlaySound(sound);
    callback();
    if (!_isAnswered) return;  // the next question came with the answer
    if (!_waiting.empty()) {
        // The flag is still set here, so SetData shows this question and doesn't queue it again.
        // It reads the entry by reference, so the entry may be removed only afterwards.
        SetData(_waiting.front());
        return _waiting.pop_front();
    }
    if (_data.NoTweenClose) return CloseWindowWithinUIMgr(true);
    CommonUtils::TweenClose(_root, {this, [this] { CloseWindowWithinUIMgr(true); }}, true);
}
