#pragma once

#include "client/Prelude.h"
#include "engine/base/DateTime.h"
#include "engine/core/Component.h"
#include "engine/math/Color.h"

class ProfilePicture;

namespace engine {
class Graphic;
class LayoutGroup;
} // namespace engine

namespace GameServer {
struct ClubMemberData;
struct ProfilePictureData;
} // namespace GameServer

// What the rows of the message board share: a bubble that stands at one side, or in the middle.
class ChatRow : public Component {
public:
    static constexpr bool kNeedsRect = true;

protected:
    enum class Side { Left, Middle, Right };

    static std::string AgeText(TimeSpan);
    // Empty for null.
    static std::string RankText(const GameServer::ClubMemberData*);
    // Null for anybody who is not in the player's club.
    static const GameServer::ClubMemberData* FindMember(std::string_view teamId);
    // The member's, or else the record's. What the game has no art for shows as the default avatar.
    static void ShowOthersPicture(ProfilePicture&, const GameServer::ClubMemberData*,
                                  const GameServer::ProfilePictureData&);

    void SetAlignment(Side);
    void SetEntryColor(Color);

    Ref<LayoutGroup> m_alignment;
    Ref<Graphic> m_entryBg;
    Ref<Graphic> m_leftPointerImage;
    Ref<Graphic> m_rightPointerImage;

    BOOST_DESCRIBE_CLASS(ChatRow, (Component), (), (m_alignment, m_entryBg, m_leftPointerImage, m_rightPointerImage),
                         ())
};
