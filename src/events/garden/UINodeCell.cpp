/*
 * Builds the stones of the garden path and plays their animations. Create sets a stone's first
 * look from the node where the player was last seen; after that NodeCells switches states by node
 * number, as the walk leaves one stone and arrives at another. A number without a stone is
 * answered with null or false.
 */
#include "events/garden/UINodeCell.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "engine/ui/Graphic.h"
#include "services/profile/UserProfileModel.h"

namespace EventGarden {

Ref<UINodeCell> UINodeCell::Create(const NodeConfig& config, int playerNode, Node& parent) {
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("UI/EventGarden/UINodeCell");
    Node& node = source->MakeIn(parent);
    node.Name = Format("Node{0}", config.NodeIndex);
    node.Find("PassIcon_Blue")->SetActive(config.Chest != 1);
    node.Find("PassIcon_Purple")->SetActive(config.Chest == 1);
    node.Get<Label>("Text")->SetText(std::to_string(config.NodeIndex));
    // Every stone gets the portrait and frame, not just the player's own, since a later walk may
    // arrive at it.
    node.Get<Image>("Portraits/Icon")->SetSprite(UserProfileModel::Instance().GetCurPortraitSprite());
    node.Get<Image>("Portraits/BG")->SetSprite(UserProfileModel::Instance().GetCurFrameSprite());

    auto& cell = node.Add<UINodeCell>();
    // With the player on 4, stones 1 to 3 play the checkmark, 4 shows the portrait, and those from
    // 5 on are left as the template has them.
    if (config.NodeIndex < playerNode) cell.PlayNodeAnimation("checkmark");
    if (config.NodeIndex == playerNode) cell.PlayNodeAnimation("headAppear");
    return cell;
}

void UINodeCell::PlayNodeAnimation(const std::string& state) { GetComponent<Animator>()->Play(state); }

Node& NodeCells::Add(const NodeConfig& config, int playerNode, Node& parent) {
    return (_cells[config.NodeIndex] = UINodeCell::Create(config, playerNode, parent))->Host();
}

Ref<Node> NodeCells::Find(int node) const { return _cells.contains(node) ? &_cells.at(node)->Host() : nullptr; }

bool NodeCells::Play(int node, const std::string& state) const {
    // One past the last node is a valid place for the player but has no stone.
    if (!_cells.contains(node)) return false;
    _cells.at(node)->PlayNodeAnimation(state);
    return true;
}

}  // namespace EventGarden
