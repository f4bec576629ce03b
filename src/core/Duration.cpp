#include "core/Duration.h"

#include "core/Numbers.h"
#include "core/Split.h"

int secondsOfDuration(const std::string& text) {
    int seconds = 0;
    for (const auto& piece : splitAtAny(text, " ")) {
        if (piece.size() < 2)
            continue;
        const char unit = piece.back();
        const int length = unit == 'd' ? 86400 : unit == 'h' ? 3600 : unit == 'm' ? 60 : unit == 's' ? 1 : 0;
        seconds = Numbers::sum(seconds, Numbers::product(Numbers::toInt(piece), length));
    }
    return seconds;
}
