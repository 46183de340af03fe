#pragma once
#include "TestOffers.h"
#include "app/buses/EventEnum.h"
#include "events/TestEvents.h"
#include "events/specialoffers/SpecialOfferModel.h"
#include "level/ClientMgr.h"

// The game at home, with special offers and nothing else that pops up.
struct OfferGame : TestEvents {
    static constexpr int64_t Hour = 3600, Day = 24 * Hour;

    explicit OfferGame(int level = 11022, std::string language = "")
        : TestEvents({.Level = level,
                      .Game = {.BeforeEachStart = [] { Offers().StartsChains = true; }, .Language = language}}) {}

    static SpecialOffer::Model& Offers() { return SpecialOffer::Model::Instance(); }

    // The ids of the bundles that are on sale: "2 9".
    static std::string OnSale() {
        std::string ids;
        for (auto& offer : Offers().GetExistBundles()) ids += Format(ids.empty() ? "{0}" : " {0}", offer->Bundle->Id);
        return ids;
    }

    // As the offers hear of a level, without playing it.
    void EndLevel(int level, bool isWin) {
        EventDispatcher::Instance().DispatchEventImmediately({EventEnum::HotelLevelStart, {level}});
        EventDispatcher::Instance().DispatchEventImmediately({EventEnum::HotelLevelEnd, {level, isWin}});
        Frames(5);
    }
};
