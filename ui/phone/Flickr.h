#pragma once
#include <filesystem>

#include "engine/drawing/Pictures.h"
#include "ui/Names.h"

namespace Tovan::EditorMock {
// Pictures for the ads of a phone that is acted out: a new one after each, from the service that the setting
// "picture service" names. Without that setting nothing is ever asked for.
struct Flickr {
    static inline Ref<Texture> texture;
    static Ref<Texture> Current(); // none while nothing was downloaded
    static Ref<Texture> LoadTexture(const std::filesystem::path& path);
    static void SaveTexture(span<const std::byte> bytes);
    static void Download(const string& tags); // the service takes no tags
    static bool HasService();
    static string LastDownloadFile();
    static void SetLastDownloadFile(const string& path);
};
} // namespace Tovan::EditorMock
