/*
 * Sends requests through Web to a local server and checks both what arrived there and what came
 * back. Ask turns the asynchronous call into a waiting one, and an empty result stands for a
 * request that was refused or failed. The server's record of requests tells apart what was never
 * sent and what went wrong later. Only the certificate test uses another peer, an openssl process
 * whose output is read from a file.
 */
#include "platform/services/web.h"

#include "platform/base/files.h"
#include "tests/platform/services/web_server.h"
#include "tests/temporary_folder.h"

#include <gtest/gtest.h>

#include <chrono>

using namespace platform;

namespace
{

// Polls for up to 2000 times 5 ms, about ten seconds. An answer with an error status is still an
// answer; the result is empty only where there is none.
std::optional<WebAnswer> Ask(Web& web, WebRequest request)
{
    const WebCall call = web.Post(std::move(request));
    for (int i = 0; i < 2000 && !call.ended(); ++i)
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    EXPECT_TRUE(call.ended());
    return call.answer();
}

std::string Redirect(const std::string& to) { return WebServer::Reply(302, "", "Location: " + to + "\r\n"); }

TEST(Web, PostsAndGetsTheAnswer)
{
    // Status 422 must come through with its body rather than count as a failure.
    const WebServer server([](const std::string&) { return WebServer::Reply(422, "{\"a\": 1}"); });
    Web web;
    const auto answer =
        Ask(web, {server.address("ask"), "application/json", "{\"b\":\"é\"}", {{"Authorization", "Bearer secret"}}});
    ASSERT_TRUE(answer);
    EXPECT_EQ(answer->status, 422);
    EXPECT_EQ(answer->body, "{\"a\": 1}");
    const std::string request = server.requests().at(0);
    EXPECT_TRUE(request.starts_with("POST /ask HTTP/1.1\r\n"));
    EXPECT_TRUE(request.ends_with("\r\n\r\n{\"b\":\"é\"}"));
    EXPECT_NE(request.find("\r\nContent-Type: application/json\r\n"), std::string::npos);
    EXPECT_NE(request.find("\r\nAuthorization: Bearer secret\r\n"), std::string::npos);
}

TEST(Web, FollowsRedirectsButKeepsSecretsFromOtherHosts)
{
    // The handler needs the server's own address, which is known only after construction; the
    // pointer is set before the first request is sent.
    WebServer* self = nullptr;
    WebServer server([&](const std::string& request) {
        // The spaces on both sides match the whole path in the request line.
        if (request.find(" /again ") != std::string::npos)
            return Redirect("/again");
        if (request.find(" /near ") != std::string::npos)
            return Redirect("/end");
        // Reaches the same server under another name, which must count as another host.
        if (request.find(" /far ") != std::string::npos)
            return Redirect(self->address("end", "localhost"));
        return WebServer::Reply(200, "end");
    });
    self = &server;
    Web web;
    for (const char* const path : {"near", "far"})
    {
        const auto answer = Ask(web, {.address = server.address(path), .headers = {{"Authorization", "Bearer x"}}});
        ASSERT_TRUE(answer) << path;
        EXPECT_EQ(answer->body, "end");
    }
    const std::vector<std::string> requests = server.requests();
    // In order: near, end, far, end. The header goes along to the end on the same host, but not to
    // the end reached through the other name.
    ASSERT_EQ(requests.size(), 4u);
    EXPECT_NE(requests[1].find("Bearer"), std::string::npos);
    EXPECT_EQ(requests[3].find("Bearer"), std::string::npos);

    // The first request and three redirects make four, so the server's count rises from 4 to 8
    // before the call gives up without an answer.
    EXPECT_FALSE(Ask(web, {.address = server.address("again"), .redirectLimit = 3}));
    EXPECT_EQ(server.requests().size(), 8u);
}

TEST(Web, TakesNoAnswerThatIsUnsound)
{
    const WebServer server([](const std::string& request) {
        // One byte more than the longest body allowed.
        if (request.find(" /long ") != std::string::npos)
            return WebServer::Reply(200, std::string(Web::LongestBody + 1, 'a'));
        // The empty answer keeps the caller waiting, so only its timeout can end the call.
        return request.find(" /slow ") != std::string::npos ? "" : WebServer::Reply(200, "fine");
    });
    Web web;
    EXPECT_TRUE(Ask(web, {.address = server.address()}));
    EXPECT_FALSE(Ask(web, {.address = server.address("long")}));
    EXPECT_FALSE(Ask(web, {.address = server.address("slow"), .timeout = 0.1f}));
    // The requests after this must be refused before anything is sent, so the count may not
    // change.
    const std::size_t requests = server.requests().size();
    // In the clear and not to 127.x.x.x, though this one leads here.
    EXPECT_FALSE(Ask(web, {.address = server.address("", "0.0.0.0")}));
    // Sent as it is, the line break would start a further header line.
    EXPECT_FALSE(Ask(web, {.address = server.address(), .headers = {{"Authorization", "x\r\nHost: other"}}}));
    EXPECT_FALSE(Ask(web, {.address = "file:///etc/hostname"}));
    EXPECT_FALSE(Ask(web, {.address = "nonsense"}));
    EXPECT_EQ(server.requests().size(), requests);
}

TEST(Web, TrustsNoCertificateThatAnybodyCanMake)
{
    const TemporaryFolder folder;
    const std::string at = folder.path().string();
    // Makes a self-signed certificate for localhost and starts a server with it in the background,
    // for one connection and at most 20 seconds. Port 0 lets the system choose, and the server
    // prints its choice into "said". The certificate names the right host, so only its issuer can
    // be the reason to refuse it.
    ASSERT_EQ(std::system(("cd " + at +
                           " && openssl req -x509 -newkey ec -pkeyopt ec_paramgen_curve:prime256v1 -nodes"
                           " -subj /CN=localhost -addext subjectAltName=DNS:localhost"
                           " -keyout key -out certificate 2> said && echo >> said"
                           " && (timeout 20 openssl s_server -accept 127.0.0.1:0 -www -naccept 1"
                           " -key key -cert certificate >> said 2>&1 &)")
                              .c_str()),
              0);
    std::string said;
    // Reads the file again every 10 ms until the text appears, for about ten seconds, and gives
    // npos if it never does.
    const auto waitFor = [&](const char* part) {
        for (int i = 0; i < 1000 && said.find(part) == std::string::npos; ++i)
        {
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            said = ReadFile(folder.path() / "said");
        }
        return said.find(part);
    };
    const std::size_t place = waitFor("ACCEPT 127.0.0.1:");
    ASSERT_NE(place, std::string::npos) << said;
    Web web;
    EXPECT_FALSE(
        Ask(web, {.address = "https://localhost:" + std::to_string(std::stoi(said.substr(place + 17))) + "/"}));
    // The alert in the server's output shows that the certificate was the reason, and not a
    // connection that never came about.
    EXPECT_NE(waitFor("unknown ca"), std::string::npos) << said;
}

TEST(Web, EndsInTheMiddleOfARequest)
{
    const WebServer server([](const std::string&) { return ""; });
    std::optional<WebCall> call;
    {
        Web web;
        // The timeout is far longer than the test waits, so it cannot be what ends the call.
        call = web.Post({.address = server.address(), .timeout = 100});
        // Waits until the server has the request, so that Web is destroyed while an answer is
        // outstanding.
        for (int i = 0; i < 1000 && server.requests().empty(); ++i)
            std::this_thread::sleep_for(std::chrono::milliseconds(5));
        EXPECT_FALSE(call->ended());
    }
    // Destroying Web ends the call without an answer, and the call can still be asked afterwards.
    EXPECT_TRUE(call->ended());
    EXPECT_FALSE(call->answer());
}

} // namespace
