/*
 * Turns the state of the match, the PvP link and the frame clock into text for three overlays. The
 * free functions build the strings and the components decide when to write them: each frame, at
 * the start of a turn, or by a repeated call. The strings carry colour tags that stay open, so
 * later lines set the colour again. Much of this state may not exist yet, which is why the
 * builders test the record and the client before reading them.
 */
#include "client/cheats/overlays/DebugOverlays.h"

#include "client/match/engine/PreMatchData.h"
#include "client/match/engine/ball/PitchData.h"
#include "client/match/engine/bot/Bot.h"
#include "client/match/engine/bot/BotData.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/match/engine/phases/MatchManager.h"
#include "client/match/engine/players/Pitcher.h"
#include "client/match/presentation/tutorial/Tutorial.h"
#include "client/pvp/matchmaking/VireoManager.h"
#include "client/pvp/session/PvpClient.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/GameManager.h"
#include "client/session/GameStateApi.h"
#include "client/session/Tuning.h"
#include "client/ui/framework/texts/FormattedIntText.h"
#include "engine/base/Rounding.h"
#include "engine/core/Clock.h"
#include "engine/core/RegisterClass.h"

REGISTER_CLASS(DebugFPSDisplayer);
REGISTER_CLASS(DebugMatchStatus);
REGISTER_CLASS(DebugMatchMakingStatus);

namespace {

constexpr std::string_view kWhite = "<color=#ffffff>";

// Moves the average a tenth of the way to the latest frame, so single spikes hardly show. An
// average of 20 ms and a frame of 30 ms give 21 ms. The averages start at 0, so the first readings
// are low and climb over some dozens of frames.
void Smooth(float& frameTime)
{
    frameTime += (Clock::UnscaledFrameTime() - frameTime) * 0.1f;
}

// Null until a boot has made it.
const PreMatchData* Record()
{
    return GameManager::Instance() ? GameManager::Instance()->preMatchData.get() : nullptr;
}

// When this holds, the record and the PvP client both exist, so callers may use them without
// testing again.
bool IsOnline()
{
    return Record() && PvpClient::Instance() && Record()->IsOnlinePvp();
}

// Lists the exchanges of a turn, so that a stalled match shows which side is being waited for.
std::string HandshakeText(const MatchManager& match)
{
    // A step that has no part in this match or turn reads "n/a". On the remote side's turn
    // SendPitchSelect reads "Waiting" until NeedToSendPitch goes false, then "Sent"; on the
    // player's turn it reads "n/a".
    const auto step = [](bool applies, bool isWaiting, std::string_view done) -> std::string_view {
        return !applies ? "n/a" : isWaiting ? "Waiting" : done;
    };
    // The flags for sending are true while work is left, but the ones for receiving are set on
    // arrival, hence the negations.
    return Format("- RemoteTurn: {0}\n- SendReady: {1}\n- AttackerReady: {2}\n- SendPitchSelect: {3}\n"
                  "- PitchSelect: {4}\n- SwingResult: {5}\n",
                  match.IsBotTurn(), step(match.IsBotMatch(), match.NeedToSendReady, "Sent"),
                  step(match.IsPvpMatch(), !match.ReceivedRemoteAttackerReadyForTurn, "Received"),
                  step(match.IsBotTurn(), match.NeedToSendPitch, "Sent"),
                  step(match.IsPlayerTurn(), !match.RemotePitchSelection, "Received"),
                  step(match.IsBotTurn(), !match.RemoteSwingResults, "Received"));
}

std::string PvpText()
{
    const Ref<PvpClient> pvp = PvpClient::Instance();
    if (!pvp || !Record())
        return "";
    // A client that is disconnected without a reason has nothing to tell, and the text stays
    // empty. After a connection was lost the reason is known, so the text remains to show it.
    const bool isLinked = pvp->ClientStatus() != ClientStatus::Disconnected;
    if (!isLinked && pvp->LastDisconnectReason() == DisconnectReasons::None)
        return "";
    if (!Record()->debugOnlinePvpMatch && !IsOnline())
        return "";

    std::string text = Format("Vireo----\n- {0}\nPvP----\n- {1}\n- {2}\n", VireoManager::Instance()->ConnectionState,
                              pvp->ClientStatus(), pvp->LastDisconnectReason());
    if (isLinked)
        text += Format("- {0}\n", pvp->MatchStatus());
    // The handshake is added once there is a match manager; until then the connection's state
    // stands alone.
    return pvp->MatchManager() ? text + HandshakeText(*pvp->MatchManager()) : text;
}

std::string_view GetRarityString(const std::string& cardId)
{
    // The order must follow the numbers of the rarity enum, which is used as the index. The colour
    // tags are not closed here, so AtBatText begins its next line with white.
    constexpr std::string_view kTexts[] = {"<color=#aaaadd>BEGINNER", "<color=#0099ff>ROOKIE", "<color=#ffff00>PRO",
                                           "<color=#ff00ff>ALLSTAR", "<color=#ffccff>LEGENDARY"};
    const auto rarity = static_cast<size_t>(GameServerManager::GetGameStateApi()->Cards().GetCardRarity(cardId));
    // A rarity beyond the table gives an empty text. A negative one turns into a huge size_t and
    // ends the same way.
    return rarity < std::size(kTexts) ? kTexts[rarity] : "";
}

std::string PitchList(const Pitcher& pitcher)
{
    // A pitcher may have one value for all his pitches.
    const std::vector<float>& effectiveness = pitcher.GetEffectiveness();
    std::string text;
    // The index stops at the last value, so three pitches with a single value all show that one.
    // With no values at all, at() throws, and OnTurnStart catches it.
    for (size_t index = 0; const Ref<PitchData>& pitch : pitcher.GetPitches())
        text +=
            Format("    -{0} [{1}]\n", pitch->Name(), effectiveness.at(std::min(index++, effectiveness.size() - 1)));
    return text;
}

std::string AtBatText(const MatchManager& match)
{
    const std::string batter = match.GetCurrentBatterId();
    const std::string pitcher = match.GetCurrentPitcherId();
    // White is argument 0, so that each line can set the colour back after a rarity has changed
    // it.
    std::string text = Format("Hit Door Size: {1}\n{0}Batter : {2} - {3}\n{0}Pitcher: {4} - {5}\n{0}{6}\n", kWhite,
                              Tuning::cards()->GetHitDoorSize(batter, match.GetCurrentBatterLevel()), batter,
                              GetRarityString(batter), pitcher, GetRarityString(pitcher), PitchList(*match.pitcher));
    // A bot may be without data, in which case its name is left empty.
    text += Format("BotData: {1}\nMatch #{2}\n{0}Using Bot: {3}\n", kWhite,
                   match.Bot->botData ? match.Bot->botData->Name() : "", Tutorial::GetMatchCount(),
                   !match.Bot->IsInhibited());
    if (IsOnline())
        text += Format("{0}Vireo Connection State:\n{0}MatchStatus: {1}\n{0}ClientStatus: {2}", kWhite,
                       PvpClient::Instance()->MatchStatus(), PvpClient::Instance()->ClientStatus());
    return text;
}

std::string MatchmakingText()
{
    if (!IsOnline())
        return "Not Using Vireo";
    const Ref<VireoManager> vireo = VireoManager::Instance();
    return Format("{0}Vireo State: {1}\n{0}Vireo In-use: {2}\n{0}Vireo MM Status: {3}\n{0}Vireo using score {4}\n"
                  "{0}MatchStatus: {5}\n{0}ClientStatus: {6}",
                  kWhite, vireo->ConnectionState, Record()->usingVireo, vireo->MatchmakingState,
                  Record()->vireoAdjustedScore, PvpClient::Instance()->MatchStatus(),
                  PvpClient::Instance()->ClientStatus());
}

} // namespace

void DebugFPSDisplayer::OnUpdate()
{
    UpdateFpsBlock();
    // Rewritten each frame, so a step changes from waiting to done as soon as its flag does. An
    // empty string blanks the label outside online play.
    pvpText->SetText(PvpText());
}

void DebugFPSDisplayer::UpdateFpsBlock()
{
    Smooth(m_deltaTime);
    // Both figures are cut off, not rounded: an average of 16.7 ms shows as 16 ms and 59 fps.
    const int fps = RoundTowardZero(1 / m_deltaTime);
    m_fpsText->SetFormat(FpsFormatString, RoundTowardZero(m_deltaTime * 1000), fps);
    // Red is below 24, dark yellow from 24 to 49 and dark green from 50 up.
    m_fpsText->SetColor(fps < 24 ? Colors::kRed : fps < 50 ? Color{0.5f, 0.5f, 0, 1} : Color{0, 0.5f, 0, 1});
}

void DebugMatchStatus::OnEnable()
{
    // The manager must be assigned before the overlay is enabled. One that is set later is not
    // listened to until the next enable.
    if (manager)
        manager->OnTurnStart.Add(this, &DebugMatchStatus::OnTurnStart);
}

void DebugMatchStatus::OnDisable()
{
    // Undoes OnEnable, so that a hidden overlay is not called and enabling it again does not add
    // the handler twice.
    if (manager)
        manager->OnTurnStart.Remove(this, &DebugMatchStatus::OnTurnStart);
}

void DebugMatchStatus::OnUpdate()
{
    // The average is kept up even while it is hidden, so it has settled by the time it is switched
    // on.
    Smooth(m_deltaTime);
    if (m_showFramerate)
        debugText->SetText(Format("{0:0.0} ms ({1:0} fps)", m_deltaTime * 1000, 1 / m_deltaTime));
}

void DebugMatchStatus::ToggleFramerate()
{
    m_showFramerate = !m_showFramerate;
    // Brings the at-bat back at once instead of at the next turn. When the frame time has just
    // been switched on, this call leaves the label to OnUpdate.
    OnTurnStart();
}

void DebugMatchStatus::OnTurnStart()
{
    if (!manager)
        return debugText->SetText("<color=\"red\">Manager Instance not assigned!");
    if (m_showFramerate)
        return;
    // Events and matches with ops tuning get a fixed line, and their at-bat is not looked up.
    if (Record()->matchType == MatchType::EVENT || Record()->opsTuningType != GameServer::OpsTuningType::Invalid)
        return debugText->SetText(Format("No debug text set for: {0}", Record()->opsTuningType));
    // The text is built before the label is touched, so after an exception the label keeps what it
    // showed before.
    try {
        debugText->SetText(AtBatText(*manager));
    } catch (const std::exception& error) {
        // An overlay must not end the turn that calls it.
        Log::Info(Format("There is no at-bat to describe: {0}", error.what()));
    }
}

void DebugMatchMakingStatus::OnEnable()
{
    // The text is renewed by a repeated call and not in each frame; OnDisable cancels it.
    CallRepeatedly(0, 1, [this] { debugText->SetText(MatchmakingText()); });
}
