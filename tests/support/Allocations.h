#pragma once

// Memory allocations with `new` since the program began, in all threads.
long allocationCount();
