#pragma once
#include "meta/levelui/LevelDialog.h"
#include "services/support/ContactUsModel.h"

// The talk with support. It is fetched at each opening: an answer that comes meanwhile is seen at the next.
class ContactUsController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/ContactUs/ContactUs";
    static constexpr int MaxInputLength = 2000;

    static void Open();

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args&) override;
    void Tick(float) override;
    void ReloadUi();
    void ShowThread();
    void AddCell(const ContactUsModel::Message& message);
    void GotoScrollviewEnd();
    void OnTyped(const std::string& text);
    void OnSend();
    void OnSent();

    Ref<ScrollRect> _scroll;
    Ref<InputField> _message, _email;
};
