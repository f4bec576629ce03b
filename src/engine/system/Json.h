#pragma once

#include "engine/system/Value.h"

#include <string_view>

namespace Json {

// The text as values; empty when it is malformed or nested more than 100 levels deep. A later member of the
// same name replaces the earlier one. Whole numbers beyond the range of int are lost: up to 4294967295 they
// turn negative, all others are empty.
Value read(std::string_view text);

} // namespace Json
