/*
 * Fills a reward cell with an item's icon and count text, and creates cells from the hunt's
 * templates by name.
 */
#include "events/egghunt/ItemCell.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "player/wallet/HotelItemModel.h"
#include "ui/common/CommonUtils.h"

namespace Easter2022 {

void ShowItem(Node& cell, const ItemData& item) {
    cell.Get<Image>("Icon")->SetSprite(HotelItemModel::GetItemSprite(item.Id));
    cell.Get<Label>("Count")->SetText(CommonUtils::GetItemText(item.Id, item.Count));
}

Node& MakeCell(const std::string& name, Node& parent) {
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/EventEaster2022/" + name);
    // Tested before MakeIn is called through the template, so a wrong name shows up in the error.
    if (!source) throw std::runtime_error("the egg hunt has no template " + name);
    return source->MakeIn(parent);
}

}  // namespace Easter2022
