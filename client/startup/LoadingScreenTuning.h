#pragma once

#include "client/Prelude.h"
#include "engine/assets/AssetRequest.h"
#include "engine/base/OrderedMap.h"

#include <boost/describe/class.hpp>

// The illustrated tips, and which of them the wait for each match shows.
class LoadingScreenTuning : public Asset {
public:
    struct Entry {
        // A path among the resources.
        std::string uiTemplate;
        // A term.
        std::string description;
    };

    int GetLoadingScreenCount() const { return static_cast<int>(loadingscreens.size()); }
    // -1 for an unknown name.
    int GetLoadingScreenIndexByName(std::string_view templateName) const;
    // The first matches have their order, and later ones a tip at random.
    int GetLoadingScreenForMatchIndex(int matchIndex) const;

    // These two throw a LookupError for an index without a tip. The request brings a template.
    AssetRequest Load(int tipIndex) const;
    std::string GetTipDescriptionText(int tipIndex) const;

    void OnLoaded() override;

    std::vector<int> displayOrder;
    std::vector<int> excludeFromRandomPool;
    std::vector<Entry> loadingscreens;

private:
    const Entry& Tip(int tipIndex) const;

    std::vector<int> m_randomPool;
    OrderedMap<std::string, int> m_screenIndexByTemplateName;

    BOOST_DESCRIBE_CLASS(LoadingScreenTuning, (Asset), (displayOrder, excludeFromRandomPool, loadingscreens), (), ())
};

BOOST_DESCRIBE_STRUCT(LoadingScreenTuning::Entry, (), (uiTemplate, description))
