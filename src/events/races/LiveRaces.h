#pragma once
#include "events/races/Model.h"

// Who wins so many levels first, on floats across the hotel's pool.
class SpeedRaceActivityModel : public Activity::ModelBase<SpeedRaceActivityModel, Race::Model> {
public:
    static constexpr const char* TypeName = "SpeedRaceActivityModel";
    SpeedRaceActivityModel();

    Race::RaceTables& Tables() const override;
    Race::RaceRecord Storage() const override;
    Race::History Past() const override;
    void OpenMain() override;

private:
    bool HasRecord() const override;
    std::vector<int> RaceTypesOfAllRuns() const override;
};

namespace EventAmbassador {

// Who collects so many likes first, as staff on a stage: waiters in the qualifier, receptionists on the second day.
class Model : public Activity::ModelBase<Model, Race::Model> {
public:
    static constexpr const char* TypeName = "EventAmbassador.Model";
    Model();

    Race::RaceTables& Tables() const override;
    Race::RaceRecord Storage() const override;
    Race::History Past() const override;
    void OpenMain() override;
    std::string GetOssaName(bool isBot) const override;
    bool IsEnd() override;

private:
    bool HasRecord() const override;
    std::vector<int> RaceTypesOfAllRuns() const override;
};

}  // namespace EventAmbassador
