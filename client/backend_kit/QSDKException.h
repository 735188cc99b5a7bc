#pragma once

#include "client/Prelude.h"
#include "engine/base/Error.h"

#include <exception>

namespace QSDK {

// A misuse of the bridge, or an error that the kit reported.
class QSDKException : public Error {
public:
    // Where the kit's error happened.
    enum ErrorFlags { MainThread = 1, Script = 2, BulkCommand = 4 };

    explicit QSDKException(const std::string& message, std::exception_ptr cause = {},
                           std::source_location where = std::source_location::current())
        : Error(message, where)
        , cause(std::move(cause))
    {}

    QSDKException(const std::string& message, int flags, std::string nativeCallstack, std::string scriptCallstack)
        : Error(message)
        , Flags(flags)
        , NativeCallstack(std::move(nativeCallstack))
        , ScriptCallstack(std::move(scriptCallstack))
    {}

    // "MainThread Script "
    static std::string FlagWords(int flags);

    std::exception_ptr cause;
    int Flags = 0;
    std::string NativeCallstack;
    // One "file:line" on each line.
    std::string ScriptCallstack;
};

} // namespace QSDK

using QSDK::QSDKException;
