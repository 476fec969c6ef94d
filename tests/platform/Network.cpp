#include "platform/local/Network.h"
#include "platform/Crypto.h"
#include "tests/support/Loopback.h"
#include "tests/support/TestServices.h"

using namespace Platform;
using namespace std::chrono_literals;

namespace {
constexpr std::int64_t second = Engine::ticksPerSecond, minuteIn1970 = Engine::ticksToUnixStart + 60 * second;

template <class T> std::string Outcome(Pending<T> answer) { // the error, or nothing
    if (answer.wait_for(10s) != std::future_status::ready) return "hangs";
    try {
        answer.get();
        return {};
    } catch (const std::exception& error) {
        return error.what();
    }
}
} // namespace

TEST(Network, HttpGivesStatusAndBytes) {
    auto server = Loopback::Web([](const std::string& request) {
        if (request.starts_with("GET /teapot "))
            return "HTTP/1.1 418 no\r\nContent-Length: 3\r\n\r\n" + std::string("a\0b", 3);
        return std::string();
    });
    CurlHttp http;
    Reply reply = http.Get("http://" + server->Host() + "/teapot", 5).get();
    EXPECT_EQ(reply.status, 418);
    EXPECT_EQ(AsText(reply.body), std::string("a\0b", 3));
    EXPECT_NE(Outcome(http.Get("http://" + server->Host() + "/silence", 5)), "");
    EXPECT_NE(Outcome(http.Get("file:///etc/passwd", 5)), "");
}
TEST(Network, HttpGivesUpInTimeAndLettingGoNeverWaits) {
    auto server = Loopback::Web([](const std::string&) {
        std::this_thread::sleep_for(600ms);
        return std::string();
    });
    auto start = std::chrono::steady_clock::now();
    {
        CurlHttp http;
        EXPECT_NE(Outcome(http.Get("http://" + server->Host(), 0.1)), "");
        http.Get("http://" + server->Host(), 5);
    }
    EXPECT_LT(std::chrono::steady_clock::now() - start, 500ms + 500ms);
}
TEST(Network, WebTimeTakesOnlySecondsAsText) {
    EXPECT_EQ(WebTimeSource::Read(R"({"t": "60"})"), minuteIn1970);
    EXPECT_EQ(WebTimeSource::Read(R"({"x": 1, "t": "60.5"})"), minuteIn1970 + second / 2);
    for (const char* body :
         {"", "{}", "[60]", "60", R"({"t": 60})", R"({"t": ""})", R"({"t": "60,5"})", R"({"t": "60 "})",
          R"({"t": "nan"})", R"({"t": "inf"})", R"({"t": "1e300"})", R"({"t": "-1e12"})", "<html>"})
        EXPECT_ANY_THROW(WebTimeSource::Read(body)) << body;
    auto server = Loopback::Web(
        [](const std::string&) { return "HTTP/1.1 500 no\r\nContent-Length: 11\r\n\r\n{\"t\": \"60\"}"; });
    EXPECT_EQ(WebTimeSource("http://" + server->Host()).Ask().get(), minuteIn1970) << "whatever the status";
}
TEST(Network, SntpTakesOnlyWholeAnswers) {
    struct Case {
        const char* name;
        std::size_t length;
        std::string stamp;
        bool valid;
    } cases[] = {
        {"a minute and a half in 1970", 48, {"\x83\xAA\x7E\xDA\x80\0\0\0", 8}, true},
        {"cut off", 47, {"\x83\xAA\x7E\xDA\x80\0\0\0", 8}, false},
        {"without a time", 48, std::string(8, 0), false},
    };
    for (auto& [name, length, stamp, valid] : cases) {
        std::string asked;
        auto server = Loopback::Datagrams([&, &length = length, &stamp = stamp](const std::string& request) {
            asked = request;
            return (std::string(40, 0) + stamp).substr(0, length);
        });
        auto answer = SntpTimeSource(server->Host()).Ask();
        if (valid)
            EXPECT_EQ(answer.get(), minuteIn1970 + 30 * second + second / 2) << name;
        else
            EXPECT_NE(Outcome(std::move(answer)), "") << name;
        EXPECT_EQ(asked, "\x1B" + std::string(47, 0));
    }
}
TEST(Network, SntpCountsOnAfterFebruary2036) {
    std::array<std::byte, 48> answer{};
    answer[43] = std::byte(60); // a minute after the count began anew
    constexpr std::int64_t day = 86'400 * second, february2036 = Engine::ticksToUnixStart + 2'085'978'496 * second;
    EXPECT_EQ(SntpTimeSource::Read(answer, february2036 - 30 * day), february2036 + 60 * second);
    EXPECT_EQ(SntpTimeSource::Read(answer, february2036 + 3'650 * day), february2036 + 60 * second);
}
TEST(Network, SntpSilenceIsAFailure) {
    auto server = Loopback::Datagrams([](const std::string&) { return std::string(); });
    SntpTimeSource source(server->Host()), nobody("no.such.host.invalid");
    EXPECT_NE(Outcome(source.Ask()), "");
    EXPECT_NE(Outcome(nobody.Ask()), "");
}

TEST(Network, MailIsEncryptedAndWhole) {
    TestFolder folder;
    MailServer server(folder.Path("certificate"));
    CurlMail mail({server.Host(), "USER", "PASSWORD", folder.Path("certificate")});
    Mail letter{"Größe {0}", "from@test", "The Studio", "<p>a &lt; b {1}</p>", {"one@test", "two@test"}, {}};
    letter.files = {{"data.dat", {std::byte(0), std::byte(255)}}};
    EXPECT_EQ(Outcome(mail.Send(letter)), "");
    ASSERT_EQ(server.letters.size(), 1u);
    for (const string& part :
         {ToBase64(AsBytes("Größe {0}")), ToBase64(AsBytes(letter.html)), string("data.dat"),
          ToBase64(letter.files[0].second), string("application/octet-stream"), string("text/html")})
        EXPECT_NE(server.letters[0].find(part), string::npos) << part;
    for (const string& line : server.talk)
        EXPECT_EQ(line.starts_with("plain"), line.ends_with("STARTTLS") || line.starts_with("plain EHLO")) << line;
    letter.from = "x@test>\r\nRCPT TO:<spam@test";
    EXPECT_NE(Outcome(mail.Send(letter)), "") << "an address is no place for commands";
}
TEST(Network, MailFailsWithAReason) {
    TestFolder folder;
    Mail letter{"subject", "from@test", "name", "text", {"to@test"}, {}};
    for (auto fault : {MailServer::Refuses, MailServer::CutsOff}) {
        MailServer server(folder.Path("certificate"), fault);
        EXPECT_NE(Outcome(CurlMail({server.Host(), "U", "P", folder.Path("certificate")}).Send(letter)), "") << fault;
    }
    MailServer stranger(folder.Path("certificate"));
    EXPECT_NE(Outcome(CurlMail({stranger.Host(), "U", "P", ""}).Send(letter)), "") << "an unknown certificate";
    EXPECT_NE(Outcome(CurlMail({"", "U", "P", ""}).Send(letter)), "");
}
