#include "level/HotelUtils.h"

#include "app/core/EventDispatcher.h"
#include "assets/resources/ResourcesManager.h"
#include "config/world/WorldConfigModel.h"
#include "engine/scene/Clock.h"
#include "level/ClientMgr.h"
#include "meta/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/common/CommonUtils.h"

void HotelUtils::SetUIBgTheme(const Ref<Node>& background) { CommonUtils::SetUIBgTheme(background); }

SpritePtr HotelUtils::GetCommonSprite(std::string_view name) {
    return Ferrunkit::Asset::ResourcesManager::Instance().GetSprite("TarvikCommonAtlas/TarvikCommon", name);
}

std::string HotelUtils::GetCurWorldCoinEff() {
    auto world = WorldConfigModel::GetConfigWorld(ClientMgr::Instance().CurWorldId());
    return world ? world->FlyCoinEffect : "";
}

void HotelUtils::SendItemChangeEventOnFlyEnd(int itemId) {
    using enum eBoosterType;
    auto tell = [&](const char* event) {
        CommonEvent::DispatchEvent(event, HotelItemModel::Instance().ItemNumber(itemId), 0);
    };
    StorageHotel& hotel = Save::Hotel();
    switch (HotelItemModel::GetItemTypeById(itemId)) {
        case Diamond: return tell(EventEnum::CHANGE_DIAMOND);
        case Coin:
        case AutoConvertCoin: return tell(EventEnum::CHANGE_GOLD);
        case ChallengeCupToken: return tell(EventEnum::DECOCOIN_CHANGED);
        case ExhibitionFurniture: return tell(EventEnum::EXHIBITION_FURNITURE_CHANGED);
        case Star: CommonEvent::DispatchEvent(EventEnum::STAR_CHANGED, hotel.StarData.GetValue(), 0); return;
        case Energy:
        case EnergyInfinite:
        case EnergyUpperLimit: {
            bool isEndless = hotel.UnlimitEnergyEndUTCTimeInSeconds > Clock::Instance().UtcSeconds();
            CommonEvent::DispatchEvent(EventEnum::CHANGE_ENERGY, isEndless, hotel.EnergyData.GetValue(), 0);
            return;
        }
        case MoveSpeedAddition:
        case WorkTimeAddition:
        case CoinAddition:
        case ResetPatient:
        case FinishNow:
            CommonEvent::DispatchEvent(EventEnum::CHANGE_ITEM, itemId, HotelItemModel::Instance().ItemNumber(itemId),
                                       0);
            return;
        default: return;
    }
}
