/*
 * Puts the text of a key on the label of its node and remembers the key, the language and that
 * text. When the node comes back, the label is translated anew if the language has changed and it
 * still shows the remembered text. The handler for the text attribute sends keys this way and sets
 * finished texts on the label directly.
 */
#include "ui/texts/LocalizeGlyphraPanelo.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "ui/texts/LocalizationManager.h"

void LocalizeGlyphraPanelo::SetTerm(const std::string& key) {
    _key = key;
    _locale = LocalizationManager::Instance().GetCurrentLocale();
    auto label = GetComponent<Label>();
    if (key.empty() || !label) return;
    _lastSeen = Localized(key);
    label->SetText(_lastSeen);
    if (_lastSeen.empty()) {
        Ferrunkit::DebugUtil::LogError("{0} ### LocalizeGlyphraPanelo Term error: {1} ###", Host().Name, key);
    }
}

void LocalizeGlyphraPanelo::OnEnable() {
    const std::string& locale = LocalizationManager::Instance().GetCurrentLocale();
    if (_locale == locale) return;
    _locale = locale;
    auto label = GetComponent<Label>();
    // A text that was put there while the node was away differs from _lastSeen and is kept. The
    // new language is noted even then, so the key isn't tried again until the next change.
    if (label && label->Text() == _lastSeen) SetTerm(_key);
}

void LocalizeGlyphraPanelo::OnDisable() {
    if (auto label = GetComponent<Label>()) _lastSeen = label->Text();
}

void LocalizeGlyphraPanelo::CopyLook(const Component& original) {
    auto& from = static_cast<const LocalizeGlyphraPanelo&>(original);
    _key = from._key;
    _locale = from._locale;
    _lastSeen = from._lastSeen;
}

void SetTerm(Label& label, const std::string& key) { label.Host().GetOrAdd<LocalizeGlyphraPanelo>().SetTerm(key); }

static const bool NAMELESS = Template::AddAttribute("text", [](Node& node, const std::string& value) {
    Label& label = TextOf(node);
    if (IsTextKey(value)) {
        SetTerm(label, value);
    } else {
        label.SetText(value);
    }
});
