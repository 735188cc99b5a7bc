#include "engine/device/Folders.h"
#include "engine/device/WebRequest.h"
#include "tests/engine/device/LoopbackServer.h"
#include "tests/support/Stage.h"

#include <gmock/gmock.h>
#include <unistd.h>

namespace engine {
namespace {

using enum WebRequest::Result;

TEST(WebRequest, EveryAnswerOfAServerEndsTheRequest)
{
    struct Case {
        std::vector<std::string> answers;
        WebRequest::Result result;
        int status;
        std::string text;
    };
    const std::string large(300'000, 'x');
    const Case cases[] = {
        {{Http("200 OK", large)}, Success, 200, large},
        {{Http("302 Found\r\nLocation: /there", "moved"), Http("200 OK", "there")}, Success, 200, "there"},
        {{Http("404 Not Found", "no such bundle")}, HttpError, 404, "no such bundle"},
        {{Http("302 Found\r\nLocation: file:///etc/passwd", "")}, NetworkError, 302, ""},
        {{Http("200 OK", large).substr(0, 1000)}, NetworkError, 200, ""},
        {{""}, NetworkError, 0, ""},
    };
    for (const bool blocking : {false, true}) {
        for (const Case& each : cases) {
            SCOPED_TRACE(each.answers.front().substr(0, 60));
            Stage stage;
            const LoopbackServer server(each.answers);
            WebRequest request(server.Address());
            if (blocking)
                request.Finish();
            ASSERT_TRUE(stage.RunUntil([&] { return usleep(1000), request.IsDone(); }, 600));
            EXPECT_EQ(request.GetResult(), each.result);
            EXPECT_EQ(request.Status(), each.status);
            EXPECT_TRUE(request.Text() == each.text);
            EXPECT_EQ(request.ErrorText().empty(), each.result == Success);
        }
    }
}

TEST(WebRequest, ASilentServerHoldsUpNeitherFramesNorGivingUp)
{
    Stage stage;
    const LoopbackServer server({});
    std::optional<WebRequest> request(server.Address());
    stage.Frame(10);
    EXPECT_FALSE(request->IsDone());
    request.reset();
    stage.Frame();
}

TEST(WebRequest, LocalAndFaultyAddressesAreAnsweredInTheNextFrame)
{
    Stage stage;
    stage.WriteContent("a b.txt", "\xEF\xBB\xBFhello");
    const std::string folder = "file://" + Folders::Packaged().string();
    const WebRequest found(folder + "/a b.txt"), missing(folder + "/none.txt"), foreign("ftp://files.example/a");
    EXPECT_FALSE(found.IsDone() || missing.IsDone() || foreign.IsDone());

    stage.Frame();
    EXPECT_TRUE(found.Succeeded());
    EXPECT_EQ(found.Text(), "hello");
    EXPECT_EQ(missing.GetResult(), NetworkError);
    EXPECT_THAT(missing.ErrorText(), testing::HasSubstr("none.txt"));
    EXPECT_EQ(foreign.GetResult(), NetworkError);
}

} // namespace
} // namespace engine
