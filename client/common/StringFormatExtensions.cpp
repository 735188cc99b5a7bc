/*
 * Chooses the unit by size, with at most two decimals; negative amounts fail both tests and stay
 * unshortened.
 */
#include "client/common/StringFormatExtensions.h"

#include "engine/base/Format.h"

std::string StringFormatExtensions::FormatPrice(double price)
{
    if (price >= 1'000'000)
        return Format("{0:0.##}M", price / 1'000'000);
    if (price >= 10'000)
        return Format("{0:0.##}K", price / 1000);
    return Format("{0:0.##}", price);
}
