#include "client/common/PooledObject.h"
#include "client/spare/LRUCache.h"
#include "tests/support/Stage.h"

#include <gtest/gtest.h>

#include <thread>

namespace Vantor {
namespace {

struct Token : PooledObject<Token> {
    int MaxPoolSize() const override { return 2; }
    void OnReclaimed() noexcept override { ++uses; }

    int uses = 0;
};

TEST(PooledObject, ReturnsOnceWhenItsLastHolderLetsGo)
{
    Stage stage;
    Token::Pointer first = Token::GetOne();
    Token::Pointer copy = first;
    const Token* object = first.Get();
    first.Dispose();
    first.Dispose();
    EXPECT_EQ(StaticObjectPool::Size<Token>(), 0);

    std::thread([&] { copy = {}; }).join();
    EXPECT_EQ(StaticObjectPool::Size<Token>(), 1);
    const Token::Pointer again = Token::GetOne();
    EXPECT_EQ(again.Get(), object);
    EXPECT_EQ(again->uses, 1);
}

TEST(PooledObject, ThePoolIsABoundedStackThatARestartEmpties)
{
    Stage stage;
    Token::Pointer tokens[] = {Token::GetOne(), Token::GetOne(), Token::GetOne()};
    const Token* second = tokens[1].Get();
    for (Token::Pointer& token : tokens)
        token.Dispose();
    EXPECT_EQ(StaticObjectPool::Size<Token>(), 2);
    std::unique_ptr<Token> spare = StaticObjectPool::PopOrDefault<Token>();
    EXPECT_EQ(spare.get(), second);

    stage.Restart();
    EXPECT_FALSE(StaticObjectPool::TryPop(spare));
    EXPECT_FALSE(spare);
}

struct LRUCacheTest : testing::Test {
    bool Add(char object, int64_t size)
    {
        return cache.AddCacheObject(object, size, object, Note("destroy "), Note("zero "), Note("one "));
    }

    Callback<const char&> Note(std::string what)
    {
        return [this, what](char object) { notes += what + object + ";"; };
    }

    LRUCache<char, int> cache{100};
    std::string notes;
};

TEST_F(LRUCacheTest, HeldEntriesExceedTheLimitUntilTheyAreReleased)
{
    EXPECT_TRUE(Add('a', 60));
    EXPECT_TRUE(Add('b', 60));
    EXPECT_FALSE(Add('b', 5));
    EXPECT_EQ(cache.TotalSize(), 120);

    EXPECT_TRUE(cache.ReleaseCachedObject('a'));
    EXPECT_EQ(notes, "zero a;destroy a;");
    EXPECT_EQ(cache.TotalSize(), 60);
    EXPECT_FALSE(cache.TryAcquireCachedObject('a'));
}

TEST_F(LRUCacheTest, EvictsTheLeastRecentlyAcquiredThatNobodyHolds)
{
    for (char object : {'h', 'a', 'b', 'c'})
        Add(object, 25);
    EXPECT_EQ(cache.TryAcquireCachedObject('a'), 'a');
    for (char object : {'a', 'a', 'b', 'c'})
        cache.ReleaseCachedObject(object);
    EXPECT_THROW(cache.SetMaxSize(-1), ArgumentError);
    EXPECT_EQ(cache.MaxSize(), 100);

    notes.clear();
    cache.SetMaxSize(50);
    cache.TryAcquireCachedObject('a');
    cache.TryAcquireCachedObject('a');
    EXPECT_EQ(notes, "destroy b;destroy c;one a;");
}

TEST_F(LRUCacheTest, RefusesASurplusRelease)
{
    Add('a', 10);
    EXPECT_TRUE(cache.ReleaseCachedObject('a'));
    EXPECT_FALSE(cache.ReleaseCachedObject('a'));
    EXPECT_EQ(cache.PruneCache(0), 10);
}

TEST_F(LRUCacheTest, ACallbackMayEvictEntriesAndMayLoseItsOwner)
{
    auto owner = std::make_unique<Tracked>();
    cache.AddCacheObject('a', 10, 1, [&](char) { cache.ReleaseCachedObject('b'); }, [&](char) { cache.SetMaxSize(0); });
    cache.AddCacheObject('b', 10, 2, {owner.get(), [](char) { FAIL(); }});
    owner.reset();
    EXPECT_TRUE(cache.ReleaseCachedObject('a'));
    EXPECT_EQ(cache.TotalSize(), 0);
}

} // namespace
} // namespace Vantor
