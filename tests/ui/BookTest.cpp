/*
 * Drives a FlipPageEffect by calls and by a finger, and reads the result from the faces that are
 * switched on. Open at paper n, the book shows the back of paper n - 1 on the left and the front
 * of paper n on the right. Book builds the papers, counts the finished turns and keeps all faces
 * in one list, front before back, so that paper i has entries 2i and 2i + 1. Time passes only
 * through Run and Frames, which lets the tests stop in the middle of a turn.
 */
#include "GameWindows.h"
#include "ui/figures/FlipPageEffect.h"

namespace {

// A book of 800 x 500 in the middle of the screen, with eight papers whose faces are named f0, b0, f1, b1...
struct Book : GameWindows {
    FlipPageEffect& Pages;
    std::vector<Ref<Node>> Faces;
    int Flips = 0;

    explicit Book(int open, bool transparent = false) : Pages(Make()) {
        std::vector<Paper> papers;
        for (int i = 0; i < 8; ++i) {
            for (const char* side : {"f", "b"}) {
                Node& face = Pages.Host().AddChild(side + std::to_string(i));
                face.SetSize({400, 500});
                face.Add<Image>();
                Faces.push_back(face);
            }
            papers.push_back({Faces[Faces.size() - 2], Faces.back()});
        }
        Pages.PageFlipTime = 0.4f;
        Pages.StartFlippingPaper = 1;
        Pages.EndFlippingPaper = 7;
        Pages.HasTransparentPages = transparent;
        Pages.OnFlip.Add({&Pages, [this] { ++Flips; }});
        Pages.Init(std::move(papers), open);
    }
    // Runs while the members are still being set up, after the base GameWindows but before Faces
    // exists, so it is static and touches no member.
    static FlipPageEffect& Make() {
        auto book = Template::Parse("<Book size='800 500' style='book'/>", "book");
        return *book->MakeIn(*UIRoot::Instance().mRoot).Get<FlipPageEffect>();
    }
    // Goes by the order of the papers and not by where the faces lie, and puts a blank after each
    // name, the last one too.
    std::string Seen() {
        std::string seen;
        for (auto& face : Faces) seen += face->IsOn() ? face->Name + " " : "";
        return seen;
    }
    // A finger takes the corner of a page, pulls it to there, and lets go.
    void Drag(float from, float to) {
        // The binding is at 667 and each page is 400 wide, so 390 is just inside the outer edge of
        // the right page and -390 of the left one. The second of running between move and release
        // gives the page time to follow the finger.
        Input::Instance().Press({667 + from, 130});
        Frames(2);
        Input::Instance().Move({667 + to, 130});
        Run(1);
        Input::Instance().Release();
        Frames(2);
    }
};

}  // namespace

TEST_CASE("pages turn by themselves, one or many in one turn") {
    // Turning is what is seen halfway. From 2 to 7 a single leaf turns, with f2 on one side and b6
    // on the other, and the papers between them stay hidden.
    struct {
        int From, To;
        const char *Turning, *After;
    } cases[] = {
        {2, 3, "b1 f2 b2 f3 ", "b2 f3 "}, {3, 2, "b1 f2 b2 f3 ", "b1 f2 "}, {2, 7, "b1 f2 b6 f7 ", "b6 f7 "},
        {7, 2, "b1 f2 b6 f7 ", "b1 f2 "}, {2, 2, "b1 f2 ", "b1 f2 "},  // open already
        {2, 0, "b1 f2 ", "b1 f2 "},                                    // before the first that turns
        {2, 8, "b1 f2 ", "b1 f2 "},
    };
    for (auto& [from, to, turning, after] : cases) {
        CAPTURE(from);
        CAPTURE(to);
        Book book(from);
        // Both texts are the same just where nothing is to turn.
        bool turns = std::string(turning) != after;
        book.Pages.FlipToPage(to);
        // Half of the PageFlipTime of 0.4; the 0.3 further down carry the page past its end.
        book.Run(0.2);
        CHECK(book.Seen() == turning);
        CHECK(book.Pages.IsPageFlipping() == turns);
        book.Pages.FlipRightPage();  // ignored while a page turns
        // In a book that stands still the call above may begin a turn of its own, so the rest
        // holds only for those that were turning.
        if (!turns) continue;
        book.Run(0.3);
        CHECK(book.Seen() == after);
        CHECK(book.Pages.CurrentPaper() == to);
        CHECK(book.Flips == 1);
    }
    Book book(7, true);
    book.Pages.FlipRightPage();
    CHECK_FALSE(book.Pages.IsPageFlipping());
    // With transparent pages the whole stacks stay on, as they shine through: the backs of all
    // turned papers on the left, the fronts of all others on the right.
    CHECK(book.Seen() == "b0 b1 b2 b3 b4 b5 b6 f7 ");
    book.Pages.SetCurrentPaper(1);
    CHECK(book.Seen() == "b0 f1 f2 f3 f4 f5 f6 f7 ");
    book.Pages.FlipLeftPage();
    CHECK_FALSE(book.Pages.IsPageFlipping());
}

TEST_CASE("a page that is let go turns to the side that is nearer") {
    // From and To are measured from the binding, so the sign of To decides where the page lands.
    // Two cases go to the limits: paper 0 lies before StartFlippingPaper and can't be turned back,
    // and turning paper 7, the last one, leads to 8.
    struct {
        int Open;
        float From, To;
        int Then;
    } cases[] = {{2, 390, -20, 3},  {2, 390, 60, 2},   {2, -390, 20, 1},
                 {2, -390, -60, 2}, {1, -390, 200, 1}, {7, 390, -200, 8}};
    for (auto& [open, from, to, then] : cases) {
        CAPTURE(open);
        CAPTURE(to);
        Book book(open);
        book.Drag(from, to);
        // A turn is counted when the page has landed, not when it is let go, and a page that falls
        // back isn't counted.
        CHECK(book.Flips == 0);
        book.Run(0.4);
        CHECK(book.Pages.CurrentPaper() == then);
        CHECK(book.Flips == (open != then));
        // At 8 there is no paper left for the right side, so only the back of the last one is
        // seen.
        std::string seen = then == 8 ? "b7 " : "b" + std::to_string(then - 1) + " f" + std::to_string(then) + " ";
        CHECK(book.Seen() == seen);
    }
    Book book(2);
    book.Pages.Interactable = false;
    book.Drag(390, -200);
    CHECK(book.Seen() == "b1 f2 ");
}

TEST_CASE("a page never leaves its binding, however far it is pulled") {
    Book book(2);
    Input::Instance().Press({1050, 130});
    book.Frames(1);
    for (Vec2 finger : {Vec2(1300, 700), Vec2(20, 740), Vec2(667, 5), Vec2(1067, 125), Vec2(300, 20)}) {
        CAPTURE(finger.X);
        Input::Instance().Move(finger);
        book.Run(1.5);
        // Entry 5 is 2 x 2 + 1, the back of paper 2.
        Node& page = *book.Faces[5];  // the back of the page that turns: its corner by the binding is that of the fold
        Node& panel = *book.Pages.Host().Find("BookPanel");
        Vec2 corner = panel.ToLocal(page.Position()).Flat();
        // Paper doesn't stretch: the pulled corner stays within the page's width of 400 from the
        // near end of the binding, and within the diagonal, about 640, from the far end. The half
        // point is for rounding.
        CHECK(Distance(corner, Vec2(0, -250)) <= 400.5f);
        CHECK(Distance(corner, Vec2(0, 250)) <= Vec2(400, 500).Length() + 0.5f);
        // The plane that cuts the page at its fold must not cross the binding to the left side.
        CHECK(panel.ToLocal(panel.Find("ClippingPlane")->Position()).X >= 0);
        CHECK(page.WorldScale().X == doctest::Approx(panel.WorldScale().X));
    }
}
