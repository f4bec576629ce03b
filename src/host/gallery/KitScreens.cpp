#include "data/Resources.h"
#include "host/gallery/Gallery.h"
#include "host/gallery/KitSamples.h"
#include "services/KALORateApp.h"
#include "ui/SoundPanel.h"

std::vector<Gallery::Entry> Gallery::kitScreens() {
    using namespace KitSamples;
    return {
        {"settings", [] { return SoundPanel::create(); }},
        {"double-claim", [] { return doubleClaim(Resources::kCoins, 1000); }},
        {"double-claim-gems", [] { return doubleClaim(Resources::kGems, 20); }},
        {"shortage", shortage},
        {"rate-prompt", [] { return KALORateApp::sharedManager()->showAlertForAppRate(), nullptr; }},

        {"panel", fullPanel},
        {"small-window", smallWindow},
        {"widgets", widgets},
        {"alert", [] { return alert("Locked!", "Unlock mine 5 to open the battles."); }},
        {"alert-russian", [] { return alert("Закрыто!", "Откройте шахту 5, чтобы начать сражения."); }},
        {"alert-entrance", alertEntrance},
        {"cards", [] { return cardList(40); }},
        {"own-cards", ownCards},
        {"video-button", videoButton},
        {"star-burst", starBurst},
    };
}
