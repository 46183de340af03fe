#pragma once
#include <deque>
#include <string>
#include <vector>

#include "engine/scene/Component.h"
#include "services/content/DownloadUtils.h"

namespace EventColor {

// Pictures that somebody wants. If none of them lacks anything, neither callback comes.
struct DownColorData {
    int groupId = 0;
    std::vector<std::string> colorLevels;  // their names
    Delegate<void(float rate)> onDownloading;
    Delegate<void(bool hasCome)> onFinish;
};

// Fetches pictures, one request after the other. Those of the running group come with the event's files.
class ActivityColorModel : public Component, public DownloadingListener {
public:
    static DownloadUtils::FileList GetResAll(const std::vector<std::string>& pictures);  // what they lack
    static bool IsCurrentColorComplete(const std::vector<std::string>& pictures) { return GetResAll(pictures).empty(); }

    void Init(DownColorData request);
    bool IsColorResReady() const;  // the queue has run empty, and nothing of the running group has joined it since
    void Reset() { _isColorResReady = false; }
    void ResetAction() { _running = {}; }

    void OnDownloadVersionFileFailed() override { Finish(false); }
    void OnDownloadResFailed() override;
    void OnDownloadFinished() override;
    void OnDownloading(float rate) override;

private:
    void TryDownloadRoomRes();
    void Finish(bool hasCome);

    std::deque<DownColorData> _downList;
    DownColorData _running;
    bool _isDownloading = false, _isColorResReady = false;
};

}  // namespace EventColor
