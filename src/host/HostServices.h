#pragma once

// The rows of the host table for analytics, remote settings, attribution, rating and notifications.
//
// The fetch of the remote settings is reported half a second after its start. Scheduled notifications stand
// in notifications.txt of the writable folder, one a line, and outlive the game as they do on a phone.
// Everything else that these services report comes from a script; title/scripts/ has examples.
namespace HostServices {

void install();

} // namespace HostServices
