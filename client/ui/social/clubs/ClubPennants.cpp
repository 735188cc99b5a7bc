/*
 * Colours a pennant badge from a league, a rank and a season, and opens a screen that tells how
 * the pennant was won. A badge filled from a won pennant keeps a copy of it, which a tap hands to
 * the info screen. That screen fills its texts and passes the same pennant on to a badge of its
 * own, so both draw it by the same code.
 */
#include "client/ui/social/clubs/ClubPennants.h"

#include "client/audio/MenuAudioEvents.h"
#include "client/common/Localization.h"
#include "client/rules/economy/SeasonPassFunctions.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/DynamicImage.h"
#include "client/ui/framework/visuals/ThemeVisuals.h"
#include "client/ui/framework/visuals/UIVisualTuning.h"
#include "client/ui/social/clubs/ClubDisplay.h"
#include "engine/core/RegisterClass.h"
#include "engine/text/Text.h"

using namespace GameServer;

REGISTER_CLASS(PennantClubBadge);
REGISTER_CLASS(ClubPennantInfoScreen);

namespace {

constexpr int kLastRankWithBand = 10;

// Clamps rather than fails: with three colours, index 7 gives the last and -1 the first. The list
// must hold at least one colour.
Color Nearest(const std::vector<Color>& colors, int64_t index)
{
    return colors[std::clamp<int64_t>(index, 0, std::ssize(colors) - 1)];
}

std::string SeasonOf(const PennantData& pennant)
{
    // A start time of 0 counts as not set, and the time of the grant decides the season instead.
    const int time = pennant.EventStartTime != 0 ? pennant.EventStartTime : pennant.Timestamp;
    return gamestate()->SeasonPass().GetSeasonForTimestamp(time);
}

} // namespace

void PennantClubBadge::Setup(int league, int rank, const std::string& seasonKey)
{
    const auto& visuals = Tuning::uiVisual()->pennant;
    m_pennantBackground->SetColor(Nearest(visuals.pennantLeagueColors, league));
    // Ranks count from 1, so rank 1 takes the colour at index 0. Widening first keeps the
    // subtraction from overflowing.
    m_pennantRank->SetColor(Nearest(visuals.pennantRankColors, int64_t{rank} - 1));
    // Rank 10 still shows the band, rank 11 hides it.
    m_pennantRank->Owner()->SetActive(rank <= kLastRankWithBand);
    m_pennantBadge->SetSpriteName(Tuning::pennantVisualTuning()->GetPennantSpriteName(seasonKey));
    // A reused badge would otherwise still open the pennant it showed before.
    m_pennantData.reset();
}

void PennantClubBadge::Setup(const PennantData& pennant)
{
    Setup(pennant.Division, pennant.Rank, SeasonOf(pennant));
    // Must follow the other Setup, which clears this field.
    m_pennantData = pennant;
}

void PennantClubBadge::ShowLatest(const ClubAttribute& club)
{
    Owner()->SetActive(!club.Pennants.empty());
    // The last entry is taken as the latest.
    if (!club.Pennants.empty())
        Setup(club.Pennants.back());
}

void PennantClubBadge::InspectPennant()
{
    if (m_pennantData)
        ClubPennantInfoScreen::Show(*m_pennantData);
}

void ClubPennantInfoScreen::Show(const PennantData& pennant)
{
    // Opening covers the screen whose record this may be.
    const PennantData shown = pennant;
    if (const Ref<ClubPennantInfoScreen> screen = Open())
        screen->Setup(shown);
}

void ClubPennantInfoScreen::Setup(const PennantData& pennant)
{
    const auto write = [](Text& text, std::string_view term, const std::string& value) {
        text.SetText(Format(Localization::Get(term), value));
    };
    write(*m_grantedAtText, "PENNANT_INFO_GRANTED_AT",
          DateTime::FromUnixSeconds(pennant.Timestamp).ToString("yyyy-MM-dd"));
    write(*m_rankAtText, "PENNANT_INFO_RANK", LocalizationUtility::GetPositionText(pennant.Rank));
    write(*m_divisionText, "PENNANT_INFO_DIVISION", ClubDisplay::League(pennant.Division).DisplayName());
    write(*m_seasonText, "PENNANT_INFO_SEASON",
          Localization::Get(Tuning::GetSeasonPassVisualTuning(SeasonOf(pennant))->NameLoc));
    m_pennantBadge->Setup(pennant);
    audioEvents()->presentation.StingGeneric.Play();
}
