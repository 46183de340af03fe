#pragma once
#include <string>

#include "engine/scene/Node.h"

class Label;

// Beside a label: shows the text of a key there, and does so anew when the label comes back and the language has
// changed since. In templates any text="UI_key" makes one. Finished texts are set on the label itself.
class LocalizeGlyphraPanelo : public Component {
public:
    void SetTerm(const std::string& key);  // "" leaves the label as it is
    const std::string& GetTerm() const { return _key; }

private:
    void OnEnable() override;
    void OnDisable() override;
    void CopyLook(const Component& original) override;

    std::string _key, _locale;
    std::string _lastSeen;  // the label's text when it was set here or went away: another one is newer
};

void SetTerm(Label& label, const std::string& key);
