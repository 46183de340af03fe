/*
 * Draws five stars and redraws the window for each tap, starting from none at every opening. Show
 * is the one place that sets what is visible, so the count lives only in the lit stars and no
 * field has to be kept in step.
 */
#include "services/review/StoreReview.h"

#include "engine/ui/Graphic.h"
#include "ui/texts/LocalizationManager.h"

WINDOW_CLASS_AT(StoreReview, StoreReview::Path)

static constexpr int MostStars = 5, GoodStars = 4;

static std::string StarPath(int star) { return Format("Root/Stars/Star{0}", star); }

void StoreReview::PrivateAwake() {
    for (int star = 1; star <= MostStars; ++star) {
        OnClick(StarPath(star), [this, star] {
            PlayClickSound();
            Show(star);
        });
    }
    for (const char* button : {"Root/OKButton", "Root/BGGroup/CloseButton"}) {
        OnClick(button, [this] {
            PlayClickSound();
            Dismiss();
        });
    }
}

void StoreReview::OnOpenWindow(const Args&) {
    LeaveGame();
    Show(0);
}

void StoreReview::Show(int stars) {
    for (int star = 1; star <= MostStars; ++star) FindObj(StarPath(star) + "/Lit")->SetActive(star <= stars);
    // 3 stars give UI_review_few and 4 give UI_review_many. 0 is tested first, as it lies below
    // GoodStars too.
    const char* words = stars == 0 ? "UI_review_question" : stars < GoodStars ? "UI_review_few" : "UI_review_many";
    GetItem<Label>("Root/Text")->SetText(Localized(words));
    FindObj("Root/OKButton")->SetActive(stars > 0);
    FindObj("Root/Hint")->SetActive(stars == 0);
}
