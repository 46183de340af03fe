/*
 * Reads numbers from the cheat panel's text fields and shows results in windows. Bad input throws
 * CheatRefused, so a cheat should read its fields before it changes anything.
 */
#include "ui/cheats/Cheat.h"

#include <cmath>

#include "engine/data/Text.h"
#include "ui/common/CommonUtils.h"
#include "ui/notices/NoticeController.h"

template <class T>
static T ReadField(const std::string& text, int field, const char* wanted) {
    // A value that parses but is infinite or not a number is refused too.
    if (auto value = ToNumber<T>(text); value && std::isfinite(*value)) return *value;
    throw CheatRefused(Format("Field {0} must hold {1}.", field, wanted));
}

int CheatInput::Number(int field) const { return ReadField<int>(Text(field), field, "a whole number"); }
float CheatInput::Decimal(int field) const { return ReadField<float>(Text(field), field, "a number"); }

// With a default of 5, an empty field gives 5, "3" gives 3 and "-1" is refused.
int CheatInput::CountOr(int ifEmpty, int field) const {
    int count = NumberOr(ifEmpty, field);
    if (count < 0) throw CheatRefused(Format("Field {0} must not be below 0.", field));
    return count;
}

void CheatMessage(const std::string& text, const std::string& title) {
    CommonUtils::OpenCommonConfirmWindow({.TitleString = title, .DescString = text});
}

void CheatReport(const std::string& text, float width) { UINotice::Open({.DescString = text, .Width = width}); }
