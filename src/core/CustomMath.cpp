#include "core/CustomMath.h"

#include <algorithm>
#include <cmath>
#include <utility>
#include <vector>

namespace {

// Multiplication takes the digits nine at a time, the least significant group first.
constexpr int kGroupDigits = 9;
constexpr std::uint64_t kGroup = 1'000'000'000;

std::vector<std::uint32_t> groupsOf(const std::string& digits) {
    std::vector<std::uint32_t> groups;
    for (std::size_t end = digits.size(); end > 0; end -= std::min<std::size_t>(end, kGroupDigits)) {
        std::uint32_t group = 0;
        for (std::size_t i = end - std::min<std::size_t>(end, kGroupDigits); i < end; ++i)
            group = group * 10 + static_cast<std::uint32_t>(digits[i] - '0');
        groups.push_back(group);
    }
    return groups;
}

std::string withoutLeadingZeros(std::string digits) {
    digits.erase(0, std::min(digits.find_first_not_of('0'), digits.size()));
    return digits.empty() ? "0" : digits;
}

bool isPowerOfTen(const std::string& digits) {
    return digits[0] == '1' && digits.find_first_not_of('0', 1) == std::string::npos;
}

} // namespace

bool CustomMath::isSmaller(const std::string& a, const std::string& b) {
    return a.size() != b.size() ? a.size() < b.size() : a < b;
}

std::string CustomMath::addition(const std::string& a, const std::string& b) {
    const std::string& shorter = a.size() < b.size() ? a : b;
    std::string sum = a.size() < b.size() ? b : a;
    int carry = 0;
    auto other = shorter.rbegin();
    for (auto digit = sum.rbegin(); digit != sum.rend() && (carry || other != shorter.rend()); ++digit) {
        const int column = *digit - '0' + carry + (other == shorter.rend() ? 0 : *other++ - '0');
        *digit = static_cast<char>('0' + column % 10);
        carry = column / 10;
    }
    return carry ? "1" + sum : sum;
}

std::string CustomMath::subtraction(const std::string& a, const std::string& b) {
    if (isSmaller(a, b))
        return subtraction(b, a);
    std::string difference = a;
    int borrow = 0;
    auto other = b.rbegin();
    for (auto digit = difference.rbegin(); digit != difference.rend() && (borrow || other != b.rend());
         ++digit) {
        const int column = *digit - '0' - borrow - (other == b.rend() ? 0 : *other++ - '0');
        borrow = column < 0;
        *digit = static_cast<char>('0' + column + 10 * borrow);
    }
    return withoutLeadingZeros(std::move(difference));
}

std::string CustomMath::multiplication(const std::string& a, const std::string& b) {
    const auto left = groupsOf(a), right = groupsOf(b);
    std::vector<std::uint32_t> product(left.size() + right.size());
    for (std::size_t i = 0; i < left.size(); ++i) {
        std::uint64_t carry = 0;
        for (std::size_t j = 0; j < right.size(); ++j) {
            const std::uint64_t cell = product[i + j] + carry + std::uint64_t{left[i]} * right[j];
            product[i + j] = static_cast<std::uint32_t>(cell % kGroup);
            carry = cell / kGroup;
        }
        product[i + right.size()] = static_cast<std::uint32_t>(carry);
    }
    std::string digits(product.size() * kGroupDigits, '0');
    auto digit = digits.rbegin();
    for (std::uint32_t group : product)
        for (int i = 0; i < kGroupDigits; ++i, group /= 10)
            *digit++ = static_cast<char>('0' + group % 10);
    return withoutLeadingZeros(std::move(digits));
}

std::string CustomMath::division(const std::string& number, const std::string& divisor) {
    constexpr std::size_t kMachineDigits = 17; // a remainder with one more digit still fits into 64 bits
    const std::string by = withoutLeadingZeros(divisor);
    if (by == "0")
        return std::string(std::max<std::size_t>(number.size(), 1), '0');
    if (isPowerOfTen(by))
        return number.size() < by.size() ? "0" : number.substr(0, number.size() - by.size() + 1);

    std::string quotient;
    if (by.size() <= kMachineDigits) {
        const std::int64_t machineDivisor = std::stoll(by);
        std::int64_t rest = 0;
        for (char digit : number) {
            rest = rest * 10 + digit - '0';
            quotient += static_cast<char>('0' + rest / machineDivisor);
            rest %= machineDivisor;
        }
    } else {
        std::string rest = "0";
        for (char digit : number) {
            rest = rest == "0" ? std::string(1, digit) : rest + digit;
            char times = '0';
            for (; !isSmaller(rest, by); ++times)
                rest = subtraction(rest, by);
            quotient += times;
        }
    }
    return withoutLeadingZeros(std::move(quotient));
}

std::string CustomMath::division(const std::string& number, std::int64_t divisor) {
    return division(number, std::to_string(std::max<std::int64_t>(divisor, 0)));
}

std::string CustomMath::modulus(const std::string& number, std::int64_t divisor) {
    return subtraction(number, multiplication(division(number, divisor), std::to_string(divisor)));
}

std::string CustomMath::power(float base, int exponent) {
    const auto result = static_cast<float>(std::pow(static_cast<double>(base), exponent));
    return std::to_string(static_cast<std::int64_t>(std::floor(result + 0.5f)));
}
