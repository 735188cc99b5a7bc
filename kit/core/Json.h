#pragma once

#include <boost/json.hpp>

#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace kit {

namespace json = boost::json;

using Text = std::string_view;
using Ids = std::vector<std::string>;
using SharedJson = std::shared_ptr<const json::value>;

// The name stands in the message of an error.
json::value ParseJson(Text text, Text name);
// Throws for what could not be read back from a save or handed to the client: a key with a blank, a number that
// is not finite, or too deep a nesting. The depth is the number of lists and objects around the value's place.
void CheckStorable(const json::value&, Text name, int depth = 0);

// Anything that makes a JSON value, or a list of such things.
template<class T>
json::value ToJson(const T& value)
{
    if constexpr (std::is_constructible_v<json::value, const T&>) {
        return json::value(value);
    } else {
        json::array list;
        for (const auto& element : value)
            list.push_back(ToJson(element));
        return list;
    }
}

// The lax reads: a fraction is cut off, true is 1, and what is no number is 0.
int64_t ToInt(const json::value&);
double ToNumber(const json::value&);

// Empty pieces are left out.
Ids Split(Text, char separator = ' ');
int64_t ParseInt(Text);

} // namespace kit
