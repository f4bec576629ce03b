#pragma once

// How often this thread has waited for the disk.
int diskWaits();
