#pragma once
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "engine/motion/Tween.h"

class Image;
class Slider;

// The bar that served lovers fill. Each point that it passes adds to the level's objective.
class UILoveProgressbarController : public Component {
public:
    struct AwardData {
        float NeedValue = 0;
        int AwardNumber = 0;
        bool IsGet = false;
        Ref<Node> AwardPoint, FillHeart;
        Ref<Image> AwardImage;

        void Show() const;  // the heart once it is paid, the objective until then
    };

    float CurLoveValue = 0, MaxLoveValue = 0;
    std::vector<AwardData> AwardDatas;
    Ref<Slider> ProgressSlider;
    Ref<Node> LoveHeartTrs;       // where hearts land
    Ref<Node> LoveHeartImageTrs;  // what jumps then

    static Ref<UILoveProgressbarController> Create(Node& parent);  // none without its template
    void Reset();                                                  // empty, with the awards of the current level
    void AddLoveValue(int value);

private:
    void OnCreate() override;
    void OnAddLoveValue(const BaseEvent& event) { AddLoveValue(event.Get<int>()); }
    void Init();
    void PlaceAward(AwardData& award, Node& line, Ref<Node> point) const;
    void DoGetAward();
    void Pay(int attempt, int amount) const;
    void FlyObjectIcon(const Node& awardPoint, Action onLast, int flyTimes);
    void ShowFill(float part);
    void Shine();

    Ref<Node> _glow;
    Tween _filling;
    int _attempt = 0;  // counts resets
};
