#include "meta/present/UIItemData.h"

#include "player/wallet/UserData.h"
#include "ui/common/EColor.h"

using Gameplay::UserData;

UIItemData::UIItemData(const Node& cell, std::string_view icon, std::string_view name, std::string_view value)
    : _icon(cell.Get<Image>(icon)) {
    if (!name.empty()) _name = cell.Get<Label>(name);
    if (!value.empty()) _value = cell.Get<Label>(value);
    if (_value) _defaultTextColor = _value->Tint;
}

void UIItemData::SetData(const ItemData& item, ValueTextFormat format, bool setPicture, bool redIfLacking) {
    _data = item;
    if (_icon && setPicture) _icon->SetSprite(UserData::GetResourceIcon(item.Id));
    if (_name) _name->SetText(UserData::GetResourceName(item.Id));
    if (!_value) return;
    const char* sign = format == ValueTextFormat::OnlyNumber ? "" : format == ValueTextFormat::PlusNumber ? "+ " : "x ";
    _value->SetText(sign + item.GetValueTextFormat());
    _value->SetColor(redIfLacking && UserData::GetRes(item.Id) < item.Count ? EColor::NOT_HAS_COINS
                                                                            : _defaultTextColor);
}
