#include "client/services/HelpShiftManager.h"
#include "client/session/QSDKManager.h"
#include "engine/base/Files.h"
#include "tests/client/services/ServiceStage.h"
#include "tests/support/RulesStage.h"

#include <gmock/gmock.h>

using namespace testing;

TEST(HelpDesk, ItIsToldWhoAsksAndTheSupportCodeIsWrittenNowhere)
{
    ServiceStage<> stage;
    ServiceCalls calls;
    stage.Add<HelpShiftManager>();
    HelpShiftManager::ShowConversation();
    EXPECT_THAT(calls.Take("help desk"), IsEmpty());

    stage.Reboot();
    HelpShiftManager::ShowFAQ();
    stage.Wait(TimeSpan::FromHours(36));
    RulesStage::Do("UpdatePlayerName", "Slugger");
    RulesStage::Do("Debug_GrantCurrency", "Premium", "7");
    HelpShiftManager::ShowConversation();

    const auto entries = calls.TakeEntries("help desk");
    ASSERT_THAT(entries, SizeIs(3));
    const Json& metadata = entries[2].arguments;
    EXPECT_THAT(
        metadata.ToText(),
        StartsWith(R"json({"TeamID":"test-team","Support Code":"(hidden)","User Name":"Slugger","Account Age":1,)json"
                   R"json("Total IAP Amount":0.0,"hs-tags":["spender_0"],"Currency_)json"));
    EXPECT_EQ(metadata.At("Currency_Premium").AsInteger(), entries[1].arguments.At("Currency_Premium").AsInteger() + 7);

    const std::string code = QSDKManager::GetTeamDocValue("PrivateCode").value();
    EXPECT_TRUE(stage.HasLogged("HelpShift Show FAQ{TeamID : test-team , Support Code :  , User Name : "));
    EXPECT_FALSE(stage.HasLogged(code));
    EXPECT_THAT(Files::ReadText(platform::Journal::File()), Not(HasSubstr(code)));
}

TEST(HelpDesk, ASpenderTagBeginsAtItsFigure)
{
    const std::pair<double, const char*> cases[] = {{0.99, "spender_0"},       {1, "spender_1"},
                                                    {49.99, "spender_1"},      {50, "spender_50"},
                                                    {9999.99, "spender_5000"}, {10000, "spender_10000"}};
    for (const auto& [revenue, tag] : cases)
        EXPECT_EQ(HelpShiftManager::SpenderTag(revenue), tag);
}
