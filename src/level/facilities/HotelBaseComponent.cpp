/*
 * Builds a facility from its table data and keeps its look, outputs and state in step with its
 * upgrade level. Create finds the registered kind and adds it to a node, Init stores the data, and
 * OnMapComponentsInited later links it to its dependency and props. InitData is the common path
 * for Init, Reset and Upgrade: it settles the level to show, sets the work time and staff, then
 * binds the nodes. An unlock is first only queued on the map; Upgrade, often called from the
 * middle of an animation, makes it real.
 */
#include "level/facilities/HotelBaseComponent.h"

#include "app/core/DebugUtil.h"
#include "assets/objects/AnimatorCallbackHelper.h"
#include "config/core/HotelConfigManager.h"
#include "engine/data/Text.h"
#include "engine/ui/Graphic.h"
#include "level/ClientMgr.h"
#include "level/facilities/FacilityKind.h"
#include "level/facilities/props/HotelMapAppendObject.h"
#include "level/facilities/props/MapAppendControllerBase.h"
#include "level/map/HotelMapBaseController.h"
#include "level/map/HotelMapResController.h"
#include "player/fashion/EmployeeType.h"
#include "player/upgrades/HotelUpgradeModel.h"
#include "ui/figures/OssaController.h"
#include "ui/sound/AudioManager.h"

using Ferrunkit::DebugUtil;

// Who may work a facility, by the number that its table has for them.
static std::vector<EmployeeType> WorkersByCode(int code) {
    using enum EmployeeType;
    // The table's number is the index, so the order of these rows must not change: 0 is a waiter
    // alone, 3 a waiter or a cleaner robot.
    static const std::vector<EmployeeType> Workers[] = {
        {WAITER},
        {RECEPTIONIST},
        {CLEANERROBOT},
        {WAITER, CLEANERROBOT},
        {RECEPTIONIST, CLEANERROBOT},
        {WAITER, RECEPTIONIST},
        {WAITER, RECEPTIONIST, CLEANERROBOT},
        {MAGICBROOM},
        {WAITER, MAGICBROOM},
    };
    // A number outside the rows, such as -1 or 9, gives a list holding just NONE.
    return code >= 0 && code < std::ssize(Workers) ? Workers[code] : std::vector{NONE};
}

// Only children whose names begin with "Level" are touched, so "Lock" and other parts keep their
// state. When kept is null, all the levels are hidden.
static void HideLevelsBut(const Node& parent, const Ref<Node>& kept) {
    for (const Ref<Node>& child : parent.Children()) {
        if (child != kept && child->Name.starts_with("Level")) child->SetActive(false);
    }
}

// If a type was entered twice, the first entry wins.
const FacilityKind* FacilityKind::Find(eHotelComponentType type) {
    const auto& kinds = Registered<FacilityKind>::All();
    auto kind = std::ranges::find(kinds, type, &FacilityKind::Type);
    return kind == kinds.end() ? nullptr : &*kind;
}

// --- Its life on the map --------------------------------------------------------------------------------------------

HotelBaseComponent::HotelBaseComponent(eHotelComponentType type) : CType(type) {}

// Defined here because the header only declares MapAppendControllerBase, and destroying the
// unique_ptrs to it needs the full type.
HotelBaseComponent::~HotelBaseComponent() = default;

Ref<HotelBaseComponent> HotelBaseComponent::Create(eHotelComponentType type, Node& node) {
    if (const FacilityKind* kind = FacilityKind::Find(type)) {
        HotelBaseComponent& facility = kind->AddTo(node);
        // Set after the facility has been added, so a kind's constructor can't rely on
        // KeepsItsPace.
        facility._keepsItsPace = kind->KeepsItsPace;
        return facility;
    }
    DebugUtil::LogError("初始化区域失败：ToolsArea Type ={0} 的区域类型未处理！", int(type));
    return nullptr;
}

// Dereferences the controller without a test, so it may be called only while there is a map.
HotelMapBaseController& HotelBaseComponent::MapBaseController() { return *ClientMgr::Instance().MapBaseController; }

void HotelBaseComponent::SetLayers(Ref<Node> back, Ref<Node> ui) {
    BackLayer = back;
    UILayer = ui;
    MainAnimator = GetComponent<Animator>();
    // When the animator sits on the back layer, its clip's "change" event arrives at that node and
    // not here, so a helper there passes it on to Upgrade. For the facility's own animator,
    // OnClipEvent does the same.
    if (!MainAnimator && back && back->Get<Animator>()) {
        MainAnimator = back->Get<Animator>();
        back->GetOrAdd<AnimatorCallbackHelper>().changeCallback = {this, &HotelBaseComponent::Upgrade};
    }
    if (ui) _badges.Bind(*ui);
}

void HotelBaseComponent::Init(HotelComponentData data) {
    // The data must be in place first, since InitData reads every table through it.
    _data = std::move(data);
    AddEventListener();
    InitData();
}

// Looks up other facilities by area, so all of them must exist by now.
void HotelBaseComponent::OnMapComponentsInited() {
    HotelMapBaseController& map = MapBaseController();
    if (WorkDependOnArea() > 0) WorkDependComponent = map.GetComponentByAreaID(WorkDependOnArea());
    if (WorkDependComponent) WorkDependComponent->RegsterWorkRelierComponent(this);

    // Emptied first, so that a second call doesn't double the props.
    AppendControllers.clear();
    if (!map.MapResController) return;
    for (const Ref<HotelMapAppendObject>& marker : map.MapResController->MapComponentAppendObjects) {
        if (!marker || marker->OwnerAreaId != AreaId()) continue;
        auto prop = MapAppendControllerBase::CreateController(*marker, *this);
        if (prop) AppendControllers.push_back(std::move(prop));
    }
}

void HotelBaseComponent::Reset() {
    ClearWork();
    const std::vector<int>& toUnlock = MapBaseController().WaitShowUnlockIds;
    // InitData also sets the outputs to 0, so a facility still waiting for its unlock show keeps
    // its count and look.
    if (std::ranges::find(toUnlock, ID()) == toUnlock.end()) InitData();  // else its show is still to come
    StopWorkSound();
    _badges.HideHint();
    ChangeWorkTimer(false);
    Worker = nullptr;
    for (auto& prop : AppendControllers) prop->OnReset();
}

// Not so its marks: a guide may show some during its pause.
void HotelBaseComponent::SetLookPaused(bool paused) {
    // Resuming sets the speed to 1, whatever it was before the pause.
    float speed = paused ? 0 : 1;
    auto tell = paused ? &OssaController::Pause : &OssaController::Resume;
    for (const Ref<Node>& look : {Ref<Node>(Host()), BackLayer}) {
        if (!look) continue;
        for (auto& animator : look->GetAll<Animator>()) animator->Speed = speed;
        for (auto& figure : look->GetAll<FigureGraphic>()) figure->Speed = speed;
        for (auto& figure : look->GetAll<OssaController>()) (*figure.*tell)();
    }
}

void HotelBaseComponent::Pause() {
    IsPause = true;
    SetLookPaused(true);
    // The id is kept on purpose: it tells Resume that a sound was playing and has to be started
    // again.
    if (_workSoundID != -1) AudioManager::StopSoundById(_workSoundID);
    for (auto& prop : AppendControllers) prop->OnPause();
}

void HotelBaseComponent::Resume() {
    IsPause = false;
    SetLookPaused(false);
    if (_workSoundID != -1) PlayWorkSound(true);
    for (auto& prop : AppendControllers) prop->OnResume();
}

bool HotelBaseComponent::OnBtnClick(bool) {
    // A locked facility takes no click: nothing is pressed and no event goes out.
    if (!IsUnlock()) return false;
    ShowPress();
    CommonEvent::DispatchEvent(EventEnum::CLICK_HOTEL_COMPONENT, this);
    return true;
}

// AudioManager plays the sound, so it would outlast the facility if it weren't stopped here.
void HotelBaseComponent::OnDestroy() { StopWorkSound(); }

// --- Events ---------------------------------------------------------------------------------------------------------

void HotelBaseComponent::AddEventListener() {
    // An override has to call this one too, or the kind misses boosters and its own unlock.
    AddEvent(EventEnum::UseBoost, {this, &HotelBaseComponent::OnUseBoost});
    AddEvent(EventEnum::HOTEL_COMPONENT_UNLOCK, {this, &HotelBaseComponent::OnUnlock});
}

void HotelBaseComponent::OnClipEvent(const std::string& function, const std::string&) {
    if (function == "change") Upgrade();
}

// --- Upgrades -------------------------------------------------------------------------------------------------------

void HotelBaseComponent::OnUnlock(const BaseEvent& event) {
    // Only puts the id on the waiting list. The facility stays locked until Upgrade runs.
    if (IsMyUnlock(event)) MapBaseController().WaitShowUnlockIds.push_back(ID());
}

bool HotelBaseComponent::IsMyUnlock(const BaseEvent& event) const {
    return event.Datas.Size() == 1 && event.Datas.Has<int>(0) && event.Get<int>(0) == ID();
}

void HotelBaseComponent::ShowUpgradeAnim() {
    // The trigger leads to Upgrade only through the clip's "change" event. With an inactive or
    // empty animator that event would not come, so the upgrade is done directly.
    if (MainAnimator && MainAnimator->IsActive() && !MainAnimator->States().empty()) {
        MainAnimator->SetTrigger("upgrade");
    } else {
        bool isSecondDesk = LowerCase(Host().Name).starts_with("receptioncheck");
        if (!isSecondDesk) DebugUtil::LogError("{0} 缺少升级动画，异常！！！", Host().Name);
        Upgrade();
    }
    for (auto& prop : AppendControllers) prop->OnShowUpgradeAnim();
}

void HotelBaseComponent::Upgrade() {
    Row<HotelUpgradeConfig> config = ClientMgr::Instance().UpgradeModel->GetConfigByID(ToolId());
    if (!config) return DebugUtil::LogError("升级失败，升级表读取出错{0}/", ToolId());
    // The lock and the new row must both be set before InitData, because ShowLook reads IsUnlock
    // and the level's numbers come from the row.
    if (MayUnlock(*config)) _data.IsUnlock = true;
    _data.Upgrade(config);
    InitData();
    OnUpgrade();
    // InitData has emptied the outputs, so an automatic facility starts filling them again, but
    // only during a game. A work still running makes DoWork refuse.
    if (IsAutoWork() && ClientMgr::Instance().IsInTheGame) DoWork(Worker);
    for (auto& prop : AppendControllers) prop->OnUpgarde();
}

void HotelBaseComponent::OnUpgrade() {
    // Runs over a copy, so an action may add or remove actions without upsetting the loop.
    for (const Action& action : std::vector(OnUpgradeActions)) action();
}

// The outputs have an upgrade level of their own, so their nodes are bound again. The facility's
// level and count stay as they are.
void HotelBaseComponent::UpgradeOutput() {
    _data.UpdateOutput();
    BindOutputs();
}

int HotelBaseComponent::GetDisplayLevel() const {
    auto look = ClientMgr::Instance().UpgradeModel->GetUpgradeItemByID(ImageId());
    return look ? look->Level() : 0;
}

// --- Its look -------------------------------------------------------------------------------------------------------

void HotelBaseComponent::InitData() {
    // Must come first: it may replace UpgradeCfg, and the time below is read from that.
    int look = LookLevel();
    // Set directly and not through SetCount, since the output nodes may still be those of the
    // former level. BindOutputs shows the new count.
    _count = 0;
    SetTimeCost(UpgradeConfig()->TimeCost);
    WorkerTypeList = WorkersByCode(ToolsConfig()->Worker);
    ShowLook(look);
    BindOutputs();
    HideStep();
    HideRest();
    _badges.ShowTimer(false);
    OnInitData();
}

// A facility may look like the level of another upgrade, and may have to keep up with that one.
int HotelBaseComponent::LookLevel() {
    HotelUpgradeModel& upgrades = *ClientMgr::Instance().UpgradeModel;
    // With no other upgrade to look like, its own level decides.
    if (ImageId() == ID() || !upgrades.GetUpgradeItemByID(ImageId())) return Level();
    int level = GetDisplayLevel();
    // Example: own level 2, look at level 3. Without LevelDependImage it looks like level 3 and
    // keeps the numbers of level 2; with it, its own upgrade is raised to 3 as well.
    if (!LevelDependImage() || level == Level() || !upgrades.GetUpgradeItemByID(ID())) return level;
    upgrades.GetUpgradeItemByID(ID())->UpgradeNow(level);
    if (auto config = HotelConfigManager::Instance().GetUpgradeConfigByIDAndLevel(ID(), level))
        _data.UpgradeCfg = config;
    DebugUtil::Log("ID={0}的工具配置等级依赖外观等级的校验，升级到{1}级", ID(), level);
    return level;
}

void HotelBaseComponent::ShowLook(int level) {
    std::string name = Format("Level{0}", level);
    CurLevelTrans = Host().Find(name);
    CurBackLevelTrans = BackLayer ? BackLayer->Find(name) : nullptr;
    // A missing node is logged but doesn't stop the rest, because Show passes over null.
    if (!CurLevelTrans) DebugUtil::LogError("{0}/Level{1}结点找不到", Host().Name, Level());
    HideLevelsBut(Host(), CurLevelTrans);
    if (BackLayer) HideLevelsBut(*BackLayer, CurBackLevelTrans);
    Show(Host().Find("Lock"), !IsUnlock());
    Show(CurLevelTrans, IsUnlock());
    Show(CurBackLevelTrans, IsUnlock());

    LevelAnimator = CurLevelTrans ? CurLevelTrans->Get<Animator>() : nullptr;
    // The front look's animator goes first; the back layer's serves when the front has none.
    if (!LevelAnimator && CurBackLevelTrans) LevelAnimator = CurBackLevelTrans->Get<Animator>();
}

void HotelBaseComponent::BindOutputs() {
    if (Output().empty() || !ShowOutput() || !CurLevelTrans) return;
    Ref<Node> items = FindObject("Items");
    if (!items) return DebugUtil::LogError("产出结点错误 {0}/{1}/Items", Host().Name, CurLevelTrans->Name);
    const Row<HotelUpgradeConfig>& product = Output().front()->UpgradeCfg;
    // The node's level is that of the first output's own upgrade, not of this facility. An output
    // without an upgrade uses "Level0".
    int level = product ? product->Level : 0;
    _outputs = items->FindDeep(Format("Level{0}", level));
    HideLevelsBut(*items, _outputs);
    if (!_outputs) return DebugUtil::LogError("产出结点错误 {0}/{1}/Level{2}", Host().Name, items->Name, level);
    _outputs->SetActive(true);
    if (product && product->IsCombine) {
        // A combined product has no art of its own on the map, so each place gets the sprite of
        // the first output.
        for (auto& place : _outputs->Children()) place->Get<Image>()->SetSprite(Output().front()->GetSprite());
    }
    RefreshOutput();
}

void HotelBaseComponent::RefreshOutput() {
    if (!ShowOutput() || !_outputs) return;
    // With a count of 2 and 3 places, the first two are shown. A facility without slots has a
    // Count of 1, so its first place stays visible.
    for (size_t i = 0; i < _outputs->ChildCount(); ++i) _outputs->Child(i).SetActive(int(i) < Count());
}

void HotelBaseComponent::PlayHint() {
    if (IsUnlock()) _badges.PlayHint();
}

void HotelBaseComponent::Show(const Ref<Node>& part, bool shown) {
    if (part) part->SetActive(shown);
}

// Roots are tried from the front look to the interface layer, and the first match wins. For
// "Items/Cup", Items is sought at any depth and Cup from there. A root that has Items but no such
// Cup is passed over, and the search goes on.
Ref<Node> HotelBaseComponent::FindObject(std::string_view name) const {
    size_t slash = name.find('/');
    for (const Ref<Node>& root : {CurLevelTrans, CurBackLevelTrans, BackLayer, UILayer}) {
        Ref<Node> found = root ? root->FindDeep(name.substr(0, slash)) : nullptr;
        if (found && slash != name.npos) found = found->Find(name.substr(slash + 1));
        if (found) return found;
    }
    DebugUtil::Log("未在{0}下找到{1}对象", Host().Name, name);
    return nullptr;
}

Ref<OssaController> HotelBaseComponent::LevelFigure(std::string_view path) const {
    // Goes by the facility's own level, which can differ from the level it looks like.
    return FigureAt(Host().Find(Format("Level{0}/{1}", Level(), path)));
}

Ref<OssaController> HotelBaseComponent::FigureAt(Ref<Node> node) {
    if (!node) return nullptr;
    auto figures = node->GetAll<FigureGraphic>();
    if (figures.empty()) return nullptr;
    // The controller is put on the node that holds the first figure, which may lie below the given
    // one, and is created if it isn't there yet.
    return figures.front()->Host().GetOrAdd<OssaController>();
}
