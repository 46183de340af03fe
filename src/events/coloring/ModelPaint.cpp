// What the player has painted, what that costs, and what it pays.
#include <algorithm>

#include "app/core/DebugUtil.h"
#include "engine/data/Json.h"
#include "events/coloring/Model.h"
#include "events/coloring/PictureFiles.h"
#include "events/coloring/paint/Model.h"
#include "events/coloring/views/Popups.h"
#include "events/common/frame/Utils.h"
#include "meta/present/Rewards.h"
#include "player/wallet/HotelItemModel.h"
#include "save/Save.h"
#include "ui/sound/AudioManager.h"

namespace EventColor {

// Both delegates are bound to this model, so the paint module comes here to ask whether a touch
// counts and whether a region can be paid for. A module that exists is kept, which makes repeated
// calls harmless.
void Model::MakePaintModule() {
    if (ColorSubModel) return;
    ColorSubModel =
        std::make_unique<ColorSubMoudle::Model>(ColorSubMoudle::CheckCurrency{this, &Model::OnCheckCurrencyCall},
                                                ColorSubMoudle::CheckTouch{this, &Model::CanTouch});
}

void Model::DelayClickColor() {
    // The model is passed as a parameter and not captured: parameters are copied into the
    // coroutine's frame, whereas a capture would be gone with the lambda when this method returns.
    auto later = [](Model* model) -> Routine {
        co_await EndOfFrame();
        co_await Seconds(0.5f);
        model->IsCanTouchColor = true;
    };
    StartRoutine(later(this));
}

// Answers whether the region may be painted, and takes the price on the way. It doesn't store the
// region; SaveStorageLevelData does that. The base row is read without a check, so the tables must
// be loaded by then.
bool Model::OnCheckCurrencyCall(int regionId) {
    const Base& base = *ConfigBase();
    // Comes before the payment, so that a region which is already stored isn't paid for twice.
    if (CheckStorageLevelHasData(CurrentLevelId, regionId)) return false;
    // When the pigment doesn't suffice, the player is offered a video and the region stays
    // unpainted.
    if (!HotelItemModel::Instance().CostItem(base.CurrencyTypeId, base.CurrencyCost, ItemChangeReason::Star)) {
        UIWatchAd::Open();
        return false;
    }
    AudioManager::PlaySound("sfx_Color_paint");
    CommonEvent::DispatchEvent(EventEnum::OnUpdateCurrency);
    Report(OpsAction::Play);
    return true;
}

// --- Regions --------------------------------------------------------------------------------------------------------

std::vector<int> Model::GetStorageLevelData(int levelId) const {
    // A picture's regions are one JSON text: [3,7] means that region 3 was painted before region
    // 7.
    const Json stored = Json::Parse(GetData().ColorLevelData.Get(levelId));
    std::vector<int> regions;
    for (const Json& region : stored) regions.push_back(region.Int());
    return regions;
}

// Parses the whole text and writes it anew with the region at the end. With [3,7] stored, region 5
// makes it [3,7,5], while region 7 changes nothing.
void Model::SaveStorageLevelData(int levelId, int regionId) {
    std::vector<int> regions = GetStorageLevelData(levelId);
    if (std::ranges::count(regions, regionId) > 0) return;
    Json stored = Json::Array();
    for (int region : regions) stored.Add(region);
    stored.Add(regionId);
    GetData().ColorLevelData.Set(levelId, stored.Write());
}

bool Model::CheckStorageLevelHasData(int levelId, int regionId) const {
    return std::ranges::count(GetStorageLevelData(levelId), regionId) > 0;
}

int Model::GetRegionCount(int levelId) {
    using namespace PictureFiles;
    Row<Level> level = GetLevelData(levelId);
    if (!level) return 0;
    // Looking up a new name inserts a 0, which stands for not counted yet. The data file is
    // therefore loaded on the first call, and later calls take the stored count.
    int& count = _regionCounts[level->LevelName];
    if (count == 0) {
        count = ColorSubMoudle::Model::GetRegionCount(LoadColor<Ferrunkit::Asset::TextAsset>(level->LevelName, DataEx));
    }
    return count;
}

// Pictures that have a new id in these tables keep the paint that they had under their old one.
void Model::LoadHistoryData() {
    for (const Row<Level>& level : GetGroupLevel(CurrentGroupId)) {
        // Paint under the new id wins and ends the matter for this picture, so going through this
        // again on a later call doesn't overwrite progress.
        if (GetData().ColorLevelData.Has(level->Id)) continue;
        for (const auto& [key, earlier] : Activity::Configure::GetData().ActivityEventColor) {
            if (earlier->ColorLevelData.Has(level->Id_old)) CarryOver(*level, *earlier);
        }
    }
}

void Model::CarryOver(const Level& level, const StorageEventColor& earlier) {
    StorageEventColor& record = GetData();
    // The open picture is translated too; otherwise the record would go on pointing at an id that
    // the group no longer uses.
    if (earlier.CurrentLevel == level.Id_old) record.CurrentLevel = level.Id;
    // If several earlier records hold the old id, the first one found gives the paint. The later
    // ones can still add their marks below.
    if (!record.ColorLevelData.Has(level.Id)) record.ColorLevelData.Add(level.Id, earlier.ColorLevelData[level.Id_old]);
    // Moving the reward mark along keeps a chest that was paid under the old id from being paid
    // again under the new one.
    for (StorageList<int>* marks : {&record.GetReward, &record.UnLockLevel}) {
        if (marks->Contains(level.Id_old) && !marks->Contains(level.Id)) marks->Add(level.Id);
    }
    Ferrunkit::DebugUtil::LogError("有老存档{0}：{1}", level.Id_old, level.Id);
}

// --- Rewards --------------------------------------------------------------------------------------------------------

bool Model::IsClaimed(int levelId) const { return GetData().GetReward.Contains(levelId); }

// The picture is marked as claimed before the reward is granted, so a second call ends at the
// check above. An id that the tables lack pays nothing.
bool Model::Claim(int levelId) {
    Row<Level> level = GetLevelData(levelId);
    if (!level || IsClaimed(levelId)) return false;
    SendBI(BIType::ClaimReward, ActivityType(), std::to_string(levelId));
    GetData().GetReward.Add(levelId);
    Rewards::Grant(Rewards::Of(level->RewardIds, level->RewardCounts), ItemChangeReason::ColorReward);
    return true;
}

}  // namespace EventColor
