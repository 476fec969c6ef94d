#pragma once
#include "engine/ui/Graphics.h"

namespace Engine {
// A text without its tags, broken into lines. All lengths are shares of the letters' size.
struct TextLines {
    static constexpr float spriteHeight = 1.15f, spriteRoom = 0.2f; // room: beside it, both sides together
    struct Sign {
        char32_t code = 0; // 0: a picture
        Sprite* sprite = nullptr;
        float width = 0;
        bool isColored = false;
        Color color;
    };
    struct Line {
        std::size_t from = 0, to = 0;
        float width = 0;
    };
    TextLines(const Text& text, Font& font);
    void Break(float width); // at spaces, where a line would be longer
    float Width() const;     // of the longest line

    vector<Sign> signs;
    vector<Line> lines;

private:
    bool ReadTag(string_view tag, const Text& text); // false: it is none
    void AddSprite(string_view number, const Text& text);
    Sign pen; // carries the colour
};
char32_t NextCode(string_view text, std::size_t& at); // of UTF-8; what is broken counts as one character each
} // namespace Engine
