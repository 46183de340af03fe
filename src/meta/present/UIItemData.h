#pragma once
#include "engine/ui/Graphic.h"
#include "player/wallet/ItemData.h"

// Shows an item in a cell that has an icon, and perhaps its name and a count.
class UIItemData {
public:
    enum class ValueTextFormat { OnlyNumber, PlusNumber, MultiNumber };  // "5", "+ 5", "x 5"

    UIItemData(const Node& cell, std::string_view icon, std::string_view name = "", std::string_view value = "");

    // The count is red when the player has less than that.
    void SetData(const ItemData& item, ValueTextFormat format, bool setPicture, bool redIfLacking);
    const ItemData& Data() const { return _data; }
    Ref<Node> GetImage() const { return _icon ? Ref<Node>(_icon->Host()) : nullptr; }
    Ref<Label> GetValueText() const { return _value; }

private:
    ItemData _data;
    Ref<Image> _icon;
    Ref<Label> _name, _value;
    Color _defaultTextColor;
};
