#pragma once

#include <cstdint>
#include <string>

// Exact arithmetic on whole numbers written as digits, of any length, without sign and leading zeros. Pure
// functions, safe from any thread.
class CustomMath {
public:
    static bool isSmaller(const std::string& a, const std::string& b);
    static std::string addition(const std::string& a, const std::string& b);
    // The larger number minus the smaller one.
    static std::string subtraction(const std::string& a, const std::string& b);
    static std::string multiplication(const std::string& a, const std::string& b);
    // Rounded down. Division by 0 gives a 0 for each digit.
    static std::string division(const std::string& number, const std::string& divisor);
    static std::string division(const std::string& number, std::int64_t divisor);
    static std::string modulus(const std::string& number, std::int64_t divisor);
    // Rounded to a whole number, as precise as a float.
    static std::string power(float base, int exponent);
};
