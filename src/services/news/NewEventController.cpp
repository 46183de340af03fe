#include <chrono>
#include <cstdio>
#include <optional>

#include "app/platform/PlatformBridge.h"
#include "app/platform/Settings.h"
#include "engine/data/Text.h"
#include "engine/ui/Graphic.h"
#include "meta/home/UIMainGroupController.h"
#include "meta/levelui/LevelDialog.h"
#include "net/APIManager.h"
#include "others.pb.h"
#include "services/news/NewEventModel.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"
#include "ui/window/UINameConst.h"

namespace {

using Ferrunkit::Network::API::APIManager;
using Ferrunkit::Network::API::Protocol::Announcement;

// "2027-03-01 18:00:00" in UTC, as milliseconds since 1970. Slashes do too, and the time may end early.
std::optional<int64_t> ReadMoment(const std::string& text) {
    using namespace std::chrono;
    int y = 0, m = 0, d = 0, h = 0, min = 0, s = 0;
    if (std::sscanf(text.c_str(), "%4d%*[-/]%2d%*[-/]%2d%*[ T]%2d:%2d:%2d", &y, &m, &d, &h, &min, &s) < 3) return {};
    year_month_day date = year(y) / m / d;
    if (!date.ok()) return {};
    return milliseconds(sys_days(date).time_since_epoch() + hours(h) + minutes(min) + seconds(s)).count();
}

// Which text an announcement has, and the moment that it counts down to.
struct AnnouncedNews {
    int Kind = Announcement::CUSTOMIZE;
    std::optional<int64_t> Begins;
};

// A text of its own may stand for a standard one and a date: "2|2027-03-01 18:00".
AnnouncedNews NewsOf(const Announcement& announcement) {
    const std::string& text = announcement.msg_text();
    size_t bar = text.find('|');
    if (announcement.msg_type() != Announcement::CUSTOMIZE || bar == text.npos) return {announcement.msg_type(), {}};
    auto kind = ToNumber<int>(text.substr(0, bar));
    return kind ? AnnouncedNews{*kind, ReadMoment(text.substr(bar + 1))} : AnnouncedNews();
}

const char* StandardTextOf(int kind) {
    switch (kind) {
        case Announcement::NEW_RESTAURANT: return "UI_game_announcement_new_map_msg";
        case Announcement::NEW_EVENT: return "UI_game_announcement_new_event_msg";
        case Announcement::NEW_FEATURE: return "UI_game_announcement_new_feature_msg";
        default: return "";  // the template's stays
    }
}

// Days and hours; never less than one hour.
std::string GetTimeStr(int64_t milliseconds) {
    if (milliseconds < 1) return "";
    int64_t hours = milliseconds / 3'600'000, days = hours / 24;
    std::string text = Localized("UI_game_announcement_new_event_msg_countDown");
    if (days > 0) text += std::to_string(days) + Localized("UI_common_time_d");
    return text + std::to_string(std::max<int64_t>(hours % 24, 1)) + Localized("UI_common_time_h");
}

// An announcement of the server: its picture, a line of text, and the way to the game's page in the store.
class NewEventController : public UIWindow {
    void PrivateAwake() override {
        BindClick("NewEvent/UI_UP/AgreeButton", {this, &NewEventController::OnClickButton}, nullptr, false);
        BindClick("NewEvent/UI_TOP/close", {this, &NewEventController::OnClickCloseButton}, nullptr, false);
        // Without a page of the game's there is nothing to look at.
        if (ConfigurationController::Instance().UpdateUrl.empty())
            SetTerm(*GetItem<Label>("NewEvent/UI_UP/AgreeButton/Text"), "UI_button_ok");
        ReloadFromData();
    }

    void OnOpenWindow(const Args&) override {
        UIMainGroupController::TryAnimShow();
        CommonUtils::TweenOpen(FindObj("NewEvent"));
    }

    void OnDestroy() override {
        UIWindow::OnDestroy();
        if (!NewEventModel::HasInstance() || !APIManager::HasInstance()) return;  // the game ends
        NewEventModel::Instance().LastPopWindowTime = int64_t(APIManager::Instance().GetServerTime());
    }

    std::vector<std::string> TaskCheckNameList() const override { return {NewEventModel::TaskName}; }

    void ReloadFromData() {
        const NewEventModel& model = NewEventModel::Instance();
        if (TexturePtr picture = model.GetImageTexture2D()) {
            GetItem<Image>("NewEvent/Image3")->SetSprite(Sprite::Whole(picture));
        }
        AnnouncedNews news = model.Data ? NewsOf(*model.Data) : AnnouncedNews{Announcement::NEW_FEATURE, {}};
        int64_t timeLeft = news.Begins ? *news.Begins - int64_t(APIManager::Instance().GetServerTime()) : 0;
        GetItem<Label>("NewEvent/Image3/TimeText")->SetText(GetTimeStr(timeLeft));
        FindObj("NewEvent/Image3/TimeBG")->SetActive(timeLeft > 0);

        bool hasOwnText = news.Kind == Announcement::CUSTOMIZE;
        Label& standard = *GetItem<Label>("NewEvent/UI_TEXT/Text1");
        Label& own = *GetItem<Label>("NewEvent/UI_TEXT/Text2");
        standard.Host().SetActive(!hasOwnText);
        own.Host().SetActive(hasOwnText);
        SetTerm(standard, StandardTextOf(news.Kind));
        own.SetText(model.GetCustomizeMsg());
    }

    void OnClickButton() {
        Ferrunkit::PlatformBridge::Instance().OpenPage(ConfigurationController::Instance().UpdateUrl);
        CloseWindowWithinUIMgr(true);
        PlayCancelSound();
    }

    void OnClickCloseButton() {
        PlayCancelSound();
        EnableMask(true);
        CommonUtils::TweenClose(FindObj("NewEvent"), {this, [this] { CloseWindowWithinUIMgr(true); }}, true);
    }
};
WINDOW_CLASS(NewEventController)

}  // namespace
