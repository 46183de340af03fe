/*
 * Makes nodes from templates for the map's pieces, shows and hides the pointing hint, and answers
 * shared questions about maps and their resources.
 */
#include "meta/worldmap/MapParts.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "player/progress/HotelMapModel.h"
#include "services/content/LevelResVisiter.h"
#include "ui/common/CommonUtils.h"
#include "ui/texts/LocalizeGlyphraPanelo.h"

namespace MapParts {

Ref<Node> Make(const std::string& templatePath, Node& parent) {
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(templatePath);
    return source ? &source->MakeIn(parent) : nullptr;
}

void Hint::Show(Node& parent, Vec2 place, const std::string& textKey) {
    // A second call changes neither the text nor the place of a hint already up; Hide has to come
    // first.
    if (_bubble) return;
    _bubble = Make("UI/Home/DecorateTip_3", parent);
    _bubble->SetLocalPosition({place.X, place.Y, 0});
    SetTerm(*_bubble->FindDeep("TipText")->Get<Label>(), textKey);
}

void Hint::Hide() {
    // The member is emptied before the node goes, so a second Hide does nothing and a later Show
    // builds a new bubble.
    if (Ref<Node> bubble = std::exchange(_bubble, nullptr)) bubble->Destroy();
}

int NewestMapId() { return CommonUtils::GetMapIdByLevelId(HotelMapModel::Instance().GetLatestLevelId()); }

bool IsMapHere(int mapId) { return Gameplay::SubSystems::LevelResVisiter::Instance().IsMapResReady(mapId); }

void TellOfNoInternet() { CommonUtils::OpenCommonConfirmWindow({.DescString = "&key.UI_no_internet_tips"}); }

}  // namespace MapParts
