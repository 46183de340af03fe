/*
 * Holds one use of a shared asset: Load counts it and makes the copy of a template, Dispose
 * destroys the copy and gives the use back.
 */
#include "ui/unused/ResObject.h"

#include "app/core/DebugUtil.h"
#include "engine/content/Template.h"
#include "engine/scene/Clock.h"
#include "engine/scene/World.h"

void ResObject::Load(std::shared_ptr<AssetData> asset) {
    // An asset that arrives after Dispose is dropped here without being counted.
    if (!asset || _disposed) return;
    if (_assetData) return Ferrunkit::DebugUtil::LogError("A ResObject load asset twice.");
    if (asset->Templet) _instance = asset->Templet->MakeIn(World::Instance().SceneRoot());
    _assetData = std::move(asset);
    ++_assetData->RefCount;
    // Comes last, so that the owner finds the instance and the picture ready.
    _onReady(*this);
}

void ResObject::Dispose() {
    if (std::exchange(_disposed, true)) return;
    if (_instance) _instance->Destroy();
    if (_assetData && --_assetData->RefCount < 1) {
        _assetData->RefCount = 0;
        _assetData->LastUsingTime = Clock::Instance().Time();
    }
    _assetData = nullptr;
    _onReady = nullptr;
}
