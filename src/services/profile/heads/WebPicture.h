#pragma once
#include <string>

#include "engine/core/Delegate.h"
#include "engine/ui/Graphic.h"

// Lets an image show a PNG or JPEG from the web. The image stays as it is until that has come, and also when the
// address isn't one of http or https, or what comes is no picture. Of several wishes for one image the last counts.
class WebPicture : public Component {
public:
    enum class Cut { Whole, Round };

    static void Show(Image& image, const std::string& address, Cut cut = Cut::Whole, Action onShown = nullptr);

private:
    static void Cancel(Image& image);  // what is under way is no longer wanted
    void OnBytes(const std::string& address, const std::string& bytes);

    std::string _wanted;
    Cut _cut = Cut::Whole;
    Action _onShown;
};
