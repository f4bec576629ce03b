#pragma once

#include "engine/system/Value.h"

#include <string_view>

namespace Json {

// The text as values; empty when it is malformed or nested more than 100 levels deep. A later member of the
// same name replaces the earlier one. Whole numbers beyond the range of int may come out negative or empty.
Value read(std::string_view text);

} // namespace Json
