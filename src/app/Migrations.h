#pragma once

// Brings the save of an older version of the app up to date. Versions are compared as floats, in which they
// are stored.
namespace Migrations {

// The version that the save is fit for; 0 after a fresh install.
float storedVersion();

// Runs what a save of version `from` needs, on the loaded lists. Each migration is written as a whole and
// then noted, so a start that is cut off goes on with the next one; so does one that can't run now. Then
// `appVersion` is stored, but never less than the last migration leads to.
void run(float from, float appVersion);

} // namespace Migrations
