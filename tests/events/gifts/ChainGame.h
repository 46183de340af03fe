#pragma once
#include "TestOffers.h"
#include "events/EventLevels.h"
#include "events/TestEvents.h"
#include "events/giftchains/GiftEvent.h"
#include "events/giftchains/GiftWindow.h"
#include "ui/window/UIRoot.h"

namespace TestChains {

using namespace TestOffers;
using Activity::GiftChain;
using enum Activity::GiftStatus;

// The game at home with just one chain of gifts.
struct ChainGame : TestEvents {
    explicit ChainGame(const GiftChain& chain, std::string language = "")
        : TestEvents({.Types = {chain.ActivityType}, .Game = {.Language = std::move(language)}}), Chain(chain) {}

    const GiftChain& Chain;

    Activity::GiftEvent& Gifts() const { return static_cast<Activity::GiftEvent&>(Event()); }
    std::string Entrance() const { return std::string(Chain.Folder) + "_UIEntrance"; }
    bool IsShown() const { return bool(Activity::GiftWindow::Of(Chain)); }
    void Open() {
        if (!RunUntil([this] { return IsShown(); }, 2)) EventLevels::ClickEntrance(*this, Entrance());
        Run(0.6);
    }
    void Close() {
        Click("UIMain/Root/CloseButton");
        Run(0.8);
    }
    void Pick(size_t place) { Click(Format("GiftRoot/Gift{0}", place)); }
    void SeeChest() {
        REQUIRE(RunUntil([] { return bool(Window(UINameConst::GiftBagWindow)); }, 6));
        CloseChest(*this);
    }
    void Get(size_t place) {
        Pick(place);
        if (!Gifts().GetGifts()[place].IsFree()) Pay(*this);
        SeeChest();
    }
    void BuyAndLeave(size_t place) {
        Pick(place);
        Pay(*this, Payment::Late, [this] { Close(); });
    }
    bool PopsAtHome() {
        Restart();
        FetchList();
        return RunUntil([this] { return IsShown(); }, 3);
    }
};

}  // namespace TestChains
