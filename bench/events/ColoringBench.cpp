#include "Bench.h"
#include "Drawing.h"
#include "events/coloring/paint/PlayArea.h"
#include "events/coloring/paint/input/CameraController.h"

static constexpr int RegionSide = 64;

// The last region is left out: in the large picture its id is one too many.
static GridPicture SquareOf(int regionsAcross) {
    GridPicture grid(regionsAcross, regionsAcross, RegionSide);
    grid.File.mutable_region_infos()->RemoveLast();
    return grid;
}

// A tap, and all the frames in which its paint spreads and goes to the graphics card.
template <int RegionsAcross>
static void PaintRegions(benchmark::State& state) {
    constexpr int FramesToFill = 13, Regions = RegionsAcross * RegionsAcross;
    PlayArea area;
    GridPicture grid = SquareOf(RegionsAcross);
    int next = Regions;
    for (auto _ : state) {
        if (next >= Regions - 1) {
            state.PauseTiming();
            area.Open(grid.Assets());
            Screen::Instance().Shot();
            next = 0;
            state.ResumeTiming();
        }
        area.Game().Tapped(next % RegionsAcross * RegionSide + 9, next / RegionsAcross * RegionSide + 9);
        ++next;
        for (int frame = 0; frame < FramesToFill; ++frame) {
            area.Frames(1);
            area.Game().coloringRenderer->Shown();
        }
    }
}

static const bool NAMELESS = Compare("a tap on a picture of 2048 pixels and 1,023 regions, beside one of 63", 2,
                                     PaintRegions<8>, PaintRegions<32>);

// The large picture, so near that it fills the screen and shows its numbers.
struct LargePicture : PlayArea {
    GridPicture Grid = SquareOf(32);

    LargePicture() {
        Open(Grid.Assets());
        Paint.Controller()->CameraControl().zoom(2.5f);
    }

    void PanOn() {
        View().Host().SetPosition(
            {1024 + 140 * std::sin(_turn += 0.05f), 1024 + 500 * std::cos(_turn), View().Host().Position().Z});
    }

private:
    float _turn = 0;
};

// One of the regions and one of the lines, as a window draws a picture.
static void PanBareTextures(benchmark::State& state) {
    LargePicture area;
    TexturePtr textures[] = {LiveTexture(2048, 2048).ToDraw(), LiveTexture(2048, 2048).ToDraw()};
    Easel easel;
    for (auto _ : state) {
        area.PanOn();
        Painter painter;
        painter.Begin(nullptr, {}, true);
        painter.SetPlace(area.View().ToScreen());
        for (const TexturePtr& texture : textures) painter.Quad(texture, {0, 0, 2048, 2048}, {0, 0, 1, 1}, {});
        painter.End();
        Easel::WaitForCard();
    }
}

static void PanPicture(benchmark::State& state) {
    LargePicture area;
    Easel easel;
    for (auto _ : state) {
        area.PanOn();
        area.Frames(1);
        Screen::Instance().DrawFrame();
        Easel::WaitForCard();
    }
}

// The frame always takes as long, the bare work from 0.6 to 1.1 of that, by the memory that its textures get.
static const bool NAMELESS = Compare("a frame of panning that picture", 1.7, PanBareTextures, PanPicture);
