#pragma once
#include "meta/levelui/LevelDialog.h"
#include "services/mail/HotelMailModel.h"

// One mail to read: its picture, text and rewards, and the button that claims them.
class HotelMailController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/Mail/Mail";

    static void Open(const std::string& mailId, UIWindowType type);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void ShowRemainingTime();
    void ShowPicture();
    void ShowRewards();
    void ShowButtons();
    void FitToLetter();
    bool IsToBeClaimed() const;
    void OnOk();
    void OnGoTo();

    HotelMailModel::SystemMail _mail;  // without a Mail when the list didn't have it
    bool _isClaiming = false;
};
