#pragma once
#include <string>

// The frame of one unit of adverts. As it stands it never has anything to show. For a provider of adverts of one's own.
class AdUnit {
public:
    enum class AdUnitProgress { Inited, Loading, Loaded, Watching, Watched };

    void Cache() {}
    void Play() {}
    void Dispose() {}
    bool IsReady() const { return false; }
    std::string GetPlacement() const { return ""; }

    AdUnitProgress Progress = AdUnitProgress::Inited;
};
