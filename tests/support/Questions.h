#pragma once

#include "engine/data/JsonMapping.h"
#include "tests/support/RulesStage.h"

// One row in the table of a facade. Answers are written as JSON without quotation marks, or as the error's class:
//
//     ASK(cards.GetCardMax(CardRarities::PRO), "10"),
//     ASK(cards.GetActiveCardByPosition(Pitcher), "Pitcher1", "LookupError"),
struct Question {
    const char* call;
    std::function<engine::Json()> ask;
    std::string answer;
    // When no module answers. What comes from the tuning stays as it is.
    std::string answerWithoutKit = answer;
};

#define ASK(call, ...)                                                                                                 \
    Question                                                                                                           \
    {                                                                                                                  \
        #call, [&] { return engine::WriteJson(call, engine::Dialect::Rules); }, __VA_ARGS__                            \
    }

// Asks all in their order, and then all again while the modules answer nothing.
void ExpectAnswers(RulesStage&, const std::vector<Question>&);
