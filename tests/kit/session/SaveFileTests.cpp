#include "tests/kit/Kit.h"

#include <sys/stat.h>

namespace kit::test {
namespace {

using namespace testing;
namespace fs = std::filesystem;

// What each file held when it was last flushed, by its number in the file system.
std::map<ino_t, std::string> s_onDisk;

// Names outlast it, but of the contents only those that were flushed.
void CutPower(Kit& kit)
{
    for (const fs::path& path : fs::recursive_directory_iterator(kit.folder / "saves"))
        if (struct stat file; stat(path.c_str(), &file) == 0 && S_ISREG(file.st_mode))
            if (s_onDisk[file.st_ino] != ReadFile(path))
                WriteFile(path, "");
    EXPECT_TRUE(kit.Relaunch());
}

std::string Replaced(std::string text, std::string_view old, std::string_view with)
{
    return text.replace(text.find(old), old.size(), with);
}

fs::path Beside(const fs::path& save, std::string_view ending)
{
    return fs::path(save) += ending;
}

TEST(SaveFile, APowerCutCostsOnlyWhatCameAfterAStartAPauseAPurchaseOrAFewMinutes)
{
    const auto purchase = [](Kit& kit) {
        const json::object items = kit.Tuning("catalog", "/Items").as_object();
        const std::string key = items.begin()->key();
        const json::value product = items.begin()->value().at("Product");
        kit.Command("InitiatePurchase", product, key);
        kit.Request("RegisterIAP", "user", product, "receipt", "token", "", "", "", "");
        EXPECT_NE(kit.Command("CompleteIAP", product), nullptr);
    };
    const auto play = [](int64_t seconds) {
        return [=](Kit& kit) {
            kit.Wait(seconds);
            kit.Update();
        };
    };
    const std::tuple<const char*, std::function<void(Kit&)>, int64_t> cases[] = {
        {"start", &Kit::Relaunch, 1}, {"pause", [](Kit&) { _QSDK_AppPause(true); }, 1},
        {"purchase", purchase, 1},    {"minutes", play(300), 1},
        {"seconds", play(30), 0},
    };
    for (const auto& [moment, pass, kept] : cases) {
        Kit kit;
        kit.SetBalance("Fame", 1);
        pass(kit);
        for (const int64_t later : {2, 3, 4})
            kit.SetBalance("Fame", later);
        CutPower(kit);
        EXPECT_EQ(kit.TeamId(), "test-team");
        EXPECT_EQ(kit.Balance("Fame"), kept) << moment;
    }
}

TEST(SaveFile, ADamagedOneIsKeptAsideAndTheNewestSoundCopyTakesItsPlace)
{
    Kit kit;
    const fs::path file = kit.SaveFile();
    const std::string good = ReadFile(file);
    const std::string cases[] = {"",
                                 good.substr(0, good.size() / 2),
                                 Replaced(good, "balance", "bal4nce"),
                                 Replaced(good, "Checksum", "Checksun"),
                                 Replaced(good, R"("Version":1)", R"("Version":3)"),
                                 "[]",
                                 R"({"_id": "another"})",
                                 R"({"_id": "test-team", "GameData": 1})",
                                 R"({"_id": "test-team", "KitData": {}})"};
    int64_t round = 0;
    for (const std::string& damaged : cases) {
        kit.SetBalance("Fame", ++round);
        kit.SetBalance("Fame", 100);
        WriteFile(file, damaged);

        const fs::path aside = Beside(file, ".damaged-" + std::to_string(round));
        ASSERT_TRUE(kit.Relaunch());
        EXPECT_EQ(kit.Balance("Fame"), round);
        EXPECT_EQ(ReadFile(aside), damaged);
        EXPECT_THAT(std::exchange(kit.toldPlayer, {}), ElementsAre(HasSubstr(aside.string())));
    }

    kit.SetBalance("Fame", 100);
    _QSDK_AppQuit();
    fs::remove(file);
    ASSERT_TRUE(kit.Relaunch());
    EXPECT_EQ(kit.Balance("Fame"), 100) << "The safe copy is the newest now";
}

TEST(SaveFile, WithoutASoundCopyTheStartStopsAndNamesTheFiles)
{
    Kit kit;
    const fs::path file = kit.SaveFile();
    for (const char* ending : {"", ".old", ".safe"})
        WriteFile(Beside(file, ending), "{");

    EXPECT_FALSE(kit.Relaunch());
    EXPECT_THAT(kit.toldPlayer, ElementsAre(ContainsRegex("test-team.json .*json.old .*json.safe ")));
    EXPECT_THAT(kit.TakeErrors(), ElementsAre(HasSubstr("HandleNimbusError")));
    kit.Command("CreateNewGameState", "test-team");
    EXPECT_THAT(kit.TakeErrors(), Not(IsEmpty()));
    for (const char* ending : {"", ".old", ".safe"})
        EXPECT_EQ(ReadFile(Beside(file, ending)), "{");
}

// The checksum is written out, because players' saves depend on the way it is made.
TEST(SaveFile, OneOfANewerVersionIsRefusedAndLeftAlone)
{
    Kit kit;
    const fs::path file = kit.SaveFile();
    json::value newerData = kit.Saved();
    ++newerData.at_pointer("/GameData/Version").as_int64();

    for (const std::string& newer : {json::serialize(newerData), {R"({"Checksum":2293982538467761093,"Version":2})"}}) {
        WriteFile(file, newer);
        EXPECT_FALSE(kit.Relaunch());
        EXPECT_THAT(std::exchange(kit.toldPlayer, {}), ElementsAre(HasSubstr("newer version")));
        EXPECT_THAT(kit.TakeErrors(), SizeIs(1));
        EXPECT_EQ(ReadFile(file), newer);
    }
}

TEST(SaveFile, WhatCouldNotBeReadBackIsRefusedWhenItComesIn)
{
    Kit kit({.tuning = R"({"clans": {"ClubFeatureUnlockRequiredXPLevel": 0, "CreateCost": null}})"_json});
    for (const auto& [depth, fits] : {std::pair{29, false}, {28, true}}) {
        const std::string emblem = std::string(depth, '[') + std::string(depth, ']');
        const std::string club = R"({"ClanName": "Deep", "Emblem": )" + emblem + "}";
        EXPECT_EQ(kit.Request("UpdateClan", "Create", "", club).success, fits);
        EXPECT_THAT(kit.TakeErrors(), Contains(HasSubstr("nested too deeply")).Times(!fits));
        EXPECT_TRUE(kit.Relaunch());
        EXPECT_THAT(kit.toldPlayer, IsEmpty());
    }
}

} // namespace
} // namespace kit::test

// It hides the system's from the kit, so no test of this program waits for the disk.
extern "C" int fsync(int descriptor)
{
    if (struct stat file; fstat(descriptor, &file) == 0 && S_ISREG(file.st_mode))
        kit::test::s_onDisk[file.st_ino] = kit::test::ReadFile("/proc/self/fd/" + std::to_string(descriptor));
    return 0;
}
