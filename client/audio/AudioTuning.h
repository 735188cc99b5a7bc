/*
 * Holds the lists of bank names that AudioManagerBehaviour loads in its two stages. The localized
 * banks are authored as a list, and OnLoaded turns that into the map used for lookups.
 */
#pragma once

#include "client/common/vtDictionary.h"
#include "engine/core/Object.h"

#include <string>
#include <vector>

// The names of the banks, which are text assets.
class AudioTuning : public Asset {
public:
    // The voice lines of one dialect.
    struct LocalizedBank {
        struct AssociatedLanguage {
            // What `LanguageName` may be.
            static std::vector<std::string> GetLanguages();

            std::string LanguageName;
            bool DefaultDialectForLanguage = true;

            BOOST_DESCRIBE_CLASS(AssociatedLanguage, (), (LanguageName, DefaultDialectForLanguage), (), ())
        };

        // The key in LocalizedBankById; the audio manager asks for "english".
        std::string DialectId;
        std::string DialectNameLoc;
        std::vector<std::string> Banks;
        std::vector<AssociatedLanguage> associatedLanguages;

        BOOST_DESCRIBE_CLASS(LocalizedBank, (), (DialectId, DialectNameLoc, Banks, associatedLanguages), (), ())
    };

    void OnLoaded() override;

    std::vector<std::string> MasterBanks;
    std::vector<std::string> SecondaryBanks;
    std::vector<LocalizedBank> localizedBanks;
    // Holds copies of the entries in `localizedBanks`, so a later change to the list shows here
    // only after OnLoaded runs again.
    vtDictionary<std::string, LocalizedBank> LocalizedBankById;

private:
    // The map is left out because it is derived from `localizedBanks`.
    BOOST_DESCRIBE_CLASS(AudioTuning, (Asset), (MasterBanks, SecondaryBanks, localizedBanks), (), ())
};
