/*
 * Gives local services their journal notes, delayed answers and a remembered sign-in. Request
 * notes the call, picks the reply and leaves the waiting to After.
 */
#include "platform/stand_in/StandIn.h"

#include "engine/base/Crypto.h"
#include "engine/core/Engine.h"
#include "engine/device/Device.h"
#include "engine/device/Preferences.h"
#include "platform/journal/Journal.h"

namespace platform {

using namespace engine;

void StandIn::Note(std::string_view operation, Arguments arguments) const
{
    Journal::Write(m_service, operation, std::move(arguments));
}

void StandIn::Request(const std::string& operation, Arguments arguments, Reply usual, Answer answer)
{
    Note(operation, std::move(arguments));
    const Reply reply = m_nextReplies.ValueOr(operation, usual);
    // The reply is used up by the call itself, even when its outcome is Never.
    m_nextReplies.Remove(operation);
    if (reply.outcome != Outcome::Never)
        After(reply.frames, [=] { answer(reply.outcome == Outcome::Succeeded); });
}

void StandIn::After(int frames, std::function<void()> work)
{
    if (frames <= 0)
        return work();
    // Each round posts the next with one frame less, so After(2, work) posts twice before work
    // runs.
    Engine::Post(Callback<>(this, [=, this] { After(frames - 1, work); }));
}

// The service's name is hashed along with the device's id, so one device has a different account
// at each service.
std::string StandIn::MadeUpUserId() const
{
    // Other players get to see it, so it must not give the device's id away.
    return "local-" + Crypto::ToHex(Crypto::Sha1(AsBytes(m_service + Device::UniqueId()))).substr(0, 12);
}

bool StandIn::IsSignedIn() const
{
    return Preferences::GetBool("LocalSignIn_" + m_service);
}

void StandIn::SetSignedIn(bool signedIn)
{
    Preferences::SetBool("LocalSignIn_" + m_service, signedIn);
}

} // namespace platform
