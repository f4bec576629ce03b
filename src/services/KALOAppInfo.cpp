#include "services/KALOAppInfo.h"

#include "engine/system/Json.h"
#include "engine/system/Settings.h"

#include <cmath>
#include <limits>

namespace {

// A member of the reply is stored under the app's id, "_" and the member's name.
constexpr char kTitle[] = "title", kScore[] = "score", kRatings[] = "ratings", kReviews[] = "reviews",
               kMinInstalls[] = "minInstalls", kInstalls[] = "installs";

std::string textOf(const Value& member) {
    return member.kind() == Value::Kind::Text ? member.asText() : "";
}

int countOf(const Value& member) {
    return member.kind() == Value::Kind::Int ? member.asInt() : 0;
}

float numberOf(const Value& member) {
    const bool isNumber = member.kind() == Value::Kind::Int || member.kind() == Value::Kind::Double;
    const bool fits = std::abs(member.asDouble()) <= std::numeric_limits<float>::max();
    return isNumber && fits ? static_cast<float>(member.asDouble()) : 0;
}

std::string displayForm(int count) {
    if (count < 10'000)
        return std::to_string(count);
    if (count < 1'000'000)
        return std::to_string(count / 1000) + " thousands";
    return std::to_string(count / 1'000'000) + " million";
}

} // namespace

KALOAppInfo KALOAppInfo::parseAppInfo(const std::string& reply) {
    const Value members = Json::read(reply);
    return {
        .appId = "",
        .title = textOf(members[kTitle]),
        .score = numberOf(members[kScore]),
        .ratings = countOf(members[kRatings]),
        .reviews = countOf(members[kReviews]),
        .minInstalls = countOf(members[kMinInstalls]),
        .installs = textOf(members[kInstalls]),
    };
}

void KALOAppInfo::setMemberDataToUserDefaults() const {
    const std::string stem = appId + "_";
    Settings::setText(stem + kTitle, title);
    Settings::setFloat(stem + kScore, score);
    Settings::setInt(stem + kRatings, ratings);
    Settings::setInt(stem + kReviews, reviews);
    Settings::setInt(stem + kMinInstalls, minInstalls);
    Settings::setText(stem + kInstalls, installs);
}

KALOAppInfo KALOAppInfo::getMemberDataFromUserDefaults(const std::string& appId) {
    const std::string stem = appId + "_";
    return {
        .appId = "",
        .title = Settings::getText(stem + kTitle),
        .score = Settings::getFloat(stem + kScore),
        .ratings = Settings::getInt(stem + kRatings),
        .reviews = Settings::getInt(stem + kReviews),
        .minInstalls = Settings::getInt(stem + kMinInstalls),
        .installs = Settings::getText(stem + kInstalls),
    };
}

std::string KALOAppInfo::getFormattedRatings() const {
    return displayForm(ratings);
}

std::string KALOAppInfo::getFormattedInstalls() const {
    return displayForm(minInstalls);
}
