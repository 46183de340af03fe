#include "events/fashiongift/UIGiftCell.h"

#include <algorithm>

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "player/fashion/HotelFashionModel.h"
#include "player/wallet/HotelItemModel.h"
#include "player/wallet/UserData.h"
#include "ui/common/CommonUtils.h"
#include "ui/figures/OssaController.h"
#include "ui/figures/RandomPoses.h"
#include "ui/texts/LocalizationManager.h"

namespace EventFashionGift {

// As many children as are wanted, all copies of the first.
static std::vector<Ref<Node>> SlotsIn(Node& area, size_t count) {
    area.SetActive(count > 0);
    while (area.ChildCount() < count) area.Child(0).CopyTo(area);
    return area.Children();
}

// None, and the slot's stand-in picture, where the outfit has no figure.
static Ref<OssaController> CreateFashion(Node& slot, const std::string& figureName, bool isFlipped) {
    auto dressed = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("Character/" + figureName);
    Node& stand = *slot.Find("CharacterRoot");
    slot.Find("Player")->SetActive(!dressed);
    stand.SetActive(bool(dressed));
    if (!dressed) return nullptr;

    Vec3 scale = stand.LocalScale();
    stand.SetLocalScale({isFlipped ? -scale.X : scale.X, scale.Y, scale.Z});
    Node& figure = dressed->MakeIn(stand);
    CommonUtils::AddChild(stand, figure);
    for (auto& part : figure.Children()) part->SetActive(part->Name == "Root");
    Ref<Node> root = figure.Find("Root");
    return root ? &root->GetOrAdd<OssaController>() : nullptr;
}

void UIGiftCell::Init(Row<Gift> gift) {
    _gift = std::move(gift);
    Contents contents = Model::Instance().ContentsOf(*_gift);
    Host().Get<Label>("BGGroup/TitleText")->SetText(Localized(_gift->GiftName));
    InitFashions(contents.Outfits);
    InitPictures("Right/Portrait", contents.Portraits);
    InitPictures("Right/Frame", contents.Frames);
    InitDiamond(contents.Others);
    InitDiscount();
}

void UIGiftCell::InitFashions(const std::vector<int>& items) {
    auto slots = SlotsIn(*Host().Find("Left/Fashion"), items.size());
    for (size_t i = 0; i < items.size(); ++i) {
        auto outfit = HotelFashionModel::Instance().GetConfig(HotelItemModel::GetItemConfigByID(items[i])->SubId);
        if (!outfit) continue;
        slots[i]->Get<Label>("NameText")->SetText(Localized(outfit->Name));
        auto figure = CreateFashion(*slots[i], outfit->Ossa, i > 0);
        if (!figure) continue;
        KeepPosing(*figure, [=] { return HotelFashionModel::Instance().GetIdleAnimationName(figure, outfit->Id); });
    }
}

void UIGiftCell::InitPictures(const char* area, const std::vector<int>& items) {
    auto slots = SlotsIn(*Host().Find(area), items.size());
    for (size_t i = 0; i < items.size(); ++i) {
        slots[i]->Get<Image>("Icon")->SetSprite(HotelItemModel::GetItemSprite(items[i]));
    }
}

void UIGiftCell::InitDiamond(const Rewards::Items& others) {
    auto diamonds = std::ranges::find(others, int(Gameplay::UserData::Diamond), &ItemData::Id);
    Node& area = *Host().Find("Right/Diamond");
    area.SetActive(diamonds != others.end());
    if (area.IsOn()) area.Get<Label>("Count/Text")->SetText(Format("x{0}", diamonds->Count));
}

void UIGiftCell::InitDiscount() {
    const std::string& discount = Model::Instance().GetBundle(*_gift)->Discount;
    Host().Find("Discount")->SetActive(!discount.empty());
    Host().Get<Label>("Discount/Text")->SetText(discount);
}

}  // namespace EventFashionGift
