#pragma once

// The answer when the general wallet is short of anything but gems: "Can't Purchase!", whose buttons only
// close it.
namespace ShortageAlert {

// From now on the wallet's news brings it up. Once at launch; further calls change nothing.
void listen();

} // namespace ShortageAlert
