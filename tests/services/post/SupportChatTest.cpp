#include "TestTexts.h"
#include "save/StorageManager.h"
#include "services/TestPhone.h"
#include "services/post/TestPost.h"
#include "services/support/ContactUsController.h"
#include "ui/notices/NoticeController.h"
#include "ui/redpoints/RedPointCenter.h"
#include "ui/texts/LinkImageText.h"
#include "ui/texts/LocalizationManager.h"

namespace {

struct Chat : TestPost {
    using TestPost::TestPost;
    void Open() {
        ContactUsController::Open();
        WaitForSpinner();
        Run(0.6);
    }
    InputField& Field(const char* path) const { return *Find(path)->Get<InputField>(); }
    void Type(const char* field, const std::string& text) {
        Field(field).SetText("");
        Click(field);
        Input::Instance().Type(text);
        Frames(2);
    }
    void Send() {
        Click("SendButton");
        WaitForSpinner();
    }
    bool DismissesNotice() {
        Run(0.2);
        return UIManager::Instance().CloseWindow(NoticeController::Path, true);
    }
    std::string LastSaid() const { return Rows().back()->Get<Label>("Image/Text")->Text(); }
};
constexpr const char *MessageField = "Bottom/InputField", *AddressField = "mail/InputField";

bool HasSupportBadge() { return Tamberlo::RedPointCenter::Instance().Get("menu.set.contact_us") > 0; }

}  // namespace

TEST_CASE("the player writes to support from the settings, and finds the answer later") {
    Chat game(EachServer());
    game.ClickInMenu("IntegrationUI/Set");
    game.Click("ContactButton");
    game.WaitForSpinner();
    CHECK(game.Rows().size() == 1);
    game.Picture("chat_new");
    game.Type(AddressField, "first@example.org");
    game.Type(MessageField, "My <b>piano</b> 🎹has gone");
    game.Send();
    CHECK(game.Rows().size() == 2);
    CHECK(game.LastSaid() == "My <b>piano</b> has gone");
    CHECK(game.Field(MessageField).Text() == "");
    game.Type(AddressField, "second@example.org");
    game.Type(MessageField, "And the cat");
    game.Send();

    game.Restart();
    game.WaitForHome();
    CHECK(game.WaitUntil(HasSupportBadge));
    game.Open();
    CHECK_FALSE(HasSupportBadge());
    CHECK(game.Rows().size() == 5);
    CHECK(game.LastSaid().starts_with("Thank you"));
    CHECK(game.Field(AddressField).Text() == "first@example.org");
    CHECK(game.Find("Scroll View")->Get<ScrollRect>()->Position().Y == doctest::Approx(0));
    game.Picture("chat");
}

TEST_CASE("support speaks the player's language") {
    Chat game(EachServer());
    LocalizationManager::Instance().SetCurrentLocale("de");
    Save::Common().Locale = "de";
    uint64_t version = StorageManager::Instance().LocalVersion();
    SaveState::Instance().SyncForceRemote = true;
    REQUIRE(game.WaitUntil([&] { return StorageManager::Instance().RemoteVersionACK() >= version; }));
    game.Open();
    CHECK(game.LastSaid().starts_with("Hallo!"));
    game.Picture("chat_german");
}

TEST_CASE("what can't be sent is refused with a word, and stays in its field") {
    Chat game;
    game.Open();
    game.Send();
    CHECK(game.DismissesNotice());
    std::string words;
    while (words.size() < 3000) words += "ä word ";
    game.Type(MessageField, words);
    CHECK(game.Text("Length") == "2000/2000");
    game.Type(AddressField, "nobody@");
    game.Picture("chat_long");
    game.Send();
    CHECK(game.DismissesNotice());
    CHECK(std::string(Save::Common().Email) == "");

    game.Type(AddressField, "");
    game.SetOnline(false);
    game.Send();
    CHECK(game.DismissesNotice());
    CHECK(game.Rows().size() == 1);
    CHECK(game.Text("Length") == "2000/2000");

    game.SetOnline(true);
    game.Click("SendButton");
    UIManager::Instance().CloseWindow(ContactUsController::Path, true);  // before the answer
    game.Run(1);
    CHECK_FALSE(WaitingManager::IsOpening());
}

TEST_CASE("web addresses in support's answers are links") {
    Chat game;
    TestTexts texts;
    texts["server/support"] = R"({"welcome": "https://help.example.org/faq?topic=stars"})";
    TestPhone& phone = TestPhone::Use();
    game.Open();
    game.Click("ContactUsItem/Image/Text");
    CHECK(phone.Pages == std::vector<std::string>{"https://help.example.org/faq?topic=stars"});

    struct {
        std::string Text;
        std::vector<std::string> Links;
    } cases[] = {
        {"See http://a.org, or http://a.org.", {"http://a.org", "http://a.org"}},
        {"(https://bücher.example/größe-1/x.html?a=1&b=%20) ok", {"https://bücher.example/größe-1/x.html?a=1&b=%20"}},
        {"http://localhost http:// https://.org ftp://a.org", {}},
        {"<a href=\"https://a.org\">https://b.org</a> <a href=javascript:x()>here</a>", {"https://a.org"}},
        {"<a href=https://open", {}},
    };
    LinkImageText& answer = *game.Find("ContactUsItem/Image/Text")->Get<LinkImageText>();
    for (auto& one : cases) {
        CAPTURE(one.Text);
        answer.SetText(one.Text, LinkImageText::Links::AlsoBareAddresses);
        CHECK(answer.Addresses() == one.Links);
    }
    answer.SetText("http://a.org/" + std::string(200'000, 'a'), LinkImageText::Links::AlsoBareAddresses);
    CHECK(answer.Host().Get<Label>()->Text().size() < 10'000);
}
