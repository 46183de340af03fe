#pragma once
#include <optional>
#include <vector>

#include "engine/draw/Camera.h"
#include "engine/vector/Tessellation.h"

// A drawing of curves in the world, sharp at any size; its origin is the node's, and it hangs down from there.
// It is drawn into a picture somewhat larger than the screen, and that is only moved until the size changes.
class VectorRenderer : public Renderer {
public:
    void SetDrawing(std::vector<Vector::Geometry> geometries, float unitsToOne);  // of the drawing to one of the node

    void Paint(Painter& painter) override;

private:
    bool CanMoveTo(const Affine& place) const;
    void DrawAt(const Affine& place);

    std::vector<Vector::Geometry> _geometries;
    float _unitsToOne = 1;
    TexturePtr _picture;
    std::optional<Affine> _drawnAt;  // from the drawing to the screen, as the picture has it
    Rect _drawnPart;                 // the pixels of the picture that have anything in them
    int _cardLife = 0;
};
