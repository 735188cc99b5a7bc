/*
 * Holds the one session that the entry points share and turns exceptions into reports. WithSession
 * and Guarded catch, ReportCurrentException finds the message, and Report hands it to the
 * session's client or, without a session, to stderr.
 */
#include "kit/boundary/Border.h"

#include "kit/core/Errors.h"

#include <cstdio>

namespace kit::border {
namespace {

std::unique_ptr<Session> s_session;

void Report(const char* message)
{
    if (s_session)
        s_session->client.ReportError(QSDK_ERROR_SCRIPT, message);
    else
        std::fprintf(stderr, "qsdkplugin: %s\n", message);
}

} // namespace

void StartSession(std::unique_ptr<Session> session)
{
    s_session = std::move(session);
}

void EndSession()
{
    s_session.reset();
}

Session& TheSession()
{
    if (!s_session)
        throw Error("The kit is not started");
    return *s_session;
}

void ReportCurrentException()
{
    try {
        // Rethrows the exception being handled, so this may run only inside a catch block:
        // elsewhere a bare throw ends the process.
        throw;
    } catch (const std::exception& error) {
        Report(error.what());
    } catch (...) {
        Report("An unknown error");
    }
}

void WithSession(const std::function<void(Session&)>& work) noexcept
{
    try {
        work(TheSession());
    } catch (...) {
        ReportCurrentException();
    }
}

Text TextOf(const char* text)
{
    return text ? text : "";
}

void CopyOut(Text text, char* buffer, int64_t size)
{
    // Copies at most size bytes: "local 1.0" into 5 bytes gives "local".
    if (buffer && size > 0)
        text.copy(buffer, size);
}

std::vector<Value>& PreparedValues()
{
    static std::vector<Value> values;
    return values;
}

} // namespace kit::border
