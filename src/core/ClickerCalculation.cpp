#include "core/ClickerCalculation.h"

#include "core/CustomMath.h"
#include "core/Numbers.h"
#include "engine/system/Log.h"

#include <algorithm>

namespace {

constexpr int kExactDigits = 99;

std::string leadingDigits(const std::string& text) {
    const auto end = std::min(text.find_first_not_of("0123456789"), text.size());
    return end == 0 ? "0" : text.substr(0, end);
}

int limitedExponent(int exponent) {
    return std::clamp(exponent, 0, BigNumber::kLargestExponent);
}

int readExponent(const std::string& text) {
    const std::string digits = leadingDigits(text);
    return digits == "0" ? 0 : limitedExponent(Numbers::toInt(digits, BigNumber::kLargestExponent));
}

bool isExact(const BigNumber& a, const BigNumber& b) {
    return ClickerCalculation::sizeOfNumber(a) <= kExactDigits &&
           ClickerCalculation::sizeOfNumber(b) <= kExactDigits;
}

// The digits of `value` when it is written with `exponent`; lower digits are cut off.
std::string digitsAt(int exponent, const BigNumber& value) {
    const int shift = value.exponent - exponent;
    if (shift >= 0)
        return value.digits + std::string(shift, '0');
    const int left = static_cast<int>(value.digits.size()) + shift;
    return left > 0 ? value.digits.substr(0, left) : "0";
}

// Keeps the first `length` digits; the exponent grows by the number of dropped digits.
BigNumber cut(std::string digits, int exponent, std::size_t length) {
    const auto dropped = digits.size() - std::min(digits.size(), length);
    digits.resize(digits.size() - dropped);
    return {digits, exponent + static_cast<int>(dropped)};
}

} // namespace

BigNumber::BigNumber(const std::string& text) : digits(leadingDigits(text)) {
    if (const auto e = text.find('e'); e == digits.size() && digits != "0")
        exponent = readExponent(text.substr(e + 1));
}

// Amounts are compared by their length first, so an exponent must not lengthen a 0.
BigNumber::BigNumber(const std::string& text, int power)
    : digits(leadingDigits(text)), exponent(digits == "0" ? 0 : limitedExponent(power)) {}

BigNumber::BigNumber(const std::string& digits, const std::string& exponent)
    : BigNumber(digits, readExponent(exponent)) {}

BigNumber BigNumber::stored(const std::string& digits, const std::string& exponent,
                            const std::string& place) {
    const BigNumber mantissa = digits;
    const bool isClean =
        digits == mantissa.digits || digits == mantissa.digits + "e" + mantissa.exponentText();
    if (!isClean || exponent != leadingDigits(exponent))
        Log::once("Amount in " + place + " is no number: \"" + digits + "\", \"" + exponent + "\"");
    const auto zeros = std::min(mantissa.digits.find_first_not_of('0'), mantissa.digits.size());
    return {mantissa.digits.substr(zeros), mantissa.exponent + readExponent(exponent)};
}

BigNumber ClickerCalculation::addition(const BigNumber& a, const BigNumber& b) {
    if (isExact(a, b))
        return CustomMath::addition(getStringValueForData(a), getStringValueForData(b));
    const int sizeA = sizeOfNumber(a), sizeB = sizeOfNumber(b);
    const BigNumber &larger = sizeA < sizeB ? b : a, &smaller = sizeA < sizeB ? a : b;
    if (std::max(sizeA, sizeB) > kExactDigits + 1 && std::min(sizeA, sizeB) <= kExactDigits)
        return larger;
    const std::string sum = CustomMath::addition(larger.digits, digitsAt(larger.exponent, smaller));
    return larger.exponent == 0 ? BigNumber(sum, 0) : cut(sum, larger.exponent, larger.digits.size());
}

BigNumber ClickerCalculation::subtraction(const BigNumber& a, const BigNumber& b) {
    if (isSmaller(a, b))
        return subtraction(b, a);
    if (isExact(a, b))
        return CustomMath::subtraction(getStringValueForData(a), getStringValueForData(b));
    if (sizeOfNumber(a) > kExactDigits + 1 && sizeOfNumber(b) <= kExactDigits)
        return a;
    const std::string difference = CustomMath::subtraction(a.digits, digitsAt(a.exponent, b));
    return difference == "0" ? BigNumber() : BigNumber(difference, a.exponent);
}

BigNumber ClickerCalculation::multiplication(const BigNumber& a, const BigNumber& b) {
    if (isNumberZero(a) || isNumberZero(b))
        return {};
    if (isExact(a, b))
        return CustomMath::multiplication(getStringValueForData(a), getStringValueForData(b));
    const std::string product = CustomMath::multiplication(a.digits, b.digits);
    if (a.exponent == 0 && b.exponent == 0)
        return {product, 0};
    return cut(product, a.exponent + b.exponent, std::max(a.digits.size(), b.digits.size()));
}

BigNumber ClickerCalculation::division(const BigNumber& a, const BigNumber& b) {
    if (isExact(a, b))
        return CustomMath::division(getStringValueForData(a), getStringValueForData(b));
    const int exponent = std::max(a.exponent - b.exponent, 0);
    const std::string dividend = digitsAt(b.exponent + exponent, a);
    const std::string quotient = CustomMath::division(dividend, b.digits);
    if (quotient != "0" || exponent == 0)
        return {quotient, exponent};
    // The dividend's digits form a smaller number than the divisor's, so zeros from the exponent are appended
    // to the dividend.
    constexpr int kRoom = 17;
    const int borrowed = std::min(exponent, static_cast<int>(b.digits.size()) + kRoom);
    const std::string finer = CustomMath::division(dividend + std::string(borrowed, '0'), b.digits);
    return finer == "0" ? BigNumber() : BigNumber(finer, exponent - borrowed);
}

BigNumber ClickerCalculation::division(const BigNumber& a, std::int64_t divisor) {
    return division(a, BigNumber(std::to_string(divisor)));
}

float ClickerCalculation::getPercentage(const BigNumber& a, const BigNumber& b) {
    if (!isSmaller(a, b))
        return 100;
    return Numbers::toFloat(getStringValueForData(division(multiplication(a, "100"), b)));
}

bool ClickerCalculation::isSmaller(const BigNumber& a, const BigNumber& b) {
    if (sizeOfNumber(a) != sizeOfNumber(b))
        return sizeOfNumber(a) < sizeOfNumber(b);
    const auto length = std::min(a.digits.size(), b.digits.size());
    if (const int order = a.digits.compare(0, length, b.digits, 0, length); order != 0)
        return order < 0;
    return b.digits.find_first_not_of('0', length) != std::string::npos; // `a` has zeros beyond its digits
}

bool ClickerCalculation::isEquals(const BigNumber& a, const BigNumber& b) {
    return getAbbreviationForValue(a) == getAbbreviationForValue(b);
}

bool ClickerCalculation::isNumberZero(const BigNumber& value) {
    return value == BigNumber();
}

std::string ClickerCalculation::getAbbreviationForValue(const BigNumber& value) {
    constexpr int kShownInFull = 5, kLettersEnd = 21;
    const int size = sizeOfNumber(value);
    if (size <= kShownInFull)
        return getStringValueForData(value);
    const int group = (size - 1) / 3, beforePoint = size - 3 * group;
    std::string mantissa = value.digits.substr(0, beforePoint + 2);
    mantissa.resize(beforePoint + 2, '0');
    mantissa.insert(beforePoint, ".");
    return mantissa +
           (group <= kLettersEnd ? getIterationForAbbreviation(group) : "e" + std::to_string(size));
}

std::string ClickerCalculation::getIterationForAbbreviation(int group) {
    constexpr const char* kLetters[] = {"K", "M", "B", "t",  "q",  "Q",  "s",  "S",  "o", "n", "d",
                                        "U", "D", "T", "Qt", "Qd", "Sd", "St", "Oc", "N", "v", "c"};
    const int last = static_cast<int>(std::size(kLetters));
    return kLetters[(group < 1 || group > last ? last : group) - 1];
}

std::string ClickerCalculation::getStringValueForData(const BigNumber& value) {
    return value.digits + std::string(value.exponent, '0');
}

int ClickerCalculation::sizeOfNumber(const BigNumber& value) {
    return static_cast<int>(value.digits.size()) + value.exponent;
}
