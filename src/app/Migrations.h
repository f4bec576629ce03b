#pragma once

// Brings the save of an older version of the app up to date. Versions are compared as floats, as they are
// stored.
namespace Migrations {

// The version that the save is fit for; 0 after a fresh install.
float storedVersion();

// Runs what a save of version `from` needs, on the loaded lists. Each migration is saved in one piece, and
// after it the version to which it leads: if a start is cut off, the next start continues from there. If a
// migration can't run now, nothing of this session is saved, and the next start tries again. At the end
// `appVersion` is stored, or the version to which the last migration leads if that is higher.
void run(float from, float appVersion);

} // namespace Migrations
