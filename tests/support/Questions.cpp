#include "tests/support/Questions.h"

#include "client/rules/core/Registry.h"
#include "engine/base/Error.h"

#include <gmock/gmock.h>

using namespace GameServer;

namespace {

std::string Ask(const Question& question)
{
    try {
        std::string answer = question.ask().ToText();
        std::erase(answer, '"');
        return answer;
    } catch (const LookupError&) {
        return "LookupError";
    } catch (const FormatError&) {
        return "FormatError";
    } catch (const std::exception& error) {
        return error.what();
    }
}

// This module has no methods, so the kit reports each call and answers nothing.
void SilenceModules()
{
    const RegistryModuleWrapper mute = Registry::random_core;
#define SILENCE(module) Registry::module = mute;
    FOR_EACH_RULE_MODULE(SILENCE)
}

} // namespace

void ExpectAnswers(RulesStage& stage, const std::vector<Question>& questions)
{
    for (const Question& question : questions) {
        EXPECT_EQ(Ask(question), question.answer) << question.call;
        EXPECT_THAT(stage.TakeErrors(), testing::IsEmpty()) << question.call;
    }

    SilenceModules();
    for (const Question& question : questions)
        EXPECT_EQ(Ask(question), question.answerWithoutKit) << question.call << " without the kit";
    stage.TakeErrors();
    Registry::AttemptToInitialize();
}
