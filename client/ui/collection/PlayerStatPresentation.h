#pragma once

#include "client/Prelude.h"
#include "client/common/vtDictionary.h"
#include "engine/core/Object.h"

// The number formats of a card's career statistics.
class PlayerStatPresentation : public Asset {
public:
    struct Entry {
        std::string id;
        std::string text;
        std::string format;

        BOOST_DESCRIBE_CLASS(Entry, (), (id, text, format), (), ())
    };

    void OnLoaded() override;

    // An id that the table lacks gets an entry without a format.
    Entry Get(const std::string& id);

    // Of two entries with one id, the first counts.
    std::vector<Entry> stats;

private:
    vtDictionary<std::string, Entry> m_textbible;

    BOOST_DESCRIBE_CLASS(PlayerStatPresentation, (Asset), (stats), (), ())
};
