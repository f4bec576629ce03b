#include "mine/hud/FeatureGate.h"

#include "core/Folders.h"
#include "core/TagManager.h"
#include "data/IdleItemData.h"
#include "engine/system/Audio.h"
#include "engine/system/Settings.h"
#include "mine/ControlNode.h"
#include "mine/shaft/ProductionCell.h"

FeatureGate::Shaft FeatureGate::shaftOf(const RemoteText& gate) {
    const std::vector<int> pair = IdleItemData::getShaftGate(gate());
    return pair.empty() ? Shaft{} : Shaft{pair[0], pair[1], ControlNode::cellAt(pair[0] - 1)};
}

void FeatureGate::refuse(const RemoteText& gate, const char* hint) {
    Audio::playEffect(Folders::kReplaceSound + "locked-event.mp3");
    const int mine = shaftOf(gate).number;
    AlertView::create("Locked!",
                      (mine == 0 ? "Keep upgrading" : "Unlock mine " + std::to_string(mine)) + hint)
        ->show();
}

bool FeatureGate::takeAnnouncement(const RemoteText& gate, const char* unannouncedKey) {
    const Shaft shaft = shaftOf(gate);
    if (!shaft.cell || shaft.cell->level() != shaft.level || !Settings::getBool(unannouncedKey, true))
        return false;
    Settings::setBool(unannouncedKey, false);
    Settings::flush();
    return true;
}
