#pragma once

#include "client/common/vtDictionary.h"
#include "engine/core/Object.h"

// When each hint for new players is due, and what it says: Tuning::callouts().
class CalloutTuning : public Asset {
public:
    static constexpr int kNever = 999;

    struct SerializableCallout {
        std::string description() const;

        std::string id;
        int requiredMatchesToShow = 0;
        std::string descriptionKey;

        BOOST_DESCRIBE_CLASS(SerializableCallout, (), (id, requiredMatchesToShow, descriptionKey), (), ())
    };

    // Throws for an id that comes twice.
    void OnLoaded() override;

    // An unknown id is never due, and has no text.
    int GetRequiredMatchesToShow(std::string_view calloutId) const;
    std::string GetDescription(std::string_view calloutId) const;

    std::vector<SerializableCallout> Callouts;
    vtDictionary<std::string, SerializableCallout> ById;

    BOOST_DESCRIBE_CLASS(CalloutTuning, (Asset), (Callouts), (), ())
};
