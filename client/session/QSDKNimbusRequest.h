#pragma once

#include "client/Prelude.h"
#include "client/backend_kit/NimbusRequest.h"
#include "engine/base/Log.h"

// One of the game's requests to the backend. While any of them is open, the game's status is NIMBUS_POSTING.
// There is no timer: the kit answers each one in a later frame, also when it fails or is cancelled.
class QSDKNimbusRequest : public Asset {
public:
    // (success, response, error). A refusal is a success whose error text says why.
    using Callback = QSDK::NimbusRequest::Callback;

    // The error text of a request that did what it was asked.
    static constexpr std::string_view kNoError = "0";

    // Answers what the function answers at once. The callback may be empty.
    static Param Call(const std::string& functionName, Callback, const std::vector<Param>& vargs = {});

    void OnCallComplete(const Param& s, const Param& responseParam, const Param& errorId);

private:
    void Close();

    std::string m_functionName;
    Callback m_callback;

    BOOST_DESCRIBE_CLASS(QSDKNimbusRequest, (Asset), (OnCallComplete), (), ())
};

// Runs the reading of an answer. False, with the error in the log, when it throws: its caller is owed a callback even
// so.
template<class Read>
bool TryRead(const Read& read)
{
    bool isRead = false;
    Guard([&] {
        read();
        isRead = true;
    });
    return isRead;
}
