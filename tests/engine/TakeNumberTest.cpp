#include "engine/system/TakeNumber.h"

#include <gtest/gtest.h>

TEST(TakeNumber, ReadsAFractionAndLeavesTheRest) {
    const struct {
        std::string_view text;
        std::optional<double> number;
        std::string_view rest;
    } cases[] = {
        {"13.62", 13.62, ""}, {"-.5x", -0.5, "x"}, {"7.,2", 7, ",2"},      {"1.25e2s", 125, "s"},
        {"25E-2", 0.25, ""},  {"3e+", 3, "e+"},    {"0x10", 0, "x10"},     {"-.", {}, "-."},
        {"inf", {}, "inf"},   {"", {}, ""},        {"1e999", {}, "1e999"}, {"1e-99999999999999999999", 0, ""},
    };
    for (auto [text, number, rest] : cases) {
        SCOPED_TRACE(text);
        EXPECT_EQ(takeNumber<double>(text), number);
        EXPECT_EQ(text, rest);
    }
}
