#include "client/session/QSDKNimbusRequest.h"

#include "client/backend_kit/Plugin.h"
#include "client/common/events/AppEvents.h"
#include "engine/base/Format.h"
#include "engine/core/Engine.h"
#include "engine/core/RegisterClass.h"

namespace {

int s_openRequests = 0;

const StartupHook kReload{StartupHook::Reset, [] { s_openRequests = 0; }};

void AnnouncePosting(bool isPosting)
{
    EventManager::Raise(GameEvents::GameStatusChangedEvent(GameStatus::NIMBUS_POSTING, isPosting));
}

} // namespace

REGISTER_CLASS(QSDKNimbusRequest);

Param QSDKNimbusRequest::Call(const std::string& functionName, Callback callback, const std::vector<Param>& vargs)
{
    const Ref<QSDKNimbusRequest> request = CreateAsset<QSDKNimbusRequest>();
    request->m_functionName = functionName;
    request->m_callback = std::move(callback);

    std::vector<Param> functionParams{functionName, request};
    functionParams.insert(functionParams.end(), vargs.begin(), vargs.end());

    ++s_openRequests;
    try {
        AnnouncePosting(true);
        return Plugin::CallQSDKFunction(functionParams);
    } catch (...) {
        request->Close();
        throw;
    }
}

void QSDKNimbusRequest::OnCallComplete(const Param& s, const Param& responseParam, const Param& errorId)
{
    // It is answered already, and lasts only to the end of the frame.
    if (IsBeingDestroyed())
        return;

    if (!s.GetBool())
        Log::Error(Format("QSDKNimbusRequest Error:{0} {1}", m_functionName, errorId.GetString()));
    Guard([&] { m_callback(s.GetBool(), responseParam.GetJSONNode(), errorId.GetString()); });
    Close();
}

void QSDKNimbusRequest::Close()
{
    Destroy();
    if (--s_openRequests == 0)
        AnnouncePosting(false);
}
