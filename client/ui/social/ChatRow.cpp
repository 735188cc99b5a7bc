#include "client/ui/social/ChatRow.h"

#include "client/rules/core/state/ClubStateData.h"
#include "client/rules/core/state/MessageData.h"
#include "client/startup/Localization.h"
#include "client/ui/social/ProfilePicture.h"
#include "engine/base/Format.h"
#include "engine/base/Strings.h"
#include "engine/text/Markup.h"
#include "engine/ui/Graphic.h"
#include "engine/ui/LayoutGroup.h"

#include <algorithm>

using namespace GameServer;

namespace {

constexpr size_t kMaxCharacters = 400;

} // namespace

std::string ChatRow::PlainText(std::string_view text)
{
    std::u32string characters = ToCodePoints(text);
    if (characters.size() > kMaxCharacters)
        characters = characters.substr(0, kMaxCharacters) + U'…';
    std::ranges::replace_if(
        characters, [](char32_t character) { return character < U' ' || IsWhiteSpace(character); }, U' ');
    return EscapeMarkup(FromCodePoints(characters));
}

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
    return member ? Localization::Get(Format("$CLAN_RANK_{0}", member->Rank)) : "";
}

const ClubMemberData* ChatRow::FindMember(std::string_view teamId)
{
    return ClubStateData::Instance ? ClubStateData::Instance->Members.Find(teamId) : nullptr;
}

void ChatRow::ShowOthersPicture(ProfilePicture& picture, const ClubMemberData* member, const ProfilePictureData& record)
{
    const auto show = [&](const std::string& socialId, const std::string& name, const std::string& frame) {
        picture.OpponentSetup(GameServerManager::GetGameStateApi(), socialId, "", name.empty() ? "none" : name, frame);
    };
    try {
        if (member)
            show(member->fbid, member->ProfilePicture, member->PortraitFrame);
        else
            show(record.FacebookID, record.ProfilePicture, record.ProfileFrame);
    } catch (const LookupError&) {
        show("", "", "");
    }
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
