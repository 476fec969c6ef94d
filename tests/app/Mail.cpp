#include "app/FeedbackMail.h"

#include <zlib.h>

#include "app/Settings.h"
#include "app/storage/GameSettings.h"
#include "foundation/Executor.h"
#include "platform/Crypto.h"
#include "platform/Files.h"
#include "platform/local/Network.h"
#include "tests/support/Loopback.h"
#include "tests/support/TestServices.h"

using namespace Tovan;

namespace {
struct Support : testing::Test {
    TestWorld world;
    TestServices services;
    int sent = 0, failed = 0;
    Support() {
        Engine::Assets::UseFolder("assets/"); // the catalogue of what the shop sells
        Engine::Create("executor")->Add<Executor>();
        services.options.settings["mail from"] = "support@test";
        services.options.settings["mail recipients"] = "one@test, two@test";
    }
    void Send(const EmailContent& content) {
        SmtpHelper::Send(content, [this](bool delivered) { ++(delivered ? sent : failed); });
        for (int i = 0; i < 3000 && !sent && !failed; ++i) {
            std::this_thread::sleep_for(std::chrono::milliseconds(1));
            world.Frames(1);
        }
    }
};
string Unzip(std::span<const std::byte> packed) {
    string plain(100'000, 0);
    z_stream stream{};
    inflateInit2(&stream, 16 + MAX_WBITS);
    stream.next_in = reinterpret_cast<Bytef*>(const_cast<std::byte*>(packed.data()));
    stream.avail_in = uInt(packed.size());
    stream.next_out = reinterpret_cast<Bytef*>(plain.data());
    stream.avail_out = uInt(plain.size());
    EXPECT_EQ(inflate(&stream, Z_FINISH), Z_STREAM_END);
    plain.resize(stream.total_out);
    inflateEnd(&stream);
    return plain;
}
} // namespace

TEST_F(Support, WhatAPlayerTypedArrivesHarmless) {
    auto recorded = std::make_shared<Platform::RecordedMail>();
    services.mail = recorded;
    Settings::UniversalSettings().Save();
    EmailContent content("me@test", R"(a < b {0} & <a href="x">c</a>)");
    Send(content);
    EXPECT_EQ(sent, 1);
    ASSERT_EQ(recorded->sent.size(), 1u);
    const Platform::Mail& mail = recorded->sent[0];
    EXPECT_NE(mail.html.find("a &lt; b {0} &amp; &lt;a href=&quot;x&quot;&gt;c&lt;/a&gt;"), string::npos) << mail.html;
    EXPECT_NE(mail.html.find(content.caseId), string::npos);
    EXPECT_EQ(content.caseId.size(), 12u);
    EXPECT_NE(content.caseId, EmailContent("", "").caseId);
    EXPECT_EQ(mail.to, (vector<string>{"one@test", "two@test"}));
    ASSERT_EQ(mail.files.size(), 1u);
    EXPECT_EQ(mail.files[0].first, "data.dat");
    EXPECT_EQ(Unzip(mail.files[0].second),
              Platform::AsText(services.files->Read(services.folder / "document" / "data.dat")));
}
TEST_F(Support, TheOutcomeIsToldOnce) {
    MailServer server(services.Path("certificate"));
    services.mail = std::make_shared<Platform::CurlMail>(
        Platform::MailAccount{server.Host(), "USER", "PASSWORD", services.Path("certificate")});
    Send({"me@test", "hello"});
    EXPECT_EQ(sent, 1);
    EXPECT_EQ(server.letters.size(), 1u);
    ASSERT_EQ(world.errors.size(), 1u) << "a missing storage is reported, and the mail goes out";
    EXPECT_TRUE(world.errors[0].ends_with("data.dat not exist")) << world.errors[0];
    sent = 0;
    services.mail = std::make_shared<Platform::CurlMail>(Platform::MailAccount{});
    Send({"me@test", "hello"});
    EXPECT_EQ(failed, 1);
}
