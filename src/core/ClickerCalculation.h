#pragma once

#include <cstdint>
#include <string>

// An amount of the mine, of any size: digits followed by `exponent` zeros. A text that does not begin with
// digits counts as 0.
struct BigNumber {
    BigNumber() = default;
    // "125", or "4e2" for 400.
    BigNumber(const std::string& text);
    BigNumber(const char* text) : BigNumber(std::string(text)) {}
    BigNumber(const std::string& digits, int exponent);
    BigNumber(const std::string& digits, const std::string& exponent);

    // Reads a stored amount. If it is no number, one log line names its `place`.
    static BigNumber stored(const std::string& digits, const std::string& exponent, const std::string& place);

    std::string exponentText() const { return std::to_string(exponent); }

    std::string digits = "0";
    int exponent = 0; // 0 to kLargestExponent

    static constexpr int kLargestExponent = 100'000;

    // Compares the spelling; `ClickerCalculation` compares amounts.
    friend bool operator==(const BigNumber&, const BigNumber&) = default;
};

// Arithmetic of the mine's amounts: exact while both operands have fewer than 100 digits, rough beyond that.
// Pure functions, safe from any thread.
class ClickerCalculation {
public:
    static BigNumber addition(const BigNumber& a, const BigNumber& b);
    // The larger operand minus the smaller one.
    static BigNumber subtraction(const BigNumber& a, const BigNumber& b);
    static BigNumber multiplication(const BigNumber& a, const BigNumber& b);
    // Rounded down. Division by 0 gives a row of zeros.
    static BigNumber division(const BigNumber& a, const BigNumber& b);
    static BigNumber division(const BigNumber& a, std::int64_t divisor);
    // The share of a in b in whole per cent, 0 to 100.
    static float getPercentage(const BigNumber& a, const BigNumber& b);

    // Use this, never `isEquals`, to decide whether the player can pay.
    static bool isSmaller(const BigNumber& a, const BigNumber& b);
    // Also true for different amounts that look the same to the player.
    static bool isEquals(const BigNumber& a, const BigNumber& b);
    static bool isNumberZero(const BigNumber& value);

    // What the player reads: up to five digits in full, then 1.23M, and 1.23e67 for a number of 67 digits.
    // Digits are cut, never rounded.
    static std::string getAbbreviationForValue(const BigNumber& value);
    // The letters that stand for this many groups of three digits: "K" for 1, "M" for 2.
    static std::string getIterationForAbbreviation(int group);

    // All digits in one text.
    static std::string getStringValueForData(const BigNumber& value);
    static int sizeOfNumber(const BigNumber& value);
};
