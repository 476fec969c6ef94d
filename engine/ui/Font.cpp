#include "engine/ui/Font.h"

#include <SDL2/SDL_ttf.h>
#include <algorithm>

namespace Engine {
namespace {
constexpr int pageSize = 512, exactSize = 1000; // widths are measured at the second
struct FreeLetter {
    void operator()(SDL_Surface* surface) const { SDL_FreeSurface(surface); }
};
} // namespace

struct Font::Face {
    Face(const string& file, int size, int outline) {
        if (!TTF_WasInit()) TTF_Init();
        font = TTF_OpenFontRW(SDL_RWFromConstMem(file.data(), int(file.size())), 1, size);
        if (!font) return;
        TTF_SetFontHinting(font, size == exactSize ? TTF_HINTING_NONE : TTF_HINTING_LIGHT);
        TTF_SetFontOutline(font, outline);
    }
    ~Face() {
        if (font) TTF_CloseFont(font);
    }
    Face(const Face&) = delete;
    TTF_Font* font;
};
Font::Font() = default;
Font::~Font() = default;

std::unique_ptr<Font> Font::Read(string_view path) {
    auto font = std::make_unique<Font>();
    font->file = Assets::ReadFile(path);
    TTF_Font* exact = font->FaceOf(exactSize, 0).font;
    if (!exact) {
        Log(LogLevel::Error, string(path) + ": no font that can be read");
        return nullptr;
    }
    int height = 0;
    if (TTF_GlyphMetrics32(exact, 'H', nullptr, nullptr, nullptr, &height, nullptr) == 0 && height > 0)
        font->capitalHeight = float(height) / exactSize;
    return font;
}
Font::Face& Font::FaceOf(int size, int outline) {
    auto& face = faces[{size, outline}];
    if (!face) face = std::make_unique<Face>(file, size, outline);
    return *face;
}
float Font::Width(char32_t code) const {
    auto [known, isNew] = widths.try_emplace(code);
    if (isNew) {
        int width = 0;
        TTF_GlyphMetrics32(faces.at({exactSize, 0})->font, code, nullptr, nullptr, nullptr, nullptr, &width);
        known->second = float(width) / exactSize;
    }
    return known->second;
}

// ---- pictures of letters ----
const Font::Letter& Font::At(char32_t code, int size, int outline) {
    auto [known, isNew] = letters.try_emplace({code, size, outline});
    if (isNew) known->second = Draw(code, size, outline);
    return known->second;
}
Font::Letter Font::Draw(char32_t code, int size, int outline) {
    TTF_Font* font = FaceOf(size, outline).font;
    int left = 0;
    if (TTF_GlyphMetrics32(font, code, &left, nullptr, nullptr, nullptr, nullptr) != 0) return {};
    std::unique_ptr<SDL_Surface, FreeLetter> drawn(TTF_RenderGlyph32_Blended(font, code, {255, 255, 255, 255}));
    if (!drawn) return {};
    auto* pixels = static_cast<const std::uint8_t*>(drawn->pixels);
    auto alpha = [&](int column, int line) { return pixels[line * drawn->pitch + column * 4 + 3]; };
    int top = drawn->h, bottom = 0; // rows that hold something
    for (int line = 0; line < drawn->h; ++line)
        for (int column = 0; column < drawn->w; ++column)
            if (alpha(column, line)) {
                top = std::min(top, line);
                bottom = line + 1;
            }
    if (top >= bottom) return {};
    int width = drawn->w + 2, height = bottom - top + 2; // with an empty rim: edges stay soft between two pixels
    vector<std::uint8_t> rgba(std::size_t(width * height * 4), 255);
    for (int line = 0; line < height; ++line)
        for (int column = 0; column < width; ++column) {
            bool isRim = line == 0 || column == 0 || line == height - 1 || column == width - 1;
            rgba[std::size_t((line * width + column) * 4 + 3)] = isRim ? 0 : alpha(column - 1, line - 1 + top);
        }
    Letter letter = Keep(width, height, rgba);
    int base = TTF_FontAscent(font) - outline;
    letter.from = Vec2(-std::max(-left, 0) - outline - 1, base - top + 1);
    return letter;
}
Font::Letter Font::Keep(int width, int height, span<const std::uint8_t> rgba) {
    if (x + width > pageSize) {
        x = 0;
        y += std::exchange(row, 0);
    }
    if (!page || y + height > pageSize) {
        auto blank = Texture::Blank(std::max(pageSize, width), std::max(pageSize, height));
        blank->name = name + " letters";
        page = Assets::Keep(std::move(blank));
        x = y = row = 0;
    }
    page->Write(x, y, width, height, rgba);
    Letter letter{page, {float(x), float(y), float(width), float(height)}, Vec2(0)};
    x += width;
    row = std::max(row, height);
    return letter;
}
void Font::Describe(TypeBuilder<Font>& type) {
    type.Base<Asset>();
}
REGISTER_TYPE(Font);
} // namespace Engine
