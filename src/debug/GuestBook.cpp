// A book to leaf through: how its pages are made, and how they turn.
#include "engine/ui/Graphic.h"
#include "ui/common/CommonUtils.h"
#include "ui/widgets/FlipPageEffect.h"
#include "ui/window/UIManager.h"

namespace {

class GuestBookController : public UIWindowController {
    void PrivateAwake() override {
        _root = GetItem("Root");
        _book = GetItem<FlipPageEffect>("Root/Book");
        _page = GetItem("Page");
        BindClick("Root/CloseButton", {this, [this](Node&) { CloseWindowWithinUIMgr(true); }});
        BindClick("Root/BackButton", {this, [this](Node&) { _book->FlipLeftPage(); }});
        BindClick("Root/NextButton", {this, [this](Node&) { _book->FlipRightPage(); }});

        static const char* const pages[][3] = {
            {"Our guest book", "pic_hotel", "Leaf through it with the buttons, or drag a corner."},
            {"Anna", "pic_thumb_up", "The best towels I have ever seen."},
            {"The Olives", "pic_friends", "We came for a night and stayed for a week."},
            {"Captain Fig", "pic_trophy", "A steady house in any weather."},
            {"Juniper", "pic_album", "The cake! I took a picture of each piece."},
            {"Doctor Pepper", "pic_mail", "I have written to all my friends."},
            {"Basil", "pic_gift", "Somebody left a present on my pillow."},
            {"The end", "pic_home", "Come again soon."},
        };
        std::vector<Paper> papers;
        for (int i = 0; i < 4; ++i)
            papers.push_back({MakePage(i * 2, pages[i * 2]), MakePage(i * 2 + 1, pages[i * 2 + 1])});
        _book->PageFlipTime = 0.6f;
        _book->EndFlippingPaper = 3;
        _book->Init(std::move(papers), 1);
    }

    void OnOpenWindow(const Args&) override { CommonUtils::TweenOpen(_root); }

    Ref<Node> MakePage(int number, const char* const (&says)[3]) {
        Node& page = _page->CopyTo(_book->Host());
        page.Get<Label>("Title")->SetText(says[0]);
        page.Get<Image>("Picture")->SetSprite(std::string("UICommon/") + says[1]);
        page.Get<Label>("Text")->SetText(says[2]);
        page.Get<Label>("Number")->SetText(std::to_string(number + 1));
        return page;
    }

    Ref<Node> _root, _page;
    Ref<FlipPageEffect> _book;
};
WINDOW_CLASS(GuestBookController)

}  // namespace
