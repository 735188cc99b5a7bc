/*
 * Stores a club's emblem and the short club record that carries it. Colours are kept as text, and
 * the accessors convert through ColorOf and TextOf, so the described fields stay strings while
 * callers work with Color.
 */
#pragma once

#include "client/Prelude.h"
#include "engine/data/TypeOf.h"
#include "engine/math/Color.h"

namespace GameServer {

struct ClubEmblem {
    std::string ForegroundId;
    std::string BackgroundId;
    std::string ForegroundColor;
    std::string BackgroundColor;
    std::string OutlineColor;

    // White for a text that is no colour, which leaves the picture untinted.
    Color GetForegroundColor() const { return ColorOf(ForegroundColor); }
    Color GetBackgroundColor() const { return ColorOf(BackgroundColor); }
    Color GetOutlineColor() const { return ColorOf(OutlineColor); }
    void SetForegroundColor(Color color) { ForegroundColor = TextOf(color); }
    void SetBackgroundColor(Color color) { BackgroundColor = TextOf(color); }
    void SetOutlineColor(Color color) { OutlineColor = TextOf(color); }

private:
    // The fallback affects only what the caller gets; the stored text stays as it was.
    static Color ColorOf(std::string_view text) { return Color::TryParse(text).value_or(Colors::kWhite); }
    // A setter replaces whatever spelling was stored with this one form.
    static std::string TextOf(Color color) { return "#" + color.ToHex(); }
};
BOOST_DESCRIBE_STRUCT(ClubEmblem, (), (ForegroundId, BackgroundId, ForegroundColor, BackgroundColor, OutlineColor))

// A club as it is shown beside a team.
struct ClubMetaData {
    std::string ClanId;
    std::string ClanName;
    std::optional<ClubEmblem> ClanEmblem;

    // The members are all values, the emblem included, so changing the copy leaves this club
    // alone.
    ClubMetaData GetCopy() const { return *this; }
};
BOOST_DESCRIBE_STRUCT(ClubMetaData, (), (ClanId, ClanName, ClanEmblem))

} // namespace GameServer
