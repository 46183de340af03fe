/*
 * Each subsystem here passes its start on to shared managers and keeps no state but IsInit.
 */
#include "start/unused/SpareSubSystems.h"

#include "assets/resources/ResourcesManager.h"
#include "net/account/AccountManager.h"
#include "player/scene/SceneFsm.h"
#include "services/settings/SetModel.h"
#include "ui/texts/LocalizationManager.h"

void Gameplay::AccountSubSystem::Init() { Ferrunkit::Account::AccountManager::Instance().Init(); }

void Gameplay::GameStartWarmer::Start() { SceneFsm::Instance().InitState(); }

void Framework::CookingSubSystem::Start() {
    LocalizationManager::Instance().MatchLanguage();
    Ferrunkit::Account::AccountManager::Instance().Init();
    SetModel::Init();
    Ferrunkit::Asset::ResourcesManager::Instance().SetAlwaysCache(false);
    // Set last, so it is true only once the calls above have returned.
    IsInit = true;
}
