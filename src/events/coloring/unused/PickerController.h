#pragma once
#include <string>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/scene/Node.h"

namespace ColorSubMoudle {

// One colour of a palette: a button with an image, and its number in the child "Text".
class ColorPickerItem : public Component {
public:
    int postion = 0;
    bool selected = false;
    float progress = 0;

    void setItemColor(const Color& color);
    void setText(std::string text);
    void setPosition(int position) { postion = position; }
    void setCallBack(Delegate<void(int)> callBack) { _callBack = std::move(callBack); }
    void setSelect(bool select);
    void setProgress(float part) { progress = part; }
    void onClick() { _callBack(postion); }
    Vec3 GetCoinPos() const { return Host().Find("CoinIcon")->Position(); }
    static bool IsBright(const Color& color);

private:
    void OnStart() override;

    Delegate<void(int)> _callBack;
};

// A palette, on a view that scrolls sideways. The event shows none: there, any region can be painted at any time.
class PickerController : public Component {
public:
    Ref<Node> BasePickItem;  // what each entry is a copy of
    std::vector<Ref<ColorPickerItem>> items;

    void InitPickerController(const std::vector<Color>& colorList, Delegate<void(int)> onColorClick);
    void onClick(int position);
    void setSelect(int position);  // and scrolls towards it
    void setProgress(int index, float progress) { items.at(size_t(index))->setProgress(progress); }
    void setScroll(float x, float y);
    bool IsInView(const ColorPickerItem& item) const;

private:
    Delegate<void(int)> _onColorClick;
    size_t _lastPosition = 0;
};

}  // namespace ColorSubMoudle
