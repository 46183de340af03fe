#pragma once
#include "meta/levelui/LevelDialog.h"
#include "services/mail/HotelMailModel.h"

// The mailbox: the game's own mails on one tab, friends' gifts and wishes on the other.
class HotelFBMailBoxController : public LevelDialog {
public:
    static constexpr const char* Path = "TarvikUI/Mail/FBMailBox";
    using MailType = HotelMailModel::MailType;

    static void Open(MailType tab = MailType::System);

private:
    void PrivateAwake() override;
    void OnOpenWindow(const Args& args) override;
    void Listen(const char* event, MailType tab, void (HotelFBMailBoxController::*react)(const BaseEvent&));
    void SelectTab(MailType tab);
    void AskForNews();
    void Rebuild();
    void UpdateMessageMarks();
    void OnListed(const BaseEvent&);
    void OnTaken(const BaseEvent& event);
    void OnBindingChanged(const BaseEvent&);
    void OnConnect();

    MailType _tab = MailType::None;
    Ref<Node> _content;
    OrderedMap<std::string, Ref<Node>> _cells;  // by the id of mail or gift
};
