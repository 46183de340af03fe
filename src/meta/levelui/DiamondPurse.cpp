#include "engine/content/Template.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "player/wallet/Currencies.h"

namespace {

// The player's diamonds beside an offer in a level, where home's currency bar isn't seen. In templates:
// add="DiamondPurse".
class DiamondPurse : public Component {
    void OnStart() override { Host().SetActive(ClientMgr::Instance().IsInTheGame); }
    void OnFrame() override {
        int diamonds = HotelDiamondModel::Instance().DiamondNumber();
        if (std::exchange(_shown, diamonds) != diamonds) Host().Get<Label>("Count")->SetText(std::to_string(diamonds));
    }

    int _shown = -1;
};

}  // namespace

static const bool NAMELESS = Template::AddComponent("DiamondPurse", [](Node& node) { node.Add<DiamondPurse>(); });
