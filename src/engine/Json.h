#pragma once

#include "engine/Value.h"

#include <string_view>

namespace Json {

// The text as values; empty when it is broken.
Value read(std::string_view text);

} // namespace Json
