#include "client/ui/social/chat/ChatRow.h"

#include "client/common/Localization.h"
#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/state/MessageData.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "engine/base/Format.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"

using namespace GameServer;

std::string ChatRow::AgeText(TimeSpan age)
{
    if (age.Days() >= 1)
        return Format(Localization::Get("MESSAGE_TIMESTAMP_FORMAT_DAYS_AGO"), age.Days());
    if (age.Hours() >= 1)
        return Format(Localization::Get("MESSAGE_TIMESTAMP_FORMAT_HOURS_AGO"), age.Hours());
    if (age.Minutes() >= 1)
        return Format(Localization::Get("MESSAGE_TIMESTAMP_FORMAT_MINUTES_AGO"), age.Minutes());
    return Localization::Get("MESSAGE_TIMESTAMP_JUST_NOW");
}

std::string ChatRow::RankText(const ClubMemberData* member)
{
    return member ? ClubDisplay::RankText(member->Rank) : "";
}

const ClubMemberData* ChatRow::FindMember(std::string_view teamId)
{
    return ClubStateData::Instance ? ClubStateData::Instance->Members.Find(teamId) : nullptr;
}

void ChatRow::ShowOthersPicture(ProfilePicture& picture, const ClubMemberData* member, const ProfilePictureData& record)
{
    const ClubMemberData outsider{.ProfilePicture = record.ProfilePicture.empty() ? "none" : record.ProfilePicture,
                                  .PortraitFrame = record.ProfileFrame,
                                  .fbid = record.FacebookID};
    ClubDisplay::ShowPicture(picture, member ? *member : outsider, false);
}

void ChatRow::SetAlignment(Side side)
{
    constexpr ChildAlignment kAlignments[] = {ChildAlignment::TopLeft, ChildAlignment::Top, ChildAlignment::TopRight};
    m_alignment->SetAlignment(kAlignments[static_cast<int>(side)]);
    m_leftPointerImage->Owner()->SetActive(side == Side::Left);
    m_rightPointerImage->Owner()->SetActive(side == Side::Right);
}

void ChatRow::SetEntryColor(Color color)
{
    for (const Ref<Graphic> part : {m_entryBg, m_leftPointerImage, m_rightPointerImage})
        part->SetColor(color);
}
