/*
 * Runs one stage's figures from the phases of a TimedService. When the phase changes,
 * OnStatusChange starts the set and one performer if the service is serving, and otherwise idles
 * the set and hides both performers. Bind looks up the figures for the present level and has to
 * come before a show, since the pointers start out empty.
 */
#include "level/themes/stage/StageShow.h"

#include "app/core/DebugUtil.h"
#include "engine/data/Text.h"
#include "level/facilities/HotelBaseComponent.h"
#include "ui/figures/OssaController.h"

using Ferrunkit::DebugUtil;

static Ref<OssaController> FindCastMember(const HotelBaseComponent& stage, const char* path, const char* ifMissing) {
    Ref<OssaController> figure = stage.LevelFigure(path);
    if (!figure) DebugUtil::LogError(ifMissing, stage.Level());
    return figure;
}

StageShow::StageShow(Cast cast) : _cast(cast) {
    _service.OnChange = [this](TimedService::Phase) { OnStatusChange(); };
}

void StageShow::Bind(const HotelBaseComponent& stage) {
    _level = stage.Level();
    ShowTimeDuration = stage.TimeLast();
    stageOssaController = FindCastMember(stage, _cast.SetPath, "舞台未找到Ossa组件，Level={0}");
    dancerOssaController = FindCastMember(stage, "Dancer", _cast.NoDancer);
    singerOssaController = FindCastMember(stage, "Singer", "舞台未找到Singer歌手Ossa组件，Level={0}");
    if (IsOn()) {
        StartDisplay();
    } else {
        StopDisplay();
    }
}

void StageShow::OnStatusChange() {
    // Indexed by eStageStatus, so the entries must keep its order; None logs nothing.
    constexpr const char* News[] = {nullptr, "舞台启动中！", "舞台开始表演！", "舞台停止表演！"};
    if (IsOn()) {
        StartDisplay();
    } else {
        StopDisplay();
    }
    if (const char* news = News[int(Status())]) DebugUtil::Log("{0}", news);
}

// One who is still on the stage makes way for the other.
void StageShow::StartDisplay() {
    LoopSet("Loop");
    Ref<OssaController> performer = IsDancerShowNext ? dancerOssaController : singerOssaController;
    Ref<OssaController> other = IsDancerShowNext ? singerOssaController : dancerOssaController;
    if (other) other->Host().SetActive(false);
    // One who is already on keeps playing instead of starting over.
    if (performer && !performer->Host().IsOn()) {
        performer->Host().SetActive(true);
        performer->PlayLoop(IsDancerShowNext ? _cast.Dance : "animation");
    }
    // From here on the flag names the following show: after the dancer's it is false, so the
    // singer is next.
    IsDancerShowNext = !IsDancerShowNext;
}

void StageShow::StopDisplay() {
    LoopSet("Idle");
    for (const Ref<OssaController>& performer : {dancerOssaController, singerOssaController}) {
        if (performer) performer->Host().SetActive(false);
    }
}

void StageShow::LoopSet(const char* mood) const {
    // With a FirstSetNumber of 1, level 2 plays "Leve3_Loop".
    if (stageOssaController) stageOssaController->PlayLoop(Format("Leve{0}_{1}", _level + _cast.FirstSetNumber, mood));
}
