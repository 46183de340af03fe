#pragma once

// Whether the player has agreed to the terms and the privacy policy.
class PrivacyModel {
public:
    static bool ShouldShowPrivacy();
    static void TryToShowPrivacy();
    static void SetPrivacyAgreed(bool agreed);  // the player isn't asked again on this device
};
