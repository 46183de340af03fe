/*
 * Gives the default answer to taps: a press effect if wanted, and false, since the tap hasn't
 * counted.
 */
#include "level/facilities/BaseComponent.h"

#include "app/core/DebugUtil.h"
#include "ui/common/CommonUtils.h"

bool BaseComponent::OnBtnClick(bool doScale) {
    if (doScale) ShowPress();
    return false;
}

bool BaseComponent::OnDoubleClick(bool doScale) {
    if (doScale) ShowPress();
    Ferrunkit::DebugUtil::LogError("触发双击");
    return false;
}

void BaseComponent::ShowPress() { CommonUtils::DoScale(Host()); }
