#pragma once

#include "client/rules/core/state/ClubStateData.h"
#include "client/ui/framework/visuals/ProfileVisuals.h"
#include "engine/base/Event.h"

class DynamicImage;
class PipWidget;
class ProfilePicture;
class TabSelectOptionsWidget;

namespace engine {
class Graphic;
class SceneObject;
class Text;
} // namespace engine

namespace GameServer {
struct InboxStateData;
}

// What the screens of the clubs show alike. A club's record is other people's work: nothing in it makes these fail.
namespace ClubDisplay {

// As PlainText, cut at the length that the forms allow.
std::string Name(std::string_view);
std::string Description(std::string_view);

// "14/50"
std::string MemberCount(const GameServer::ClubAttribute&);
// The same in words.
std::string MembersText(const GameServer::ClubAttribute&);
std::string PrivacyText(GameServer::ClubPrivacyLevel);
// That of a plain member for a number that is no rank.
std::string RankText(int64_t rank);

// The nearest one for an index that is no league's.
const LeagueVisualTuning::Data& League(int64_t index);
// The id of each option is its league's index.
void OfferLeagues(TabSelectOptionsWidget&, int64_t selected, const Callback<int64_t>& onChange);

// The default country for a key that the table lacks.
std::string Country(const std::string& key);
void ShowFlag(DynamicImage&, const std::string& key);

void ShowPicture(ProfilePicture&, const GameServer::ClubMemberData&, bool isUser);
void ShowInboxCount(PipWidget&, const std::shared_ptr<GameServer::InboxStateData>&);
void PaintRow(bool isUser, Graphic& entryBg, Text& name, Graphic& medalBg, Text& medals);

// Null unless it is valid.
std::shared_ptr<GameServer::ClubStateData> OwnClub();
bool IsPlayerAloneIn(const GameServer::ClubStateData&);
bool AreCalloutsSkipped();

// One tab of a widget.
struct StateData {
    void Show(bool isShown) const;

    // It covers the tab's button.
    Ref<SceneObject> activeTabButton;
    Ref<SceneObject> displayContainer;

    BOOST_DESCRIBE_CLASS(StateData, (), (activeTabButton, displayContainer), (), ())
};

} // namespace ClubDisplay
