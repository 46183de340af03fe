#pragma once
#include <memory>
#include <optional>
#include <string>

#include "app/core/Manager.h"
#include "engine/core/Delegate.h"

// The store's sheet for a rating. This form asks the machine for it, and opens the game's page in the store where there
// is none, or a sheet of the game's own where there is no store either. An error is the name of its code, "" for none.
class ReviewClient {
public:
    virtual ~ReviewClient() = default;
    virtual void RequestFlow(Delegate<void(const std::string& ticket, const std::string& error)> onDone);
    virtual void LaunchFlow(const std::string& ticket, Delegate<void(const std::string& error)> onDone);
};

// Shows that sheet, in two steps. Whether it really comes is up to the store, and failures are only logged.
class GooglePlayReviewManager : public Manager<GooglePlayReviewManager> {
public:
    static constexpr const char* TypeName = "GooglePlayReviewManager";

    void Prepare();     // fetches a ticket
    void OpenReview();  // uses it up
    void Use(std::unique_ptr<ReviewClient> client) { _reviewManager = std::move(client); }

private:
    void OnPrepared(const std::string& ticket, const std::string& error);
    void OnLaunched(const std::string& error);

    std::unique_ptr<ReviewClient> _reviewManager = std::make_unique<ReviewClient>();
    std::optional<std::string> _playReviewInfo;
};
