
/*
 * Shows a finished postcard: the mailbox opens, and the end of that animation sends a copy of the
 * scene's pigeon along a way of points and closes the box. The way and the pigeon to copy are
 * looked up at the start and after upgrades, the box whenever the look is set up. Pigeons on their
 * way are kept in a list, so that pause, resume and reset reach them.
 */
#include "engine/data/Text.h"
#include "level/spots/HotelGuestComponent.h"
#include "ui/figures/OssaController.h"

namespace {

// A mailbox from which a pigeon takes off with each card.
class PostcardEntity : public FeatureServiceEntityBase {
public:
    using FeatureServiceEntityBase::FeatureServiceEntityBase;

private:
    static constexpr const char *BoxOpenAnimName = "Mailbox_open", *BoxCloseAnimName = "Mailbox_close";

    // A place on the way and the drawing order that the pigeon takes on there.
    struct FlightPoint {
        Vec3 Place;
        int Order = 0;
    };
    struct Pigeon {
        Ref<Node> Body;
        Tween Flight;
    };

    void OnInitData() override;
    void OnInitDataAndComponent() override;
    void OnReset() override;
    void OnPause() override;
    void OnResume() override;
    void OnWorkDone() override;
    void BirdFlyAndCloseBox();
    void SendPigeon();

    Ref<OssaController> _box;
    Ref<Node> _original;
    std::vector<FlightPoint> _way;
    std::vector<Pigeon> _pigeons;
};

// Points of the way are named "a_b_order".
std::optional<int> FlightOrderOf(std::string_view name) {
    // "a_1_30" gives 30, while "a_1" has too few underscores and is no point of the way.
    if (std::ranges::count(name, '_') != 2) return std::nullopt;
    return ToNumber<int>(name.substr(name.rfind('_') + 1));
}

void PostcardEntity::OnInitData() {
    Ref<Node> look = FeatureComponent.CurLevelTrans;
    _box = HotelBaseComponent::FigureAt(look ? look->Find("Mailbox/Root") : nullptr);
    if (_box) _box->ResetData();
}

void PostcardEntity::OnInitDataAndComponent() {
    _way.clear();
    Ref<Node> root = FeatureComponent.Host().Find("PigeonRoot");
    _original = root ? root->Find("Pigeon") : nullptr;
    if (!_original) return;
    // The original is just a pattern to copy and stays hidden; SendPigeon switches its copies on.
    _original->SetActive(false);
    root->Visit([this](Node& point) {
        auto order = FlightOrderOf(point.Name);
        // Points are kept in the order of the visit. The number in the name is the drawing order
        // and doesn't sort the way.
        if (order && point.IsOn()) _way.push_back({point.LocalPosition(), *order});
        return point.IsOn();
    });
}

void PostcardEntity::OnReset() {
    for (Pigeon& pigeon : _pigeons) {
        if (pigeon.Body) pigeon.Body->Destroy();
    }
    _pigeons.clear();
}

void PostcardEntity::OnPause() {
    for (Pigeon& pigeon : _pigeons) pigeon.Flight.Pause();
}

void PostcardEntity::OnResume() {
    for (Pigeon& pigeon : _pigeons) pigeon.Flight.Play();
}

void PostcardEntity::OnWorkDone() {
    // While the box is still at its opening animation, another finished work doesn't start it
    // again or send a second pigeon.
    if (!_box || _box->CurrentAnimationName() == BoxOpenAnimName) return;
    _box->PlayOnece(BoxOpenAnimName, {this, &PostcardEntity::BirdFlyAndCloseBox});
}

void PostcardEntity::BirdFlyAndCloseBox() {
    // Without a pigeon to copy or a way to fly, the box still closes.
    if (_original && !_way.empty()) SendPigeon();
    _box->PlayOnece(BoxCloseAnimName);
}

void PostcardEntity::SendPigeon() {
    constexpr size_t LongLeg = 2;  // the one across the map
    // The copy gets the original's parent, as the places of the way are local positions.
    Ref<Node> body = _original->CopyTo(*_original->Parent());
    Ref<Canvas> canvas = body->GetOrAdd<Canvas>();
    canvas->OwnSorting = true;
    canvas->SetOrder(_way.front().Order);
    body->SetLocalPosition(_way.front().Place);
    body->SetActive(true);
    Ref<OssaController> figure = HotelBaseComponent::FigureAt(body->Find("Root"));
    if (figure) figure->PlayLoop("fly");

    Tween flight = Tween::Sequence().SetOwner(body);
    // Starts at 1 because the pigeon already stands at point 0. Four points give legs of 1, 4 and
    // 1 seconds, 6 in all.
    for (size_t i = 1; i < _way.size(); ++i) {
        flight.Append(Tween::MoveLocal(*body, _way[i].Place, i == LongLeg ? 4 : 1).SetEase(Ease::Linear));
        // The order changes on arrival, so during a leg the pigeon keeps that of the point it has
        // left.
        flight.Then([canvas, order = _way[i].Order] { canvas->SetOrder(order); });
    }
    flight.Then([body] { body->Destroy(); });
    // A pigeon destroys its body at the end of the flight but leaves its entry behind; such
    // entries are cleared here, when the next one sets off.
    std::erase_if(_pigeons, [](const Pigeon& pigeon) { return !pigeon.Body; });
    _pigeons.push_back({body, flight});
}

}  // namespace

static const Registered<ServiceEntity> NAMELESS{ServiceEntity::Of<PostcardEntity>(SpecialServiceType::Postcard)};
