/*
 * Fetches bundles from a folder, a pack file, the cache and a loopback server, and checks what
 * they yield and what is left in the cache. The fixture writes a small "shop" bundle and packs it,
 * and Fetch drives a BundleRequest frame by frame until it is done. A request is named by its
 * address, a hash that keys the cache and a CRC. Failures surface as exceptions from TakeBundle.
 * The last tests feed malformed text straight to the pack and manifest parsers.
 */
#include "engine/assets/BundleManifest.h"
#include "engine/assets/BundlePack.h"
#include "engine/assets/BundleRequest.h"
#include "engine/assets/Templates.h"
#include "engine/assets/TextAsset.h"
#include "engine/base/Crypto.h"
#include "engine/base/Files.h"
#include "engine/device/Folders.h"
#include "tests/engine/assets/Samples.h"
#include "tests/engine/device/LoopbackServer.h"

#include <gmock/gmock.h>

namespace engine {
namespace {

using namespace testing;

const BundleHash kHash = BundleHash::Parse("000102030405060708090A0B0C0D0E0F");

class BundleTest : public Test {
protected:
    BundleTest()
    {
        stage.WriteContent("streaming/AssetBundles/shop/Texts/Hello.bytes", "hello\nthere");
        stage.WriteContent("streaming/AssetBundles/shop/Shop.asset",
                           R"([["Night", {"class": "Prices"}], ["Day", {"class": "Prices"}]])");
        pack = BundlePack::Pack(folder);
        Files::WriteBytes(packFile, pack);
    }

    // With a crc of 0 the content is not checked. The request has to be waiting right after it is
    // made, even when a cached copy exists.
    Ref<Bundle> Fetch(const std::filesystem::path& path, uint32_t crc = 0, BundleHash hash = kHash)
    {
        BundleRequest request("file://" + path.string(), hash, crc);
        EXPECT_TRUE(request.KeepWaiting());
        EXPECT_TRUE(stage.RunUntil([&] { return !request.KeepWaiting(); }));
        // Read before TakeBundle, which throws on failure; a test can then still look at the text.
        errorText = request.ErrorText();
        return request.TakeBundle();
    }

    Stage stage;
    const std::filesystem::path folder = Folders::Packaged() / "streaming/AssetBundles/shop";
    const std::filesystem::path packFile = Folders::Packaged() / "shop.pack";
    Bytes pack;
    std::string errorText;
};

TEST_F(BundleTest, GivesItsAssetsByPathAndClassFromAFolderAndFromAPack)
{
    // The folder is checked against the CRC of the pack, so it has to count as the same content.
    for (const auto& path : {folder, packFile}) {
        const Ref<Bundle> bundle = Fetch(path, Crypto::Crc32(pack));
        const std::vector<Ref<Prices>> all = bundle->LoadAll<Prices>("Shop.asset");

        // The paths come sorted, although Hello.bytes was written first.
        EXPECT_THAT(bundle->AssetPaths(), ElementsAre("Shop.asset", "Texts/Hello.bytes"));
        EXPECT_EQ(bundle->Load<TextAsset>("Texts/Hello.bytes")->content, "hello\nthere");
        // A file with several assets keeps their order, "Night" before "Day", and Load gives the
        // first.
        EXPECT_THAT(all, ElementsAre(bundle->Load<Prices>("Shop.asset"), _));
        EXPECT_EQ(all.at(1)->Name(), "Day");
        EXPECT_FALSE(bundle->Load<TextAsset>("Shop.asset"));
        // The path would lead back to an existing file, but paths are matched as they are spelt
        // and not resolved.
        EXPECT_FALSE(bundle->Load<TextAsset>("../shop/Texts/Hello.bytes"));

        const AssetRequest request = bundle->LoadAsync<Prices>("Shop.asset");
        stage.Frame();
        EXPECT_EQ(request.Result<Prices>(), all[0]);
    }
}

TEST_F(BundleTest, FailsWithAWrongCrcAndLeavesTheCacheClean)
{
    for (const auto& path : {folder, packFile}) {
        EXPECT_THROW(Fetch(path, Crypto::Crc32(pack) + 1), FormatError);
        EXPECT_THAT(Files::List(Folders::Cache() / "bundles"), IsEmpty());
    }
}

TEST_F(BundleTest, ComesFromTheCacheUntilThatCopyIsRemoved)
{
    // A default hash gives the cache no key, so nothing is stored.
    Fetch(packFile, 0, BundleHash());
    EXPECT_FALSE(BundleRequest::IsCached(BundleHash()));

    Fetch(packFile);
    // With the source gone, the next fetch can succeed only from the cache.
    Files::Delete(packFile);
    EXPECT_TRUE(Fetch(packFile)->Load<Prices>("Shop.asset"));

    BundleRequest::RemoveCached(kHash);
    EXPECT_THROW(Fetch(packFile), Error);
    EXPECT_NE(errorText, "");
}

TEST_F(BundleTest, IsCachedOnlyOnceAServerHasSentItWhole)
{
    const std::string whole = Http("200 OK", AsText(pack));
    // The answers are used up one per download. The 404 carries a complete pack, so its status
    // alone must condemn it; the second answer lacks its last byte.
    const LoopbackServer server(
        {Http("404 Not Found", AsText(pack)), whole.substr(0, whole.size() - 1), Http("200 OK", "<html>"), whole});
    const auto download = [&] {
        BundleRequest request(server.Address(), kHash, Crypto::Crc32(pack));
        // The pause of 1000 microseconds gives the server real time to answer between polls; the
        // comma passes on only the second operand.
        EXPECT_TRUE(stage.RunUntil([&] { return usleep(1000), !request.KeepWaiting(); }, 600));
        return request.TakeBundle();
    };

    // These stand in the order of the server's answers and must change along with them.
    for (const char* fault : {"HTTP status 404", "has not arrived", "has the CRC"}) {
        EXPECT_THAT(download, ThrowsMessage<Error>(HasSubstr(fault)));
        EXPECT_FALSE(BundleRequest::IsCached(kHash));
    }
    EXPECT_TRUE(download()->Load<Prices>("Shop.asset"));
    // The server has fallen silent.
    EXPECT_TRUE(download()->Load<Prices>("Shop.asset"));
}

TEST_F(BundleTest, LoadsAuthoredAssetsUnderTheExtensionsOfOtherClasses)
{
    for (const std::string file : {"Grass.mat", "Bat.fbx", "Icons.spriteatlas"}) {
        Files::WriteText(folder / file, R"({"class": "Prices"})");
        // The folder grows under an unchanged hash, so finding the new file shows that a folder is
        // read anew and not taken from the cache.
        EXPECT_TRUE(Fetch(folder)->Load<Prices>(file)) << file;
    }
}

TEST_F(BundleTest, DropsADamagedCachedCopySoThatTheNextAttemptSucceeds)
{
    Fetch(packFile);
    Files::WriteText(Files::List(Folders::Cache() / "bundles").at(0), "damaged");

    EXPECT_THROW(Fetch(packFile), FormatError);
    // The pack file still exists, so once the damaged copy is dropped this reads it again.
    EXPECT_TRUE(Fetch(packFile));
}

TEST_F(BundleTest, UnloadsWithOrWithoutWhatWasTakenAndNoLongerAnswersReferences)
{
    constexpr std::string_view kUser = R"({"Probe": {"prices": "Prices:Shop#Day"}})";
    for (const auto objects : {Bundle::LoadedObjects::Keep, Bundle::LoadedObjects::Destroy}) {
        const Ref<Bundle> bundle = Fetch(folder);
        // "Prices:Shop#Day" names the class, the file and the asset in it, and is answered by the
        // loaded bundle.
        const Ref<Prices> day = Templates::Parse(kUser)->GetComponent<Probe>()->prices;
        const AssetRequest late = bundle->LoadAsync<Prices>("Shop.asset");
        EXPECT_EQ(day->Name(), "Day");

        bundle->Unload(objects);
        // Parsed again only for the error it logs, now that the bundle has gone.
        Templates::Parse(kUser);
        stage.Frame();

        EXPECT_EQ(static_cast<bool>(day), objects == Bundle::LoadedObjects::Keep);
        // A load under way at the time of Unload ends empty-handed instead of waiting for ever,
        // and logs nothing itself.
        EXPECT_FALSE(late.KeepWaiting() || late.Result<Prices>());
        EXPECT_THAT(stage.TakeErrors(), ElementsAre(HasSubstr("Prices:Shop#Day")));
    }
}

TEST(BundlePack, RefusesWhatIsNoPack)
{
    // A pack is a line of JSON giving sizes by path, then the bytes. Refused here are a header
    // without its line end, one that is no JSON object, 3 bytes promised with 2 there, a negative
    // size, and one byte left over.
    for (const char* pack : {"", "{}", "<html>\n", "[]\n", "{\"a\":3}\nab", "{\"a\":-1}\n", "{\"a\":1}\nab"})
        EXPECT_THROW(BundlePack::Unpack(AsBytes(pack)), FormatError) << pack;
}

TEST(BundleManifest, KeepsTheOrderAndAnswersZeroForAnUnknownName)
{
    const auto manifest = BundleManifest::Parse(
        R"({"bundles": {"shop": "000102030405060708090a0b0c0d0e0f", "art": "ffffffffffffffffffffffffffffffff"}})");

    EXPECT_THAT(manifest.Names(), ElementsAre("shop", "art"));
    // The manifest spells the hash in small letters and kHash in capitals; both parse alike.
    EXPECT_EQ(manifest.HashOf("shop"), kHash);
    EXPECT_EQ(manifest.HashOf("other").ToText(), std::string(32, '0'));
    EXPECT_THROW(BundleManifest::Parse(R"({"bundles": {"shop": "../../x"}})"), FormatError);
}

} // namespace
} // namespace engine
