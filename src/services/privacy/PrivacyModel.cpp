/*
 * Decides whether to ask for agreement, from a mark on the device and a flag in the save; either
 * one is enough to stay quiet.
 */
#include "services/privacy/PrivacyModel.h"

#include "engine/data/Preferences.h"
#include "save/Save.h"
#include "ui/window/UIManager.h"

static const char* const s_key = "GDPR";

static Saved<bool>& Agreed() { return Save::Hotel().Privacy_agreed; }

bool PrivacyModel::ShouldShowPrivacy() { return !Preferences::Instance().Has(s_key) && !Agreed(); }

void PrivacyModel::TryToShowPrivacy() {
    if (ShouldShowPrivacy()) UIManager::Instance().OpenWindow("PrivacyPolicy/PrivacyPolicy", UIWindowType::Normal);
}

void PrivacyModel::SetPrivacyAgreed(bool agreed) {
    // Set even when agreed is false.
    Preferences::Instance().SetInt(s_key, 1);
    Agreed() = agreed;
}
