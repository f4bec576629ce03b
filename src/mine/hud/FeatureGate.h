#pragma once

class ProductionCell;
struct RemoteText;

// What the HUD's buttons know of the level gates behind which their features lie.
namespace FeatureGate {

// Values of the remote setting `lockHudButtons`; with any other value, nothing is seen of a feature until its
// gate is passed.
inline constexpr int kLocksOnButtons = 1, kLocksOnShafts = 2;

struct Shaft {
    int number = 0; // from 1; 0 for a gate that names no shaft
    int level = 0;  // that the gate asks for
    ProductionCell* cell = nullptr;
};
// The cell is null when the gate names no shaft of the mine.
Shaft shaftOf(const RemoteText& gate);

// The answer of a locked button; `hint` follows "Unlock mine 2" or "Keep upgrading".
void refuse(const RemoteText& gate, const char* hint);
// True once for each installation, while the gate's shaft stands exactly at the gate's level.
[[nodiscard]] bool takeAnnouncement(const RemoteText& gate, const char* unannouncedKey);

} // namespace FeatureGate
