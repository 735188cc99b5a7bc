#pragma once

#include "client/common/vtDictionary.h"
#include "client/match/engine/cards/NumericUpgrade.h"

// The stats of one card that grow with its level, in the order of their names. To compare two cards, copy their sets
// and merge each into the other.
class CardUpgrades {
public:
    // Gives the table its name and its format. One without data stays out, and a name that is taken throws.
    void AddStat(NumericUpgrade&, const std::string& name);
    // Adds an empty table for every stat that only the other set has.
    void MergeUpgrades(const CardUpgrades& other);

    int Count() const { return static_cast<int>(m_upgrades.size()); }
    const NumericUpgrade& operator[](int position) const;
    size_t size() const { return m_upgrades.size(); }
    auto begin() const { return m_upgrades.begin(); }
    auto end() const { return m_upgrades.end(); }

    std::vector<std::string> GetNames() const;
    // These throw vtKeyNotFoundException for an unknown name.
    std::string GetUpgradeValue(const std::string& id, int level) const;
    const std::string& GetUpgradeName(const std::string& id) const { return Named(id).name; }
    bool IsUpgradeable(const std::string& id) const { return Named(id).IsUpgradeable(); }

private:
    const NumericUpgrade* Find(const std::string& name) const;
    const NumericUpgrade& Named(const std::string& name) const;
    void Insert(const NumericUpgrade&);

    std::vector<NumericUpgrade> m_upgrades;
};
