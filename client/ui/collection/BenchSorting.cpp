#include "client/ui/collection/BenchSorting.h"

#include "client/common/Localization.h"
#include "client/match/engine/cards/CardTuning.h"
#include "client/rules/economy/CardFunctions.h"
#include "client/session/Tuning.h"
#include "client/ui/collection/lineup/LineupCards.h"
#include "client/ui/framework/widgets/SortingOrderButton.h"
#include "engine/base/Format.h"
#include "engine/base/Lists.h"
#include "engine/base/Strings.h"

#include <algorithm>
#include <limits>

using GameServer::CardFieldPosition;
using GameServer::CardFunctions;
using GameServer::CardRarities;

namespace {

using Key = BenchSorting::Key;
using Groups = std::vector<BenchSorting::Group>;

constexpr int kAtTopLevel = std::numeric_limits<int>::max();

struct Entry {
    std::string id;
    int value;
    bool isReady;
    bool isListed;
    bool isOwned;
};

// The first letter's bytes, which in UTF-8 sort as the letters do.
int Initial(std::string_view name)
{
    const auto byte = [&](size_t index) { return index < name.size() ? static_cast<uint8_t>(name[index]) : 0; };
    int initial = byte(0);
    for (size_t index = 1; index < 3; ++index)
        initial = initial << 8 | (byte(0) >= (index == 1 ? 0xC0 : 0xE0) ? byte(index) : 0);
    return initial;
}

int SortValue(Key key, const CardFunctions& cards, const std::string& id)
{
    switch (key) {
    case Key::Position:
        return static_cast<int>(cards.GetCardFieldPosition(id));
    case Key::Cost:
        return cards.GetCardSalaryCost(id);
    case Key::Rarity:
        return static_cast<int>(cards.GetCardRarity(id));
    case Key::Division:
        return cards.GetCardDivision(id);
    case Key::Name:
        return Initial(Localization::Get(CardTuning::GetCardName(id)));
    case Key::Level:
        return cards.GetCardLevel(id);
    case Key::Upgrades:
        break;
    }
    const auto [held, required] = cards.GetCardLevelProgress(id);
    return required == -1 ? kAtTopLevel : required - held;
}

std::string GroupLabel(Key key, int value)
{
    if (key == Key::Position)
        return LineupCards::PositionName(static_cast<CardFieldPosition>(value));
    if (key == Key::Level)
        return Format(Localization::Get("LEVEL_TITLE_TEXT"), value);
    if (key == Key::Division && value != 0)
        return Format(Localization::Get("WORLD_INDEX_LABEL"), value);
    // Division 0 is the beginners'.
    return ToUpper(Localization::Get(Format("RARITY_NAME_{0}", EnumName(static_cast<CardRarities>(value)))));
}

Groups OneGroup(const std::vector<Entry>& entries)
{
    Groups groups{{Localization::Get("CARD_COST_SORTING_METHOD_TITLE_IN_ROSTER"), {}}};
    for (const Entry& entry : entries)
        if (entry.isListed)
            groups[0].cardIds.push_back(entry.id);
    return groups;
}

Groups ByReadiness(const std::vector<Entry>& entries, bool isDescending)
{
    Groups groups{{Localization::Get("CARD_UPGRADE_AVAILABLE_IN_ROSTER"), {}},
                  {Localization::Get("CARD_UPGRADE_UNAVAILABLE_IN_ROSTER"), {}},
                  {Localization::Get("CARD_UPGRADE_INVALID_IN_ROSTER"), {}}};
    for (const Entry& entry : entries)
        if (entry.isListed)
            groups[entry.value <= 0 ? 0 : entry.value == kAtTopLevel ? 2 : 1].cardIds.push_back(entry.id);
    if (isDescending)
        std::ranges::reverse(groups);
    return groups;
}

// A stadium whose cards are all to come has its label already.
Groups ByValue(const std::vector<Entry>& entries, Key key)
{
    Groups groups;
    for (size_t index = 0; index < entries.size(); ++index) {
        if (index == 0 || entries[index].value != entries[index - 1].value)
            groups.push_back({GroupLabel(key, entries[index].value), {}});
        if (entries[index].isListed)
            groups.back().cardIds.push_back(entries[index].id);
    }
    return groups;
}

} // namespace

void BenchSorting::Toggle(Key pressed)
{
    isDescending = key == pressed && !isDescending;
    key = pressed;
}

void BenchSorting::ShowOn(Ref<SortingOrderButton> button, Key shown) const
{
    if (shown != key)
        button->SetNone();
    else if (isDescending)
        button->SetDescending();
    else
        button->SetAscending();
}

std::vector<std::string> BenchSorting::AnnouncedCards() const
{
    std::vector<std::string> announced;
    if (!announcesCards || (key != Key::Position && key != Key::Rarity && key != Key::Division))
        return announced;
    for (const std::string& id : Tuning::cards()->GetAllCards())
        if (!Tuning::cards()->IsCardReadyForGame(id))
            announced.push_back(id);
    return key == Key::Position || announced.empty() ? announced : std::vector{announced.back()};
}

std::vector<BenchSorting::Group> BenchSorting::Groups(const CardFunctions& cards) const
{
    const std::vector<std::string> announced = AnnouncedCards();
    std::vector<Entry> entries;
    for (const std::string& id : Tuning::cards()->GetAllCards()) {
        const bool isReady = Tuning::cards()->IsCardReadyForGame(id);
        entries.push_back({.id = id,
                           .value = SortValue(key, cards, id),
                           .isReady = isReady,
                           .isListed = isReady || IndexOf(announced, id) >= 0,
                           .isOwned = cards.IsCardFound(id)});
    }

    if (key != Key::Position)
        std::ranges::stable_partition(entries, &Entry::isReady);
    if (isOwnedFirst && key != Key::Name)
        std::ranges::stable_partition(entries, &Entry::isOwned);
    std::ranges::stable_sort(entries, [this](int a, int b) { return isDescending ? a > b : a < b; }, &Entry::value);
    if (isOwnedFirst && key == Key::Cost)
        std::ranges::stable_partition(entries, &Entry::isOwned);

    if (key == Key::Cost || key == Key::Name)
        return OneGroup(entries);
    return key == Key::Upgrades ? ByReadiness(entries, isDescending) : ByValue(entries, key);
}
