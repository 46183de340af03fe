#pragma once
#include "engine/draw/Camera.h"

// A burst or a stream of sprites. It starts again each time it becomes active. Each value is drawn between two bounds.
// Lengths are in the units of a canvas, 100 to one of the world's.
class Particles : public Renderer {
public:
    struct Range {
        float From = 0, To = 0;
    };
    SpritePtr Picture;
    int Burst = 0;
    float PerSecond = 0, Length = 1;  // of the stream; 0: for ever
    Range Life{1, 1}, Speed{100, 200}, Direction{0, 360}, Size{1, 1}, Spin;
    Vec2 Area;  // where they begin, around the node
    float Gravity = 0, EndSize = 1;
    Color From, To{1, 1, 1, 0};
    bool Stays = false;  // they stay in the world where they were sent out, while the node flies on
    bool RealTime = false;
    bool IsStill = false;  // until it appears anew

    struct TimedBurst {
        float At = 0, Count = 0;
    };
    std::vector<TimedBurst> LaterBursts;
    float Delay = 0;
    bool Loops = false;                  // begins again after its length
    bool Prewarm = false;                // appears as if it had been running for a while
    Range Turn;                          // with which they begin
    Vec2 Drift, Force;                   // a speed that all of them have; a pull beside gravity
    int TilesAcross = 1, TilesDown = 1;  // the picture is a sheet, which each runs through in its life

    // What a speck passes through, by rising parts of its life. Keys take the place of From and To, and of EndSize.
    template <class T>
    struct Key {
        float At = 0;
        T Value;
    };
    std::vector<Key<Color>> ColorKeys;
    std::vector<Key<float>> SizeKeys;

    void SetLoops(bool loops);
    void Play();  // those below it too
    void Stop(bool clear = false);
    bool Playing() const;  // still sends some out, or shows some

    void Paint(Painter& painter) override;

protected:
    void OnEnable() override;
    void OnAnimate() override;
    void CopyLook(const Component& original) override;

private:
    struct Speck {
        Vec2 Place, Move;
        float Age, Life, Size, Angle, Spin;
    };
    void Advance(float seconds);
    Sprite TileAt(float part) const;
    void Emit(Vec3 from);  // those of one frame are spread over the node's way in it
    std::vector<Speck> _specks;
    float _time = 0, _due = 0;  // of the stream; specks that it owes
    Vec3 _before;               // where the node was in the last frame
    bool _emits = false;
};
