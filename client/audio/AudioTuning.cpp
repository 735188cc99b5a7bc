/*
 * Supplies the language codes that a bank may name and indexes the localized banks by dialect
 * after loading.
 */
#include "client/audio/AudioTuning.h"

#include "engine/core/RegisterClass.h"
#include "engine/localisation/Translations.h"

REGISTER_CLASS(AudioTuning);

std::vector<std::string> AudioTuning::LocalizedBank::AssociatedLanguage::GetLanguages()
{
    return Translations::LanguageCodes();
}

void AudioTuning::OnLoaded()
{
    // Leaves no entries from an earlier load behind.
    LocalizedBankById.Clear();
    for (const LocalizedBank& bank : localizedBanks)
        LocalizedBankById.Set(bank.DialectId, bank);
}
