#pragma once
#include <optional>

#include "engine/draw/Camera.h"
#include "engine/draw/Font.h"

namespace ColorSubMoudle {

// The number in a region. It is seen only while it lies in front of the play area's camera, which moves back as it
// zooms in: so numbers appear as there is room for them.
class NumberRenderer : public Renderer {
public:
    static constexpr float SizeOfOneUnit = 10;

    int Value() const { return _number; }
    void SetValue(int number);
    float Size() const { return _size; }
    void SetSize(float size) { _size = size; }
    bool IsInFrontOfCamera() const;

    void Paint(Painter& painter) override;
    Rect Bounds() const override;

private:
    void OnCreate() override;
    float Height() const;

    int _number = 0;
    float _size = 0;
    Ref<Camera> _camera;
    std::optional<TextBlock> _text;  // set when it is first seen
};

}  // namespace ColorSubMoudle
