/*
 * Walks two JSON documents in step and reports differences with the path at which they occur.
 * Members are checked in both directions, so a loss on either side is found.
 */
#include "tests/client/rules/core/SameData.h"

#include <gmock/gmock.h>

namespace {

bool IsZero(const Json& json)
{
    // An object counts as zero when its members do, so an empty object does too.
    if (json.IsObject())
        return std::ranges::all_of(json.Members(), IsZero, &Json::Member::second);
    return json.IsNumber() ? json.AsNumber() == 0 : json == false || json == "" || json == Json::Array();
}

} // namespace

void ExpectSameData(const Json& stored, const Json& written, const std::string& path, AbsentMembers absent)
{
    if (stored.IsNull() && absent == AbsentMembers::ReadAsZero && IsZero(written))
        return;

    if (stored.IsObject() && written.IsObject()) {
        // A member that was not written is compared as null, which fails unless the stored value
        // is null too.
        for (const auto& [key, value] : stored.Members())
            ExpectSameData(value, written.Find(key) ? written.At(key) : Json(), path + "." + key, absent);
        for (const auto& [key, value] : written.Members())
            EXPECT_TRUE(stored.Find(key) || (absent == AbsentMembers::ReadAsZero && IsZero(value)))
                << path << " lacks " << key;
    } else if (stored.IsArray() && written.IsArray() && stored.Items().size() == written.Items().size()) {
        for (size_t i = 0; i < stored.Items().size(); ++i)
            ExpectSameData(stored.At(i), written.At(i), path + "[" + std::to_string(i) + "]", absent);
    } else if (stored.IsNumber() && written.IsNumber()) {
        // Compared by value, since 2 and 2.0 differ as text.
        EXPECT_EQ(stored.AsNumber(), written.AsNumber()) << path;
    } else {
        EXPECT_EQ(stored.ToText(), written.ToText()) << path;
    }
}
