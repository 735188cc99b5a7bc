#include "client/spare/StringManipulation.h"

#include "engine/base/Strings.h"

namespace GameServer::Util::StringManipulation {

std::string SkipInsertion(std::string_view text, int skip, std::string_view insertion)
{
    std::string result;
    int groupLength = 0;
    while (!text.empty()) {
        if (groupLength == skip && text != "\n") {
            result += insertion;
            groupLength = 0;
        }
        const char32_t character = TakeCodePoint(text);
        AppendCodePoint(result, character);
        groupLength = character == '\n' ? 0 : groupLength + 1;
    }
    return result;
}

} // namespace GameServer::Util::StringManipulation
