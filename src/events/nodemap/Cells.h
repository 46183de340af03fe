#pragma once
#include "engine/scene/Component.h"
#include "events/nodemap/Model.h"

namespace EventHalloween2022 {

// A node of the trail: its number, its two rewards, and the player's portrait while it is the next to play.
class UINodeCell : public Component {
public:
    static Ref<UINodeCell> Create(Row<Config::Node> config, Node& parent);
    explicit UINodeCell(Row<Config::Node> config) : _config(std::move(config)) {}

    void UpdateStatus(bool updateLock);  // true: the golden reward's lock is seen opening
    void OnClick();

private:
    void OnCreate() override;
    void SetRewardIcon();
    void SetPortrait();
    void ShowGranted(const Rewards::Items& items);
    std::string TipFor(RewardCode refusal) const;

    Row<Config::Node> _config;
    Ref<Node> _portrait;
};

// A box beside the trail, which a video opens.
class UIAdCell : public Component {
public:
    static Ref<UIAdCell> Create(Node& parent, Model::OnGranted show);
    explicit UIAdCell(Model::OnGranted show) : _show(std::move(show)) {}

private:
    void OnCreate() override;
    void OnClickReward();
    void OnVideoEnd(bool watched, const std::string& message);

    Model::OnGranted _show;
    bool _claimed = false;
};

}  // namespace EventHalloween2022
