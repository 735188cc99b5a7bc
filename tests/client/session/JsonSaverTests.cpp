/*
 * Checks the plain and the enciphered saver, directly and across frames. A missing file is an
 * ordinary empty result, while a file that cannot be deciphered is an error; the asynchronous
 * calls report both as no text. The fixture's saver and path are shared by the steps of a test, so
 * later steps work on the file that earlier ones left.
 */
#include "client/session/JsonSaver.h"
#include "engine/base/Files.h"
#include "engine/device/Folders.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>

namespace {

struct Score {
    int runs = 0;
    int outs = 0;
};
// Gives the conversion the member names, which become the keys in the JSON.
BOOST_DESCRIBE_STRUCT(Score, (), (runs, outs))

struct JsonSaverTest : testing::Test {
    Stage stage;
    const std::string path = Folders::Persistent() / "save.bin";
    const EncryptedJsonSaver saver{AsBytes("device")};
};

TEST_F(JsonSaverTest, EachEncipheredFileIsANewVectorAndWholeBlocks)
{
    saver.Save(path, "{}");
    const Bytes first = Files::ReadBytes(path);
    saver.Save(path, "{}");
    // 16 bytes of vector and one block of 16, to which the two characters of the text are padded.
    EXPECT_EQ(first.size(), 32u);
    EXPECT_NE(Files::ReadBytes(path), first);
    EXPECT_EQ(EncryptedJsonSaver(AsBytes("device")).Load(path), "{}");
    EXPECT_EQ(saver.Load("file://" + path), "{}");
}

TEST_F(JsonSaverTest, OnlyAMissingFileIsNone)
{
    saver.Save(path, R"({"runs": 12, "outs": 2})");
    EXPECT_THROW(EncryptedJsonSaver(AsBytes("other")).Load(path), FormatError);

    // With another vector the padding still fits, as it sometimes does with a wrong key.
    Bytes file = Files::ReadBytes(path);
    file[0] ^= 0x80;
    // The sizes are the whole file with its changed vector, a last block that is one byte short,
    // the vector with no text after it, and an empty file.
    for (const size_t size : {file.size(), file.size() - 1, size_t{16}, size_t{0}}) {
        Files::WriteBytes(path, ByteView(file).first(size));
        EXPECT_THROW(saver.Load(path), FormatError) << size;
    }

    saver.Delete(path);
    EXPECT_EQ(saver.Load(path), std::nullopt);
    // The same missing file is an exception when it is asked for by URL, and an empty result when
    // asked for by path.
    EXPECT_THROW(saver.Load("file://" + path), FileError);
}

TEST_F(JsonSaverTest, ConvertingOverwritesOnlyWhatTheFileHas)
{
    const JsonSaver plain;
    Score score{1, 2};
    EXPECT_FALSE(plain.LoadAndConvert(path, score));
    // The text begins with a UTF-8 byte order mark, which loading has to skip.
    plain.Save(path, "\xEF\xBB\xBF{\"runs\": 5}");
    EXPECT_TRUE(plain.LoadAndConvert(path, score));
    plain.ConvertAndSave(path, score);
    // The file held only runs, so runs went from 1 to 5 and outs kept the 2 it had before loading.
    EXPECT_EQ(Files::ReadText(path), R"({"runs":5,"outs":2})");
}

TEST_F(JsonSaverTest, AcrossFramesEveryRequestIsAnsweredOnceEvenWhenItsSaverIsGone)
{
    std::vector<std::string> answers;
    const auto saved = [&](bool success) { answers.push_back(success ? "saved" : "failed"); };
    const auto loaded = [&](std::optional<std::string> text) { answers.push_back(text.value_or("none")); };

    saver.SaveAsync(path, "[1]", saved);
    // The path names a file, so nothing can be created below it and this save has to fail.
    saver.SaveAsync(path + "/below a file", "[2]", saved);
    // The saver is a temporary that is gone at the end of the statement, before the frames that
    // answer its request.
    EncryptedJsonSaver(AsBytes("device")).LoadAsync(path, loaded);
    EncryptedJsonSaver(AsBytes("other")).LoadAsync(path, loaded);
    saver.LoadAsync(path + ".missing", loaded);
    // A URL is refused at once by an exception and its callback is not called, so six loads and
    // saves give five answers.
    EXPECT_THROW(saver.LoadAsync("file://" + path, loaded), ArgumentError);
    stage.Frame(3);
    EXPECT_THAT(answers, testing::ElementsAre("saved", "failed", "[1]", "none", "none"));
    EXPECT_EQ(stage.TakeErrors().size(), 2u);
}

} // namespace
