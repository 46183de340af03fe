/*
 * Builds small pictures for the colouring game in memory and sets up a play area where tests tap
 * regions and read pixels. GridPicture writes each region into four forms that must agree: the
 * data record, the id pixels, the finished pixels and the SVG outline. Its Assets go to
 * PlayArea::Open, which puts a new controller on the canvas, listens, and loads. Told and Charged
 * then gather what the model reports and asks payment for, while CanPay and CanTouch are read at
 * each call, so a test may switch them midway.
 */
#pragma once
#include <string>
#include <vector>

#include "TestGame.h"
#include "assets/resources/ResourcesManager.h"
#include "color/color_common.pb.h"
#include "engine/content/Content.h"
#include "engine/content/Template.h"
#include "events/coloring/paint/ByNumberGameModel.h"
#include "events/coloring/paint/ColorGameTempletController.h"
#include "events/coloring/paint/GameController.h"
#include "events/coloring/paint/Model.h"
#include "events/coloring/paint/draw/ColoringRenderer.h"
#include "ui/window/UIRoot.h"

// A picture of square regions, numbered from 1 at the top left, that are red, green and blue in turn.
struct GridPicture {
    ColorSchema::ByNumberRegionFile File;
    Pixels Regions, Colored;  // the finished picture is all orange
    std::string Svg = "<svg fill='none' stroke='#000' stroke-width='3'>";

    GridPicture(int columns, int rows, int side) {
        // Both buffers start as zeros at four bytes a pixel, and must have their size before
        // AddRegion writes into them.
        Regions =
            Colored = {columns * side, rows * side, std::vector<uint8_t>(size_t(columns * rows * side * side) * 4)};
        for (uint32_t color : {0x0000ff, 0x00ff00, 0xff0000}) File.add_colors(color);
        // With 3 columns and a side of 20, i = 4 gives region 5 with its left at 20 and its top at
        // 20.
        for (int i = 0; i < columns * rows; ++i) AddRegion(i + 1, i % columns * side, i / columns * side, side);
        Svg += "</svg>";
    }

    static ColorSubMoudle::TextAssetPtr AsAsset(std::string text) {
        return std::make_shared<Ferrunkit::Asset::TextAsset>(std::move(text));
    }
    ColorSubMoudle::PictureAssets Assets() const {
        return {AsAsset(Svg), AsAsset(File.SerializeAsString()), Texture::FromPixels(Regions),
                Texture::FromPixels(Colored), Texture::FromPixels({1, 1, {255, 255, 0, 255}})};
    }

private:
    void AddRegion(int id, int left, int top, int side) {
        auto& region = *File.add_region_infos();
        region.set_region_id(uint32_t(id));
        region.set_color_index((id - 1) % 3);
        region.set_left(uint32_t(left));
        region.set_top(uint32_t(top));
        region.set_width(uint32_t(side));
        region.set_height(uint32_t(side));
        region.set_center_x(uint32_t(left + side / 2));
        region.set_center_y(uint32_t(top + side / 2));
        region.set_center_r(uint32_t(side / 2));
        // The id sits in the green and blue bytes, so region 300 becomes 0, 1, 44; there is room
        // for ids up to 65535.
        const uint8_t ofId[] = {0, uint8_t(id >> 8), uint8_t(id), 255}, orange[] = {255, 128, 0, 255};
        for (int y = top; y < top + side; ++y) {
            for (int x = left; x < left + side; ++x) {
                std::copy_n(ofId, 4, Regions.At(x, y));
                std::copy_n(orange, 4, Colored.At(x, y));
            }
        }
        std::string length = std::to_string(side);
        // Each region draws just its top and right edges, as slightly bent curves. The neighbours
        // to the left and below draw the other two, so the picture's own left and bottom borders
        // have no line.
        Svg += "<path d='M" + std::to_string(left) + ' ' + std::to_string(top) + "q9 2 " + length + " 0q2 9 0 " +
               length + "'/>";
    }
};

// The play area under a window of its own, which has one button in its lower left corner.
struct PlayArea : TestGame {
    // Both callbacks hold this, so a PlayArea must stay where it was made.
    ColorSubMoudle::Model Paint{{this, &PlayArea::Charge}, [this] { return CanTouch; }};
    bool CanPay = true, CanTouch = true;
    std::vector<int> Charged;
    std::string Told;  // all notices, in their order

    PlayArea() {
        UIRoot& root = UIRoot::Instance();
        for (auto& window : root.mRoot->Children()) window->SetActive(false);
        auto window = Template::Parse(
            "<Window fill='0' canvas='900'><Corner dock='left bottom' size='500 200' color='clear'/></Window>", "test");
        _canvas = window->MakeIn(*root.mRoot).Get<Canvas>();
    }

    void Open(ColorSubMoudle::PictureAssets assets) {
        // Calling Open again replaces the picture, but Told and Charged go on from before.
        Paint.RemoveController();
        Paint.AddController(*Content::Instance().FindTemplate("UI/EventColor/ColorGameTemplet"), _canvas);
        // The listener is in place before LoadData, so notices given while loading are caught too.
        // A part of 0.5 is told as "50% ", with fractions of a percent cut off.
        Paint.ResigterListener({
            .ColorStatusUpdate = [this](const auto&) { Told += "status "; },
            .ColorComplete = [this](int color) { Told += "color" + std::to_string(color) + ' '; },
            .Progress = [this](float part) { Told += std::to_string(int(part * 100)) + "% "; },
            .RegionComplete = [this](const auto& region) { Told += "region" + std::to_string(region.regionId) + ' '; },
            .GameComplete = [this] { Told += "done "; },
        });
        Paint.LoadData(std::move(assets), 7);
        Frames(1);
    }

    static ColorSubMoudle::PictureAssets Shipped(const std::string& name) {
        using namespace Ferrunkit::Asset;
        ResourcesManager& resources = ResourcesManager::Instance();
        std::string path = "Color/ColorRes/" + name + '/' + name;
        return {resources.LoadResource<TextAsset>(path + ".svg"), resources.LoadResource<TextAsset>(path + ".data"),
                resources.LoadResource<Texture>(path + ".region"), resources.LoadResource<Texture>(path + ".colored"),
                resources.LoadResource<Texture>("Export/texture_bg_4")};
    }

    // Open has to come first, since this follows the controller that it adds.
    ColorSubMoudle::GameController& Game() const { return Paint.Controller()->Game(); }
    ColorSubMoudle::ByNumberGameModel& Picture() const { return *Game().byNumberGameModel; }
    Camera& View() const { return *Paint.Controller()->ColorCamera; }
    void TapRegion(int id) { TapAt(Paint.ScreenPlaceOf(id).value()); }

    // As 0xrrggbb, from the top left.
    uint32_t ShownAt(int x, int y) const {
        const uint8_t* pixel = Game().coloringRenderer->Shown().At(x, y);
        // Alpha is dropped, so the finished orange reads 0xff8000.
        return uint32_t(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
    }

private:
    // A refused charge is recorded as well, so Charged lists attempts, not payments.
    bool Charge(int regionId) {
        Charged.push_back(regionId);
        return CanPay;
    }

    Ref<Canvas> _canvas;
};
