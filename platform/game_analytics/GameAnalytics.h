#pragma once

#include "engine/base/Enum.h"
#include "engine/data/Json.h"

#include <memory>
#include <optional>

namespace platform {

BOOST_DEFINE_ENUM_CLASS(AdAction, Undefined, Clicked, Show, FailedShow, RewardReceived, Request, Loaded)
BOOST_DEFINE_ENUM_CLASS(AdType, Undefined, Video, RewardedVideo, Playable, Interstitial, OfferWall, Banner, AppOpen)
BOOST_DEFINE_ENUM_CLASS(ResourceFlow, Undefined, Source, Sink)
BOOST_DEFINE_ENUM_CLASS(ProgressionStatus, Undefined, Start, Complete, Fail)

// The second analytics service: it takes five kinds of event, once it is initialised.
class GameAnalytics {
public:
    using Text = std::string_view;
    using Fields = engine::Json::Object;

    // The local one, unless another was installed in this run of the engine.
    static GameAnalytics& Current();
    static void Install(std::unique_ptr<GameAnalytics>);

    virtual ~GameAnalytics() = default;

    // False when the service's settings have no entry for this platform.
    virtual bool SetKeys(Text gameKey, Text secretKey) = 0;
    virtual void SetCustomId(Text userId) = 0;
    virtual void Initialize() = 0;
    // From then on the ad network tells the service what each impression earned.
    virtual void SubscribeAdImpressions() = 0;

    virtual void NewAdEvent(AdAction, AdType, Text sdk, Text placement) = 0;
    virtual void NewDesignEvent(Text eventId, float value, const Fields&) = 0;
    virtual void NewBusinessEvent(Text currency, int cents, Text itemType, Text itemId, Text cartType) = 0;
    virtual void NewResourceEvent(ResourceFlow, Text currency, int64_t amount, Text itemType, Text itemId,
                                  const Fields&) = 0;
    virtual void NewProgressionEvent(ProgressionStatus, Text prog1, Text prog2, Text prog3,
                                     std::optional<int> score) = 0;
};

} // namespace platform
