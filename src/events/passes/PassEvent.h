#pragma once
#include <algorithm>

#include "events/common/offers/Event.h"
#include "events/passes/PassDescriptor.h"
#include "events/passes/engine/BattlePassModel.h"
#include "ui/cheats/Cheat.h"

namespace Passes {

// What all season passes are, whether tasks or rooms bring their levels: a run's record and tables, the engine on
// them, what the shop has sold, and what analytics hear. Which pass it is stands in its descriptor.
class PassEvent : public Activity::EventBase, public BattlePass::Owner {
public:
    using Config = Tamberlo::Config::BP::PassConfigManager;
    using Base = Tamberlo::Config::BP::Base;

    // The tasks of home's queue, which all passes share: two never run together.
    static constexpr const char *PopBPNotice = "PopBPNotice", *PopBPMain = "PopBPMain",
                                *PopBPSpecialOffer = "PopBPSpecialOffer";

    explicit PassEvent(const PassDescriptor& descriptor) : Descriptor(descriptor) {}
    static Ref<PassEvent> Find(const PassDescriptor& descriptor);  // none until the game has started its events

    const PassDescriptor& Descriptor;
    BattlePass::BattlePassModel BP{*this};  // only to be asked once a run has been loaded

    std::string ActivityType() const override { return Descriptor.ActivityType; }
    void InitFromServerData(const Activity::Record& record) final;
    bool IsActivityOpened() override { return IsLoaded() && EventBase::IsActivityOpened(); }
    bool IsActivityInReward() override { return IsLoaded() && EventBase::IsActivityInReward(); }
    std::vector<Activity::OwedReward> Owes() override;
    bool IsActivityActive() { return IsActivityOpened() || IsActivityInReward(); }

    bool HasData() const { return bool(Descriptor.Run(StorageKey(), false)); }
    StorageBPHome& GetData() const { return *_run; }  // of the run that was loaded last
    Config& ConfigMgr() const { return Config::Of(Descriptor.Name); }
    const Base& ConfigBase() const { return *ConfigMgr().BaseList.front(); }
    int GetTutorialId(std::string_view type) const;  // "T2_1": the tip of that step
    std::string GetBIInfo(std::string_view action) const;

    bool HasSpecialOffer() { return IsActivityActive() && BP.SpecialOfferActive(); }  // for a button on home
    bool CheckAutoPopSpecialOffer();  // one runs that has not shown itself today, and no guide does
    void AutoPopSpecialOffer();

    // Tokens in a level. Only the passes with rooms put them on orders.
    int GetLevelCoinCnt(int levelId);  // a fresh draw
    virtual bool CanShowLevelStartTip();
    bool NeedWarning(int levelId, int itemCnt);  // leaving the level would lose that many

    // For a window that has come up to run: if that guide is due, it begins after a wait in which input is blocked.
    Routine DoGuide(int number, float seconds);

    void ReportEntranceClick() const;
    void ReportMainShown() const;
    void ReleaseRes() const;  // its pictures, when its windows have closed

    std::optional<BattlePass::BundleInfo> GetBundleInfo(int id, bool isShopId) const override;
    BattlePass::ActivityInfo GetActivityInfo() override;
    std::string GetBIInfo(BattlePass::BpBIType action) const override {
        return GetBIInfo(BattlePass::ToString(action));
    }

    void OnPurchase(const HotelShopConfig& product) { PayToRun({.Mark = product.Id}); }

    virtual std::vector<DebugCfg> GetDebugCfg() = 0;
    std::string Debug_Clear();

protected:
    void MeetGame() override;  // what all passes listen to; a kind of pass calls it first
    void ForgetRun() override;
    void OnActivityStateUpdate(Activity::State, Activity::State) override { BP.UpdateExtraEnergy(false); }
    void OfferNotice(Action opens);  // once a day
    void OfferSpecialOffer();        // its window, once a day

    virtual void CheckTables() const {}  // by Require, before anything is loaded
    virtual void LoadRun() = 0;          // record, tables and BP are ready; also after Debug_Clear
    virtual void ShowPurchase() = 0;     // a bundle has been granted, at home
    virtual void OnLevelByExp() {}       // points have brought a new level

    virtual bool PaysTokensIn(int levelId);
    bool IsVisited(int expToCome) const;
    bool IsLoaded() const { return _run && _loadedKey == StorageKey(); }
    const Shared<StorageBPHome>& Run() const { return _run; }

    // An entry of its cheats that closes the panel. Any answer but "ok" is shown as a refusal.
    DebugCfg Cheat(std::string title, std::string english, std::function<std::string(const std::string& arg)> run);

private:
    void Load();
    void StartAfresh();
    void OnPaid(const Activity::NotedOrder& paid) override;

    void ReportAs(std::string_view action, bool namesType) const;
    void OnLevelStart();
    void OnExpChangedBI(const BaseEvent& event);
    void OnLevelChangedBI(const BaseEvent& event);
    void OnPurchaseSuccess(const BaseEvent& event);
    void OnSpecialOffer(const BaseEvent& event);

    Shared<StorageBPHome> _run;
    std::string _loadedKey, _configJson;
    bool _isGuideComing = false;
};

template <size_t Length>
struct PassName {
    constexpr PassName(const char (&name)[Length]) { std::copy_n(name, Length, Text); }
    char Text[Length];
};

// The model of one pass: Model<TaskPass, "BPCamp2022">::Instance().
template <class Kind, PassName Name>
struct Model : Activity::ModelBase<Model<Kind, Name>, Kind> {
    static constexpr const char* TypeName = Name.Text;
    Model() : Model::ModelBase(PassDescriptor::Of(TypeName)) {}
};

}  // namespace Passes
