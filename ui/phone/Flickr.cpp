#include "ui/phone/Flickr.h"

#include "app/FileUtils.h"
#include "engine/types/Format.h"
#include "foundation/Executor.h"
#include "foundation/Logger.h"
#include "platform/Files.h"
#include "platform/Network.h"
#include "platform/Preferences.h"
#include "platform/Services.h"

using Platform::Services, Tovan::Helper::FileUtils;

namespace Tovan::EditorMock {
static constexpr const char* lastFileKey = "Flickr-Recent";

string Flickr::LastDownloadFile() {
    return Services::now->preferences->GetText(lastFileKey, "");
}
void Flickr::SetLastDownloadFile(const string& path) {
    Services::now->preferences->SetText(lastFileKey, path);
}
bool Flickr::HasService() {
    return !Services::now->Setting("picture service").empty();
}
Ref<Texture> Flickr::Current() {
    if (!texture && !LastDownloadFile().empty()) texture = LoadTexture(LastDownloadFile());
    return texture;
}
Ref<Texture> Flickr::LoadTexture(const std::filesystem::path& path) {
    return FileUtils::FileToTexture(path);
}
void Flickr::SaveTexture(span<const std::byte> bytes) {
    auto path = FileUtils::GetTemporaryPath("Flickr-Image");
    Services::now->files->Write(path, bytes);
    Logger::Log<Flickr>("Save image to {0}", path.string());
    SetLastDownloadFile(path.string());
}

// ---- downloads ----
static void Receive(std::future<Platform::Reply>& answer) {
    string error;
    try {
        Platform::Reply reply = answer.get();
        if (reply.status < 400) {
            Flickr::SaveTexture(reply.body);
            Flickr::texture = nullptr;
            return;
        }
        error = Format("status {0}", reply.status);
    } catch (const std::exception& failure) {
        error = failure.what();
    }
    Logger::Error<Flickr>("Error download {0}", error);
}
void Flickr::Download(const string&) {
    constexpr double longestWait = 30; // seconds
    if (!HasService()) return;
    string address = Services::now->Setting("picture service") + "/720/1080?random";
    auto answer = std::make_shared<Platform::Pending<Platform::Reply>>(Services::now->http->Get(address, longestWait));
    Executor::Instance()->WaitUntil([answer] { return Platform::IsReady(*answer); }, [answer] { Receive(*answer); });
}
} // namespace Tovan::EditorMock
