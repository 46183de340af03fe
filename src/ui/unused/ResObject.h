#pragma once
#include <string>

#include "engine/content/Template.h"
#include "engine/core/Delegate.h"
#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

// Where an asset lies, by its file's name.
struct ResProp {
    std::string BatchName, Path;
};

// One loaded asset, a template or a picture, and how many use it.
struct AssetData {
    std::string ResKey;
    TemplatePtr Templet;
    SpritePtr Picture;
    int RefCount = 0;
    float LastUsingTime = 0;  // game time when nobody used it any more
};

// Uses one asset until it is disposed: of a template it has a copy of its own.
class ResObject {
public:
    explicit ResObject(Delegate<void(ResObject&)> onReady) : _onReady(std::move(onReady)) {}
    ResObject(const ResObject&) = delete;
    ~ResObject() { Dispose(); }

    void Load(std::shared_ptr<AssetData> asset);
    const Ref<Node>& GetInstance() const { return _instance; }
    SpritePtr Picture() const { return _assetData ? _assetData->Picture : nullptr; }
    bool Disposed() const { return _disposed; }
    void Dispose();

private:
    std::shared_ptr<AssetData> _assetData;
    Delegate<void(ResObject&)> _onReady;
    Ref<Node> _instance;
    bool _disposed = false;
};
