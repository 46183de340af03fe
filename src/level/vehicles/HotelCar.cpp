/*
 * Builds a guest's car from the template that his avatar names, and ties it to whoever drives it.
 * GuestDrive makes the guest the first driver, HandOver passes the car to an employee, and Parked
 * hides it and sends the driver through the back door until Release frees him and destroys the
 * car. Some cars consist of two copies of the template, and Halves lets the other methods treat
 * both alike.
 */
#include "level/vehicles/HotelCar.h"

#include "app/core/DebugUtil.h"
#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/motion/Animator.h"
#include "level/ClientMgr.h"
#include "level/guests/Guest.h"
#include "level/map/HotelMapBaseController.h"
#include "level/staff/Employee.h"
#include "ui/figures/OssaController.h"

Ref<HotelCar> HotelCar::GuestDrive(Guest& guest) {
    std::string path = Format("UI/TarvikMaps/Map{0}/{1}", ClientMgr::Instance().CurMapId(), guest.GuestCarAvatar);
    auto source = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>(path);
    if (!source) {
        Ferrunkit::DebugUtil::LogError("there is no car {0}", path);
        return nullptr;
    }
    HotelCar& car = source->MakeIn(guest.Host()).Add<HotelCar>();
    car.Host().Name = Format("GuestCar_{0}", guest.ID);
    car.AvatarName = guest.GuestCarAvatar;
    car.Owner = guest;
    guest.GuestCar = car;
    // The second copy has to exist before SetDriver, which places and turns both halves.
    if (car.Host().Find("Back")) car.AddBack(source->MakeIn(guest.Host()));
    car.SetDriver(guest);
    return car;
}

void HotelCar::AddBack(Node& twin) {
    _back = twin;
    twin.Name = Host().Name + "_Back";
    // The twin shows its "Back" part alone and the car hides its own, so that part appears once.
    for (auto& part : twin.Children()) part->SetActive(part->Name == "Back");
    Host().Find("Back")->SetActive(false);
}

std::vector<Ref<Node>> HotelCar::Halves() const {
    std::vector<Ref<Node>> halves{Host()};
    if (_back) halves.push_back(_back);
    return halves;
}

void HotelCar::OnDestroy() {
    Ferrunkit::DebugUtil::Log("客人车辆{0} OnDestroy", Host().Name);
    // The twin hangs under the driver and not under the car, so it doesn't go with it.
    if (_back) _back->Destroy();
}

// --- Who drives -----------------------------------------------------------------------------------------------------

void HotelCar::SetDriver(Character& driver) {
    // Done before the new link is set, so that passing the car to its present driver still leaves
    // him linked.
    if (Driver) Driver->CarDriveNow = nullptr;
    Driver = driver;
    driver.CarDriveNow = this;
    for (auto& half : Halves()) half->SetParent(driver.Host(), false);
    SetCarSortingOrder();
    SetCarOrientation();
}

void HotelCar::HandOver(Employee& employee) {
    employee.IsInService = true;
    employee.SetPoint(Character::MapBaseController()->GetKeyPoint(eScenePointType::CarStop));
    SetDriver(employee);
}

void HotelCar::Parked() {
    constexpr float LongestWayBack = 1.5f;
    // A second call, or a car without a driver, skips the walk and releases at once.
    if (std::exchange(_isParked, true) || !Driver) return Release();
    PlayStopAinm();
    for (auto& half : Halves()) half->SetActive(false);
    // Release comes after 1.5 seconds even if the driver hasn't reached the door by then.
    Tween::Call(LongestWayBack, {this, &HotelCar::Release}, true);
    Driver->SetPoint(Character::MapBaseController()->GetKeyPoint(eScenePointType::BackDoorIn));
    Driver->MoveTo(eScenePointType::BackDoorOut, {this, &HotelCar::Release}, true);
}

void HotelCar::Release() {
    // Driver is emptied as it is read, so a repeated call can't free him twice.
    if (auto driver = std::exchange(Driver, nullptr)) {
        driver->CarDriveNow = nullptr;
        if (auto* employee = dynamic_cast<Employee*>(driver.Get())) employee->IsInService = false;
    }
    Host().Destroy();
}

// --- How it looks ---------------------------------------------------------------------------------------------------

void HotelCar::SetCarSortingOrder() {
    Host().SetLast();
    if (_back) _back->SetFirst();
}

// A car is drawn looking to the right.
void HotelCar::SetCarOrientation() {
    constexpr Vec2 FromDriver{-30, -20};
    // The offset is mirrored along with the picture: x is -30 for a driver who looks right and 30
    // for one who looks left. Without a driver or figure, right is taken.
    float side = Driver && Driver->ossaController && Driver->ossaController->IsOrientationLeft() ? -1 : 1;
    for (auto& half : Halves()) {
        half->SetLocalScale({side, 1, 1});
        half->SetLocalPosition({FromDriver.X * side, FromDriver.Y});
    }
}

void HotelCar::SetGoing(bool going) {
    for (auto& half : Halves()) {
        auto animator = half->Get<Animator>();
        if (!animator) continue;
        animator->SetBool("go", going);
        animator->SetBool("stop", !going);
    }
}

void HotelCar::SetPause(bool paused) {
    for (auto& half : Halves()) {
        // The "go" and "stop" flags are left alone, so the same animation carries on after the
        // pause.
        if (auto animator = half->Get<Animator>()) animator->Speed = paused ? 0 : 1;
    }
}
