#pragma once

#include "kit/boundary/qsdkplugin.h"
#include "kit/session/Session.h"

// What the entry points share.
namespace kit::border {

void StartSession(std::unique_ptr<Session>);
void EndSession();
// Throws before the kit is started.
Session& TheSession();

void ReportCurrentException();

// No exception leaves the work: it goes to the client's error handler, and the result is then the fallback.
template<class Result, class Work>
Result Guarded(Result fallback, const Work& work) noexcept
{
    try {
        return work();
    } catch (...) {
        ReportCurrentException();
        return fallback;
    }
}

void WithSession(const std::function<void(Session&)>&) noexcept;

// Null is the empty text.
Text TextOf(const char*);
void CopyOut(Text, char* buffer, int64_t size);

// The values that the client added one by one, for a call or for a path.
std::vector<Value>& PreparedValues();

} // namespace kit::border
