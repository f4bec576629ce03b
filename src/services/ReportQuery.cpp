#include "services/ReportQuery.h"

#include <charconv>
#include <string_view>

namespace ReportQuery {

namespace {

bool staysAsItIs(unsigned char c) {
    return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '-' ||
           c == '.' || c == '_' || c == '~';
}

void appendEncoded(std::string& query, std::string_view text, Blanks blanks) {
    constexpr char kHex[] = "0123456789ABCDEF";
    for (const unsigned char c : text) {
        if (staysAsItIs(c))
            query += static_cast<char>(c);
        else if (c != ' ' || blanks == Blanks::Kept)
            query += {'%', kHex[c / 16], kHex[c % 16]};
    }
}

std::string join(const Pairs& pairs, std::string_view within, std::string_view between, Blanks blanks) {
    std::string query;
    for (const Pair& pair : pairs) {
        if (!query.empty())
            query += between;
        appendEncoded(query, pair.key, blanks);
        query += within;
        appendEncoded(query, pair.value, blanks);
    }
    return query;
}

std::string withPrecisionSix(float value, std::chars_format format) {
    char text[64]; // the largest float has 39 digits
    return {text, std::to_chars(text, std::end(text), value, format, 6).ptr};
}

} // namespace

std::string fragment(const Pairs& pairs, Blanks blanks) {
    return join(pairs, "=", "&", blanks);
}

std::string pairList(const Pairs& pairs) {
    return join(pairs, "-ludobrite-", "-kalo-", Blanks::Removed);
}

std::string shortForm(float value) {
    return withPrecisionSix(value, std::chars_format::general);
}

std::string sixDecimals(float value) {
    return withPrecisionSix(value, std::chars_format::fixed);
}

} // namespace ReportQuery
