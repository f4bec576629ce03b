#pragma once

// Brings the save of an older version of the app up to date. Versions are stored and compared as floats.
namespace Migrations {

// The version that the save is fit for; 0 after a fresh install.
float storedVersion();

// To be called when the save is loaded. Runs what a save of version `from` needs. Each migration is saved in
// one piece, then the version to which it leads; if a start is cut off, the next one goes on from there. If a
// migration fails, nothing more of this session is saved, and the next start tries again. At the end
// `appVersion` is stored, or the version to which the last migration leads if that is higher.
void run(float from, float appVersion);

} // namespace Migrations
