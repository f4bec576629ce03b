#pragma once

// The answer to a price that the general wallet can't pay: "Can't Purchase!", whose buttons only close it.
namespace ShortageAlert {

// From now on the wallet's news brings it up. Once at launch; further calls change nothing.
void listen();

} // namespace ShortageAlert
