// The ways into the rooms of a pass besides its own button: its post card in the album, and the staff's wardrobe.
#include "events/passes/home/HomePass.h"
#include "meta/postcards/PostCardModel.h"
#include "player/fashion/HotelFashionModel.h"

namespace Passes {

namespace {

template <PassName Name>
struct DoorsOf {
    static const PassDescriptor& Descriptor() { return PassDescriptor::Of(Name.Text); }
    static Ref<HomePass> Pass() { return static_cast<HomePass*>(PassEvent::Find(Descriptor()).Get()); }
    static bool IsActive() { return Pass() && Pass()->IsActivityActive(); }
    static bool IsOpen() { return Pass() && Pass()->IsActivityOpenedWithRes(); }
    static void Enter() { Pass()->HomeModel.EnterRoom(); }
    static void EnterTrack(Action onEntered) { Pass()->HomeModel.EnterRoom(true, std::move(onEntered)); }

    static bool Register() {
        const HomeTraits& traits = Descriptor().Home;
        Registered<PostCardEvent>({traits.PostCard, &IsActive, &Enter});
        if (traits.IsLinkedFromFashion) {
            Registered<FashionSource>({HotelFashionModel::FashionOrigin::Valentine2022, &IsOpen, &EnterTrack});
        }
        return true;
    }
};

}  // namespace

static const bool NAMELESS = DoorsOf<"BPValentine2022">::Register() && DoorsOf<"BPMarch2022">::Register() &&
                             DoorsOf<"BPEaster2022">::Register() && DoorsOf<"BPMayParty2022">::Register();

}  // namespace Passes
