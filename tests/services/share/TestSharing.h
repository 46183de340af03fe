#pragma once
#include <vector>

#include "TestGame.h"
#include "app/platform/PlatformBridge.h"

// A machine that writes down what is shared. As it is made it is a desktop, with nothing but a clipboard.
struct TestOutlets : Ferrunkit::PlatformBridge {
    static TestOutlets& Use() {
        auto machine = std::make_unique<TestOutlets>();
        TestOutlets& used = *machine;
        PlatformBridge::Use(std::move(machine));
        return used;
    }

    bool HasMessenger = false, HasSocialApp = false, HasSheet = false;
    std::vector<Ferrunkit::MessengerCard> Cards;
    std::vector<Ferrunkit::SharedPost> Posts;
    std::string Clipboard, OpenedFile;

    bool IsNetworkReachable() override { return true; }
    void Copy(const std::string& text) override { Clipboard = text; }
    bool OpenFile(const std::string& path) override {
        OpenedFile = path;
        return true;
    }
    bool IsFacebookInstalled() override { return HasSocialApp; }
    bool FBMessagerShare(const Ferrunkit::MessengerCard& card) override {
        if (HasMessenger) Cards.push_back(card);
        return HasMessenger;
    }
    bool OpenShareSheet(const Ferrunkit::SharedPost& post) override {
        Posts.push_back(post);
        return HasSheet;
    }
};
