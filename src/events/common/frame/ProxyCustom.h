#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/buses/EventDispatcher.h"
#include "events/common/frame/Entities.h"

namespace Activity {

enum class eCustomStatus { None, Novice, NonNovice };  // the numbers are in the save
const char* ToText(eCustomStatus status);

// Owns all runs, and moves the player along the chains of events that the game starts by itself. A chain's run opens
// only once the server has confirmed it and sent its tables.
class ProxyCustom {
public:
    ProxyCustom() = default;
    ProxyCustom(const ProxyCustom&) = delete;

    void Init();
    void Dispose();
    void Update();  // each frame

    int GetFetchCd() const { return _base.FetchCd; }
    int GetAdvancedDays() const { return _base.AdvanceDays; }
    int GetOpenCd() const { return _base.OpenCd; }
    bool IsActivityValid(const std::string& activityType) const { return _defines.contains(activityType); }
    bool CheckOpenType(ActivityMode mode, const std::string& activityType, const List<int>& openType,
                       const List<int>& openTypeParam) const;

    // None, with an error, for what the game's table doesn't know. A run of the server's is made when first asked for.
    std::shared_ptr<EntityBase> GetEntity(ActivityMode mode, const std::string& activityType,
                                          const std::string& activityId, const std::string& userData);
    std::map<std::string, std::string> GetActivityCustom();  // the chains' runs that aren't over: type and user data

    // For an event that knows of more runs of its own than the chain does: all before the last are ended at startTime,
    // and with an endTime all new ones then. True when anything has changed.
    bool SyncActivityCustom(int runCount, const std::string& activityType, const std::string& activityId,
                            uint64_t startTime, uint64_t endTime);

    static eCustomStatus Status();
    bool UpdateStatus();  // true when it has changed
    std::string DescribeChains();

private:
    using GroupRow = Tamberlo::Config::Activity::Group;
    using Item = Shared<StorageActivityCustomItem>;
    struct Chain {
        std::vector<ChainRow> Rows;                       // that are available
        std::vector<std::shared_ptr<EntityCustom>> Runs;  // the oldest first
        int RowsOf(const std::string& type) const;
        int RunsOf(const std::string& type) const;
        bool IsComplete() const;
    };

    void ReadTables();
    void AddRow(const ChainRow& row, std::map<std::string, int>& groupOfType);
    bool Restore(const Item& item);
    const DefineRow* FindDefine(const std::string& activityType, const char* consequence = "") const;
    void AddRun(const ChainRow& row, const Item& item);
    static Item NewItem(const ChainRow& row);

    static bool IsValid(const std::string& validType);
    static bool UpdateTime();
    void UpdateEntity(bool isInitialising = false);
    bool Advance(const GroupRow& group);
    static const ChainRow* NextRow(const GroupRow& group, const Chain& chain);
    void OnActivityStateChanged(const BaseEvent& event);
    std::vector<std::shared_ptr<EntityCustom>> AllRuns() const;

    Listening _listening;
    Tamberlo::Config::Activity::Base _base;
    std::vector<GroupRow> _groups;
    std::map<std::string, DefineRow> _defines;                         // by type
    std::map<int, ChainRow> _rows;                                     // by id, available or not
    std::map<int, Chain> _chains;                                      // by group
    std::map<std::string, std::shared_ptr<EntityCustom>> _customRuns;  // by user data
    std::map<std::pair<std::string, std::string>, std::shared_ptr<EntityOperating>> _operatingRuns;  // by type and id
};

}  // namespace Activity
