#include "engine/drawing/Pictures.h"

#include <SDL2/SDL_image.h>
#include <algorithm>
#include <cstdio>
#include <fstream>

#include "engine/drawing/Raster.h"
#include "engine/drawing/Window.h"

namespace Engine {
namespace {
struct FreeSurface {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
using Surface = std::unique_ptr<SDL_Surface, FreeSurface>;

Pixels ToPixels(Surface surface) {
    if (!surface) return {};
    Surface plain(SDL_ConvertSurfaceFormat(surface.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!plain) return {};
    Pixels pixels{plain->w, plain->h, {}};
    auto* rows = static_cast<const std::uint8_t*>(plain->pixels);
    for (int y = 0; y < plain->h; ++y)
        pixels.rgba.insert(pixels.rgba.end(), rows + y * plain->pitch, rows + y * plain->pitch + plain->w * 4);
    return pixels;
}
SDL_RWops* Open(string_view bytes) {
    return SDL_RWFromConstMem(bytes.data(), int(bytes.size()));
}
vector<std::byte> Encode(const Pixels& pixels) {
    Surface surface(SDL_CreateRGBSurfaceWithFormatFrom(const_cast<std::uint8_t*>(pixels.rgba.data()), pixels.width,
                                                       pixels.height, 32, pixels.width * 4, SDL_PIXELFORMAT_RGBA32));
    vector<std::byte> file(std::size_t(pixels.width * pixels.height * 5 + 4096)); // also where nothing can be packed
    SDL_RWops* out = SDL_RWFromMem(file.data(), int(file.size()));
    bool written = surface && IMG_SavePNG_RW(surface.get(), out, 0) == 0;
    file.resize(written ? std::size_t(SDL_RWtell(out)) : 0);
    SDL_RWclose(out);
    return file;
}
Vec2 SizeOfSvg(string_view text) {
    Vec2 from(0), size(0);
    auto box = text.find("viewBox=\"");
    if (box != text.npos)
        std::sscanf(string(text.substr(box + 9, 80)).c_str(), "%f %f %f %f", &from.x, &from.y, &size.x, &size.y);
    return size;
}
} // namespace

Pixels DecodePicture(string_view file) {
    return ToPixels(Surface(IMG_Load_RW(Open(file), 1)));
}
Pixels RasteriseSvg(string_view text, int width, int height) {
    return ToPixels(Surface(IMG_LoadSizedSVG_RW(Open(text), width, height)));
}
void SavePng(const Pixels& pixels, string_view file) {
    auto bytes = Encode(pixels);
    std::ofstream out{string(file), std::ios::binary};
    out.write(reinterpret_cast<const char*>(bytes.data()), std::streamsize(bytes.size()));
    if (bytes.empty() || !out) throw std::runtime_error("can't write the picture " + string(file));
}

// ---- textures ----
static void Fill(Texture& texture, Pixels pixels) {
    texture.width = pixels.width;
    texture.height = pixels.height;
    texture.pixels = std::move(pixels.rgba);
}
std::unique_ptr<Texture> Texture::Read(string_view path) {
    string file = Assets::File(path);
    if (file.ends_with(".json")) return RenderTexture::Read(path);
    auto texture = std::make_unique<Texture>();
    if (file.ends_with(".svg")) {
        Vec2 size = SizeOfSvg(Assets::ReadFile(path));
        texture->width = int(size.x);
        texture->height = int(size.y);
    } else
        Fill(*texture, DecodePicture(Assets::ReadFile(path)));
    if (texture->width > 0 && texture->height > 0) return texture;
    Log(LogLevel::Error, string(path) + ": no picture that can be read");
    return nullptr;
}
Ref<Texture> Texture::Decode(span<const std::byte> file) {
    Pixels pixels = DecodePicture({reinterpret_cast<const char*>(file.data()), file.size()});
    if (pixels.rgba.empty()) return {};
    auto texture = std::make_unique<Texture>();
    Fill(*texture, std::move(pixels));
    return Assets::Keep(std::move(texture));
}
std::unique_ptr<Texture> Texture::Blank(int width, int height) {
    auto texture = std::make_unique<Texture>();
    Fill(*texture, {width, height, vector<std::uint8_t>(std::size_t(width * height * 4))});
    return texture;
}
void Texture::Write(int x, int y, int columns, int rows, span<const std::uint8_t> rgba) {
    if (x < 0 || y < 0 || x + columns > width || y + rows > height || rgba.size() < std::size_t(columns * rows * 4))
        throw std::out_of_range(name + ": pixels beyond the picture");
    for (int row = 0; row < rows; ++row)
        std::copy_n(rgba.begin() + row * columns * 4, columns * 4, pixels.begin() + ((y + row) * width + x) * 4);
    ++version;
}
Pixels PixelsOf(const Texture& texture, int width, int height) {
    if (auto* drawn = dynamic_cast<const RenderTexture*>(&texture)) {
        if (Window::now) return Window::now->Read(*drawn);
        return {texture.width, texture.height, vector<std::uint8_t>(std::size_t(texture.width * texture.height * 4))};
    }
    if (!texture.pixels.empty()) return {texture.width, texture.height, texture.pixels};
    return RasteriseSvg(Assets::ReadFile(texture.name), width, height);
}
vector<std::byte> Texture::ToPng() const {
    return Encode(PixelsOf(*this, width, height));
}
void Texture::Describe(TypeBuilder<Texture>& type) {
    type.Base<Asset>().Field("width", &Texture::width).Field("height", &Texture::height);
}
REGISTER_TYPE(Texture);

// ---- what is made of them ----
std::unique_ptr<RenderTexture> RenderTexture::Read(string_view path) {
    Vec2 size(0);
    const Node tree = Assets::ReadTree(path);
    const Node* given = tree.Find("size");
    if (!given || !ReadData(*given, size) || size.x < 1 || size.y < 1) {
        Log(LogLevel::Error, string(path) + ": size: a render texture needs one");
        return nullptr;
    }
    auto texture = std::make_unique<RenderTexture>();
    texture->width = int(size.x);
    texture->height = int(size.y);
    return texture;
}
void RenderTexture::Describe(TypeBuilder<RenderTexture>& type) {
    type.Base<Texture>();
}
REGISTER_TYPE(RenderTexture);

std::unique_ptr<Sprite> Sprite::Read(string_view path) {
    Ref<Texture> texture = Assets::Load<Texture>(path);
    if (!texture) return nullptr;
    auto sprite = std::make_unique<Sprite>();
    sprite->texture = texture;
    sprite->area = {0, 0, float(texture->width), float(texture->height)};
    sprite->pixelsPerUnit = std::max(sprite->area.width, sprite->area.height); // one metre, as signs in a scene are
    return sprite;
}
void Sprite::Describe(TypeBuilder<Sprite>& type) {
    type.Base<Asset>().Field("texture", &Sprite::texture);
}
REGISTER_TYPE(Sprite);

std::unique_ptr<Atlas> Atlas::Read(string_view path) {
    auto atlas = std::make_unique<Atlas>();
    atlas->name = path;
    return atlas;
}
Ref<Sprite> Atlas::Find(string_view picture) const {
    return Assets::Load<Sprite>(name + "/" + string(picture));
}
void Atlas::Describe(TypeBuilder<Atlas>& type) {
    type.Base<Asset>();
}
REGISTER_TYPE(Atlas);
} // namespace Engine
