/*
 * Shows the player's thread with support and sends new messages. Opening fetches the thread
 * through ContactUsModel behind a spinner, and ShowThread rebuilds all bubbles from the result.
 * OnSend checks the input and hands it to the model; on success OnSent adds the one new bubble
 * without fetching the thread again. Both requests end their spinner through EndWaiting, whether
 * they succeed or fail.
 */
#include "services/support/ContactUsController.h"

#include <algorithm>

#include "app/core/DebugUtil.h"
#include "app/util/TextUtils.h"
#include "app/util/TimeUtils.h"
#include "engine/content/Template.h"
#include "engine/data/Utf.h"
#include "engine/ui/Layout.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LinkImageText.h"
#include "ui/texts/LocalizationManager.h"
#include "ui/window/UIManager.h"
#include "ui/window/WaitingManager.h"
#include "user_complain.pb.h"

WINDOW_CLASS(ContactUsController)

static constexpr float ThreadPatience = 10, SendPatience = 30;  // seconds

static void TellOfChat(const char* textKey) {
    CommonUtils::OpenCommonConfirmWindow({.DescString = Localized(textKey)});
}

// The spinner goes, whether or not the window is still there for the rest.
static Action EndWaiting(Action then = nullptr) {
    return [then] {
        WaitingManager::CloseWindow();
        then();
    };
}

void ContactUsController::Open() { UIManager::Instance().OpenWindow(Path); }

void ContactUsController::PrivateAwake() {
    _scroll = GetItem<ScrollRect>("Root/MidImage/Scroll View");
    _email = GetItem<InputField>("Root/mail/InputField");
    _message = GetItem<InputField>("Root/Bottom/InputField");
    _message->Shown = GetItem<Label>("Root/Bottom/InputField/Lines/Text");
    _message->MaxLength = MaxInputLength;
    _message->Changed.Add({this, &ContactUsController::OnTyped});
    // Changed hasn't fired yet at this point, so the length counter is written by hand, starting
    // at 0.
    OnTyped("");
    OnClick("Root/Bottom/SendButton", {this, &ContactUsController::OnSend});
    OnClick("Root/BGGroup/CloseButton", [this] {
        PlayCancelSound();
        Dismiss();
    });
}

void ContactUsController::OnOpenWindow(const Args&) {
    Appear();
    ReloadUi();
}

// --- The thread ------------------------------------------------------------------------------------------------------

void ContactUsController::ReloadUi() {
    WaitingManager::OpenWindow(ThreadPatience);
    // If fetching fails, just the spinner goes, and the bubbles and the red point stay as they
    // were.
    ContactUsModel::Instance().GetMessageList(EndWaiting({this, &ContactUsController::ShowThread}), EndWaiting());
    std::string address = ContactUsModel::GetSubscribeEmailAddress();
    if (!address.empty()) _email->SetText(std::move(address));
}

void ContactUsController::ShowThread() {
    // Destroyed at once, as the layout rebuild at the end would otherwise still count the old
    // bubbles.
    for (const Ref<Node>& former : _scroll->Content->Children()) former->DestroyNow();
    for (const auto& message : ContactUsModel::Instance().MessageList->messages()) AddCell(message);
    Tamberlo::RedPointCenter::Instance().Set("menu.set.contact_us", 0);
    GotoScrollviewEnd();
}

// A bubble is as wide as its text, up to the width that its template has.
static void FitBubble(Node& cell) {
    constexpr float Narrowest = 190;  // the time has to fit
    Node &bubble = *cell.Find("Image"), &text = *bubble.Find("Text");
    const Label& label = *text.Get<Label>();
    Vec2 needed = label.SizeFor(label.Text(), text.Size().X);
    // The change is measured against the template. With a text area of 400 by 30 and a text
    // needing 250 by 60, the width becomes 251, so the bubble gets 149 narrower and 30 taller. A
    // text needing 100 gets 190. The template's text must be at least 190 wide, or the clamp has
    // no valid range.
    Vec2 change = Vec2(std::clamp(needed.X + 1, Narrowest, text.Size().X), needed.Y) - text.Size();
    bubble.SetSize(bubble.Size() + change);
    // The cell keeps its width and follows the bubble in height alone, so that the list spaces the
    // messages correctly.
    cell.SetSize(cell.Size() + Vec2(0, change.Y));
}

void ContactUsController::AddCell(const ContactUsModel::Message& message) {
    bool isOwn = message.message_type() == ContactUsModel::Message::COMPLAIN;
    // Messages that are neither the player's own nor a reply get no bubble.
    if (!isOwn && message.message_type() != ContactUsModel::Message::REPLY) return;
    const char* templet = isOwn ? "TarvikUI/ContactUs/ContactUsItem2" : "TarvikUI/ContactUs/ContactUsItem";
    Node& cell = UIRoot::LoadTemplet(templet)->MakeIn(*_scroll->Content);
    Label& text = *cell.Get<Label>("Image/Text");
    if (isOwn) {
        // What the player typed is shown literally, so tags in it have no effect. Replies go
        // through LinkImageText, which also turns bare addresses into links.
        text.RichText = false;
        text.SetText(LinkImageText::Shortened(message.message()));
    } else {
        text.Host().Add<LinkImageText>().SetText(message.message(), LinkImageText::Links::AlsoBareAddresses);
    }
    // Counted in milliseconds, this is the start of that year's last day in UTC. Greater values
    // are cut to it before the conversion, and all up to it fit a double exactly.
    constexpr uint64_t LastDate = 253'402'214'400'000;  // of the year 9999
    auto time = double(std::min<uint64_t>(message.created_at(), LastDate));
    cell.Get<Label>("Image/Time")->SetText(Ferrunkit::Utils::GetTimeStampDateString(time));
    // Measures the label, so the text has to be set before.
    FitBubble(cell);
}

void ContactUsController::GotoScrollviewEnd() {
    // A bubble just added counts towards the hidden height only after a rebuild.
    Layout::Rebuild(*_scroll->Content);
    _scroll->Stop();
    // A thread that fits the view stays at the top; a longer one jumps to its end.
    if (_scroll->Hidden().Y > 0) _scroll->SetPosition({0, 0});
}

// --- Writing ---------------------------------------------------------------------------------------------------------

// Emoji and all else beyond the basic plane are refused.
void ContactUsController::OnTyped(const std::string& text) {
    std::u16string units = ToUtf16(text);
    auto isSurrogate = [](char16_t unit) { return unit >= 0xD800 && unit <= 0xDFFF; };
    // A character beyond the basic plane takes two units in UTF-16, such as D83D and DE00 for one
    // emoji, and both are erased. What is left has one unit per code point, which is what the
    // counter shows.
    if (std::erase_if(units, isSurrogate) > 0) return _message->SetText(ToUtf8(units));
    GetItem<Label>("Root/Bottom/Length")->SetText(Format("{0}/{1}", int(units.size()), MaxInputLength));
}

// Of more lines than there is room for, the last are seen.
void ContactUsController::Tick(float) {
    Label& lines = *_message->Shown;
    lines.Down = lines.PreferredSize().Y > lines.Host().Size().Y ? VerticalAlign::Bottom : VerticalAlign::Top;
}

void ContactUsController::OnSend() {
    PlayClickSound();
    const std::string& address = _email->Text();
    if (_message->Text().empty()) {
        Ferrunkit::DebugUtil::Log("消息不能为空");
        return TellOfChat("UI_contactus_panel_input_popup_text");
    }
    // The address is optional: an empty one passes, and only one that was filled in is checked.
    if (!address.empty() && !Ferrunkit::Utils::IsEmail(address)) {
        Ferrunkit::DebugUtil::Log("错误的邮箱");
        return TellOfChat("UI_contactus_panel_email_err_text");
    }
    // Only the first address is saved. A different one entered later goes out with its message but
    // doesn't replace the saved one.
    if (std::string(Save::Common().Email).empty()) Save::Common().Email = address;
    WaitingManager::OpenWindow(SendPatience);
    // The text stays in the field until OnSent clears it, so after a failure it can be sent again
    // without retyping.
    ContactUsModel::Instance().SenMyMessage(address, _message->Text(), EndWaiting({this, &ContactUsController::OnSent}),
                                            EndWaiting({this, [] { TellOfChat("UI_contactus_panel_send_err_text"); }}));
}

void ContactUsController::OnSent() {
    _message->SetText("");
    AddCell(*ContactUsModel::Instance().TempSendMessage);
    GotoScrollviewEnd();
}
