#pragma once

// The alert "Can't Purchase!", which opens when the general wallet is short of anything but gems. Its buttons
// only close it.
namespace ShortageAlert {

// Shows the alert whenever the wallet reports that it can't pay. To be called at launch; further calls change
// nothing.
void listen();

} // namespace ShortageAlert
