#pragma once

#include <string>

// Seconds of a duration such as "1d 10h 30m 5s". A piece without number or unit adds nothing.
int secondsOfDuration(const std::string& text);
