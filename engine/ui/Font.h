#pragma once
#include <map>

#include "engine/drawing/Pictures.h"

namespace Engine {
// Letters, rasterised when they are first shown and kept on pages. Widths are shares of the letters' size, the same at
// every size: so a layout doesn't depend on the screen.
class Font : public Asset {
public:
    struct Letter {
        Ref<Texture> page;
        Rect place;   // pixels of the page
        Vec2 from{0}; // its upper left corner, from the start of the letter on the base line, y upwards
    };
    static constexpr float lineHeight = 1.22f;
    float Width(char32_t code) const; // to the next letter
    float CapitalHeight() const { return capitalHeight; }
    const Letter& At(char32_t code, int size, int outline); // in pixels
    static Ref<Font> Usual();

    static std::unique_ptr<Font> Read(string_view path);
    static void Describe(TypeBuilder<Font>& type);
    Font();
    ~Font() override;

private:
    struct Face;
    Face& FaceOf(int size, int outline);
    Letter Draw(char32_t code, int size, int outline);
    Letter Keep(int width, int height, span<const std::uint8_t> rgba);
    string file;
    std::map<std::pair<int, int>, std::unique_ptr<Face>> faces; // by size and outline
    std::map<std::tuple<char32_t, int, int>, Letter> letters;
    mutable std::map<char32_t, float> widths;
    float capitalHeight = 0.7f;
    Ref<Texture> page;
    int x = 0, y = 0, row = 0; // where the next letter goes
};
} // namespace Engine
