#pragma once

// The local implementation of an outside service, for a test to steer:
//
//     Local<platform::LocalOfferwall>().SetNextReply("Connect", {.outcome = Outcome::Refused});
template<class StandIn>
StandIn& Local()
{
    return dynamic_cast<StandIn&>(StandIn::Current());
}
