/*
 * Pins down the arithmetic on numbers too long for built-in types. CustomMath works on plain digit
 * strings and is exact, which is checked at its edges and then by random numbers that test the
 * operations against one another. BigNumber adds a decimal exponent, and ClickerCalculation
 * computes with that pair, dropping digits that no longer matter beside a much larger number. The
 * later tests are tables of cases run by one loop, so a new rule usually needs just a new row.
 */
#include "core/ClickerCalculation.h"
#include "core/CustomMath.h"

#include <functional>
#include <gtest/gtest.h>
#include <random>

// GoogleTest finds this overload by its name and prints a BigNumber with it when a check fails.
// Digits are cut to 40, since some values here have 150.
static void PrintTo(const BigNumber& value, std::ostream* out) {
    *out << value.digits.substr(0, 40) << "e" << value.exponent;
}

TEST(CustomMath, FollowsItsRulesAtTheEdges) {
    EXPECT_EQ(CustomMath::addition("999", "1"), "1000");
    // Leading zeros of the input stay in the sum, so results are comparable as text if the inputs
    // have none.
    EXPECT_EQ(CustomMath::addition("007", "5"), "012");
    EXPECT_EQ(CustomMath::addition("", "12"), "12");
    // The order of the operands doesn't matter: the smaller is taken from the larger, and no sign
    // is returned.
    EXPECT_EQ(CustomMath::subtraction("5", "12"), "7");
    EXPECT_EQ(CustomMath::subtraction("100", "100"), "0");
    EXPECT_EQ(CustomMath::subtraction("1000", "1"), "999");
    EXPECT_EQ(CustomMath::multiplication("99", "99"), "9801");
    EXPECT_EQ(CustomMath::multiplication("12", ""), "0");
    EXPECT_EQ(CustomMath::division("1005", 10), "100");
    EXPECT_EQ(CustomMath::division("5", 10), "0");
    EXPECT_EQ(CustomMath::division("12", 12), "1");
    EXPECT_EQ(CustomMath::division("123", 0), "000");
    EXPECT_EQ(CustomMath::modulus("1005", 10), "5");
    EXPECT_EQ(CustomMath::power(2, 10), "1024");
    EXPECT_TRUE(CustomMath::isSmaller("99", "100"));
    EXPECT_FALSE(CustomMath::isSmaller("10", "10"));
    EXPECT_TRUE(CustomMath::isSmaller("", "0"));
}

// The operations are checked against one another, with random numbers of up to 600 digits.
TEST(CustomMath, IsExactAtAnyLength) {
    // The fixed seed makes a failure repeatable with the same numbers.
    std::mt19937 chance(1);
    const auto random = [&](int longest) {
        std::string digits(1 + chance() % longest, '0');
        // One digit in four is forced to 9, and the others are 9 one time in ten, so about a third
        // of the digits are nines.
        for (char& digit : digits)
            digit = static_cast<char>('0' + (chance() % 4 ? chance() % 10 : 9)); // many carries
        // A leading zero would survive in some results and not in others, and the text comparisons
        // below would fail.
        digits[0] = static_cast<char>('1' + chance() % 9);
        return digits;
    };
    for (int i = 0; i < 100; ++i) {
        const std::string a = random(600), b = random(i % 2 ? 40 : 400), c = random(30);
        ASSERT_EQ(CustomMath::subtraction(CustomMath::addition(a, b), b), a);
        // b - 1 is the largest remainder that still leaves the quotient at a. With a = 12 and b =
        // 5, (60 + 4) / 5 is 12, while one more would give 13.
        const std::string rest = CustomMath::subtraction(b, "1");
        const std::string product = CustomMath::multiplication(a, b);
        ASSERT_EQ(CustomMath::division(CustomMath::addition(product, rest), b), a) << a << " " << b;
        // Multiplying the sum must equal adding the products: (b + c) * a = a * b + c * a.
        ASSERT_EQ(CustomMath::multiplication(CustomMath::addition(b, c), a),
                  CustomMath::addition(product, CustomMath::multiplication(c, a)));
    }
}

// Text is read up to the first character that doesn't fit, and a negative or unreadable number
// becomes 0, which also loses its exponent. An exponent inside the digits is added to the separate
// one, so "4e2" with "1" is 4e3. Exponents end at 100000, even where the text is too long for an
// int.
TEST(BigNumber, ReadsWhatRecordsAndContentHold) {
    const struct {
        const char *digits, *exponent;
        BigNumber value;
    } cases[] = {
        {"20010", "0", {"20010", 0}},
        {"12", "3", {"12", 3}},
        {"12abc", "x", {"12", 0}},
        {"", "", {"0", 0}},
        {"-5", "-1", {"0", 0}},
        {"abc", "200", {"0", 0}}, // would otherwise outweigh any price
        {"007", "0", {"7", 0}},
        {"4e2", "1", {"4", 3}},
        {"7", "1000000000", {"7", 100000}},
        {"7", "99999999999999", {"7", 100000}},
    };
    for (const auto& [digits, exponent, value] : cases)
        EXPECT_EQ(BigNumber::stored(digits, exponent, "test"), value) << digits;
    EXPECT_EQ(BigNumber("4e2"), BigNumber("4", 2));
    EXPECT_EQ(BigNumber(""), BigNumber());
    EXPECT_EQ(BigNumber("0", 200), BigNumber());
}

TEST(ClickerCalculation, FollowsItsRules) {
    using Operation = std::function<BigNumber(const BigNumber&, const BigNumber&)>;
    const Operation add = ClickerCalculation::addition, subtract = ClickerCalculation::subtraction,
                    multiply = ClickerCalculation::multiplication,
                    divide = [](const BigNumber&a, const BigNumber&b) {
                        return ClickerCalculation::division(a, b);
                    };
    const std::string nines(150, '9');
    // Numbers with large exponents are brought to the larger one and cut there: 95e150 counts as
    // 9e151, which with 6e151 makes 15e151. Likewise 49e149 counts as 4e150, so its difference to
    // 5e150 is 1e150. Quotients are whole numbers: 123456e150 / 12e153 is 10.288 and gives 10.
    const struct {
        const char* name;
        Operation operation;
        BigNumber a, b, result;
    } cases[] = {
        {"sum", add, {"5"}, {"7"}, {"12"}},
        {"sum", add, {"999"}, {"1"}, {"1000"}},
        {"sum, one negligible", add, {"3", 150}, {"9"}, {"3", 150}},
        {"sum, one negligible", add, {"9"}, {"3", 150}, {"3", 150}},
        {"sum, near", add, {"95", 150}, {"6", 151}, {"15", 151}},
        {"sum, all digits", add, nines, nines, "1" + std::string(149, '9') + "8"},
        {"difference", subtract, {"5"}, {"12"}, {"7"}},
        {"difference", subtract, {"12", 1}, {"20"}, {"100"}},
        {"difference", subtract, {"7"}, {"7"}, {"0"}},
        {"difference, one negligible", subtract, {"9"}, {"3", 150}, {"3", 150}},
        {"difference, near", subtract, {"49", 149}, {"5", 150}, {"1", 150}},
        {"difference, equal", subtract, {"5", 150}, {"50", 149}, {"0"}},
        {"product", multiply, {"12"}, {"3", 1}, {"360"}},
        {"product with 0", multiply, {"0"}, {"5", 200}, {"0"}},
        {"product", multiply, {"125", 200}, {"2"}, {"250", 200}},
        {"product, cut", multiply, {"5", 120}, {"3", 120}, {"1", 241}},
        {"quotient", divide, {"1005"}, {"10"}, {"100"}},
        {"quotient", divide, {"125", 200}, {"5"}, {"25", 200}},
        {"quotient", divide, {"7"}, {"10"}, {"0"}},
        {"quotient by 0", divide, {"123"}, {"0"}, {"000"}},
        {"quotient, divisor beyond 64 bits", divide, {"6", 40}, {"2", 39}, {"30"}},
        {"quotient, longer divisor", divide, {"5", 150}, {"20"}, {"2500000000000000000", 131}},
        {"quotient, larger exponent below", divide, {"123456", 150}, {"12", 153}, {"10"}},
    };
    for (const auto& [name, operation, a, b, result] : cases)
        EXPECT_EQ(operation(a, b), result) << name;
}

// The share is a whole percentage, cut and not rounded, so 25 of 200 gives 12, and it stops at
// 100. isEquals can hold together with isSmaller, so whether a price can be paid has to be asked
// of isSmaller.
TEST(ClickerCalculation, Compares) {
    const struct {
        BigNumber a, b;
        bool isSmaller, isEqual;
        float share;
    } cases[] = {
        {{"99"}, {"1", 2}, true, false, 99},
        {{"5", 150}, {"49", 149}, false, false, 100},
        {{"49", 149}, {"5", 150}, true, false, 98},
        {{"5000"}, {"5", 3}, false, true, 100},
        {{"5", 3}, {"5", 4}, true, false, 10},
        {{"123456"}, {"123457"}, true, true, 99}, // looks like the price, and still can't pay it
        {{"25"}, {"200"}, true, false, 12},
        {{"300"}, {"200"}, false, false, 100},
        {{"0"}, {"0"}, false, true, 100},
        {{"123456789012345678901234"}, {"200000000000000000000000"}, true, false, 61},
    };
    for (const auto& [a, b, isSmaller, isEqual, share] : cases) {
        EXPECT_EQ(ClickerCalculation::isSmaller(a, b), isSmaller) << a.digits << " " << b.digits;
        EXPECT_EQ(ClickerCalculation::isEquals(a, b), isEqual) << a.digits << " " << b.digits;
        EXPECT_EQ(ClickerCalculation::getPercentage(a, b), share) << a.digits << " " << b.digits;
    }
}

// Values below 100000 are written out, and longer ones get two decimals that are cut, not rounded:
// 999999 is 999.99K and doesn't become 1.00M.
TEST(ClickerCalculation, ShowsShortTexts) {
    // The length must be at least 5, since the number of sixes would otherwise be negative.
    const auto digits = [](int length) { return "12345" + std::string(length - 5, '6'); };
    const std::pair<BigNumber, std::string> cases[] = {
        {{"0"}, "0"},
        {{"12345"}, "12345"},
        {{"12", 3}, "12000"},
        {{"100000"}, "100.00K"},
        {{"999999"}, "999.99K"},
        {{"1", 6}, "1.00M"},
        {{"12345678"}, "12.34M"},
        {digits(11), "12.34B"},
        {digits(46), "1.23Qt"},
        {digits(60), "123.45Oc"}, // "123.45O" would look like 123.450
        {digits(64), "1.23v"},
        {digits(66), "123.45v"},
        {digits(67), "1.23e67"},
        {{"5", 100000}, "50.00e100001"},
    };
    for (const auto& [value, text] : cases)
        EXPECT_EQ(ClickerCalculation::getAbbreviationForValue(value), text);
}
