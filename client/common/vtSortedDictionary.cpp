#include "client/common/vtSortedDictionary.h"

#include <algorithm>

namespace {

std::pair<int, int> Rank(unsigned char character)
{
    enum { kSign, kDigit, kLetter };

    if (character >= 'A' && character <= 'Z')
        return {kLetter, character - 'A' + 'a'};
    if ((character >= 'a' && character <= 'z') || character >= 0x80)
        return {kLetter, character};
    return {character >= '0' && character <= '9' ? kDigit : kSign, character};
}

} // namespace

bool AlphabeticalOrder::operator()(std::string_view a, std::string_view b) const
{
    const auto order = std::lexicographical_compare_three_way(a.begin(), a.end(), b.begin(), b.end(),
                                                              [](char x, char y) { return Rank(x) <=> Rank(y); });
    // Small letters have the higher codes.
    return order != 0 ? order < 0 : a > b;
}
