#include "client/rules/core/tuning/TuningCallerExtensions.h"
#include "engine/base/Error.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace GameServer {
namespace {

using namespace testing;
using namespace TuningCallerExtensions;
using enum TuningFunctionType;

struct Shop {
    std::vector<std::string> opened;
};

TuningFunction Literal(TuningFunctionType type, std::string value)
{
    return {.FunctionType = type, .FunctionValue = std::move(value)};
}

TuningFunction OfShop(TuningFunctionType type, std::string name, std::vector<TuningFunction> parameters = {})
{
    return {.FunctionType = type,
            .FunctionClass = "Shop",
            .FunctionName = std::move(name),
            .FunctionCaller = std::make_shared<TuningFunction>(
                TuningFunction{.FunctionType = Static_Getter, .FunctionClass = "Shop", .FunctionName = "Instance"}),
            .FunctionParameter = std::move(parameters)};
}

struct TuningCaller : Test {
    static inline Shop s_shop;

    TuningCaller() { s_shop = {}; }

    static Shop* Instance() { return &s_shop; }
    static void OpenTab(Shop* shop, const std::string& tab) { shop->opened.push_back(tab); }
    static void OpenPage(Shop* shop, int page) { shop->opened.push_back("page " + std::to_string(page)); }
    static int Fail() { throw Error("Closed today."); }

    Stage stage;
    const TuningCallable listed[4] = {
        {Static_Getter, "Shop", "Instance", &Instance},
        {Instance_Function, "Shop", "Open", &OpenTab},
        {Instance_Function, "Shop", "Open", &OpenPage},
        {Static_Function, "Shop", "Fail", &Fail},
    };
};

TEST_F(TuningCaller, CallsTheListedFunctionThatTakesTheArguments)
{
    ExecuteFunction(OfShop(Instance_Function, "Open", {Literal(String, "bats")}));
    ExecuteFunction(OfShop(Instance_Function, "Open", {Literal(Int, "2")}));
    EXPECT_THAT(s_shop.opened, ElementsAre("bats", "page 2"));
    EXPECT_EQ(std::any_cast<Shop*>(GetValue(OfShop(Static_Getter, "Instance"))), &s_shop);
    EXPECT_EQ(GetReturnType(OfShop(Static_Function, "Fail")), typeid(int));
}

TEST_F(TuningCaller, WhatIsNotListedOrFailsIsLoggedAndCallsNothing)
{
    const std::pair<TuningFunction, const char*> cases[] = {
        {OfShop(Instance_Function, "GiveAllAway"), "Shop.GiveAllAway"},
        {OfShop(Static_Function, "Instance"), "Shop.Instance"},
        {OfShop(Instance_Function, "Open", {Literal(Long, "2")}), "Shop.Open"},
        {OfShop(Instance_Function, "Open", {Literal(Int, "two")}), "two"},
        {OfShop(Instance_Function, "Open", {OfShop(Static_Function, "Fail")}), "Closed today."},
    };
    for (const auto& [record, error] : cases) {
        EXPECT_FALSE(GetValue(record).has_value());
        EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr(error)));
    }
    EXPECT_THAT(s_shop.opened, IsEmpty());
}

TEST_F(TuningCaller, ReadsLiteralsAsTheirType)
{
    EXPECT_TRUE(std::any_cast<bool>(GetValue(Literal(Bool, "true"))));
    EXPECT_FALSE(std::any_cast<bool>(GetValue(Literal(Bool, "True"))));
    EXPECT_EQ(std::any_cast<int64_t>(GetValue(Literal(Long, "5000000000"))), 5'000'000'000);
    EXPECT_EQ(std::any_cast<float>(GetValue(Literal(Float, "0.1"))), 0.1f);
    EXPECT_EQ(std::any_cast<double>(GetValue(Literal(Double, "0.1"))), 0.1);
    EXPECT_FALSE(GetValue(Literal(Void, "1")).has_value());
}

} // namespace
} // namespace GameServer
