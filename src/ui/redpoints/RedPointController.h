#pragma once
#include "app/buses/EventDispatcher.h"
#include "engine/ui/Graphic.h"
#include "ui/redpoints/RedPointCenter.h"

namespace Tamberlo {

// Shows a badge object while its key's value is above 0, and the number where it has a label.
class RedPoint : public Component {
public:
    std::string RedPointKey;
    Ref<Label> NumText;

protected:
    bool Bind();  // false, with a word in the log, when there is no such key
    void Listen();
    void ShowValue();
    int Value() const { return _node ? _node->Value : 0; }
    void CopyLook(const Component& original) override;

private:
    void OnValueChange(const BaseEvent& event);
    RedPointConfig* _node = nullptr;
};

// The badge of a button. It binds when it starts, and tells home's entrance area whether it is lit.
class RedPointController : public RedPoint {
public:
    void SetData(std::string redPointKey, Ref<Label> numText = nullptr);

private:
    void OnEnable() override;
    void OnDisable() override;
    void OnStart() override;
    void TellHome(bool lit);
};

// The badge of a cell that is used again for other keys.
class RedPointComponent : public RedPoint {
public:
    void SetData(std::string redPointKey, Ref<Label> numText = nullptr);
};

}  // namespace Tamberlo
