#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "client/rules/core/state/ClubEmblem.h"

namespace GameServer {

BOOST_DEFINE_ENUM_CLASS(ClubPrivacyLevel, Public, Private, InviteOnly)

struct PennantData {
    int Timestamp = 0;
    int EventStartTime = 0;
    std::string EventId;
    int Division = 0;
    int Rank = 0;
};
BOOST_DESCRIBE_STRUCT(PennantData, (), (Timestamp, EventStartTime, EventId, Division, Rank))

// The part of a club that is sent when it is founded or edited.
struct ClubBasicAttribute {
    std::string ClanName;
    // A ClubPrivacyLevel, which travels as its number.
    int64_t Privacy = 0;
    // The lowest league that a member may be in.
    int64_t MinLevel = 0;
    std::string Location;
    std::string Description;
    int64_t Division = 0;
    std::optional<ClubEmblem> Emblem;
};
BOOST_DESCRIBE_STRUCT(ClubBasicAttribute, (), (ClanName, Privacy, MinLevel, Location, Description, Division, Emblem))

struct ClubAttribute : ClubBasicAttribute {
    static constexpr int MaxMemberAllowed = 50;

    int64_t MemberCount = 0;
    int64_t Medals = 0;
    // By team id.
    vtDictionary<std::string, int64_t> Banned;
    std::vector<PennantData> Pennants;

    ClubPrivacyLevel GetPrivacyLevel() const { return static_cast<ClubPrivacyLevel>(Privacy); }
    bool IsPublic() const { return GetPrivacyLevel() == ClubPrivacyLevel::Public; }
    bool IsPrivate() const { return GetPrivacyLevel() == ClubPrivacyLevel::Private; }
    bool IsInviteOnly() const { return GetPrivacyLevel() == ClubPrivacyLevel::InviteOnly; }
};
BOOST_DESCRIBE_STRUCT(ClubAttribute, (ClubBasicAttribute), (MemberCount, Medals, Banned, Pennants))

} // namespace GameServer

extern template const engine::Type& engine::TypeOf<GameServer::ClubAttribute>();
