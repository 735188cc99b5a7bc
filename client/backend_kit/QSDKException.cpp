/*
 * Spells out a set of error flags as words.
 */
#include "client/backend_kit/QSDKException.h"

namespace QSDK {

std::string QSDKException::FlagWords(int flags)
{
    constexpr std::pair<int, const char*> kWords[] = {
        {MainThread, "MainThread "},
        {Script, "Script "},
        {BulkCommand, "BulkCommand "},
    };
    std::string words;
    // Flags of 5 give "MainThread BulkCommand ", with the trailing space; unlisted bits add
    // nothing.
    for (const auto& [flag, word] : kWords)
        if (flags & flag)
            words += word;
    return words;
}

} // namespace QSDK
