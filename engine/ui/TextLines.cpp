/*
 * Decodes a text into signs and groups them into lines. The constructor reads it once: tags change
 * the pen's colour or add signs of their own, and other characters are stored with the pen's
 * colour and their width. Break() works on the stored signs alone, so it can be repeated for other
 * widths without reading the text again.
 */
#include "engine/ui/TextLines.h"

#include <algorithm>
#include <charconv>

#include "engine/ui/Font.h"

namespace Engine {
// `at` must lie inside the text. It moves on by at least one byte, so loops over broken text still
// end.
char32_t NextCode(string_view text, std::size_t& at) {
    auto first = std::uint8_t(text[at++]);
    int more = first >= 0xF0 ? 3 : first >= 0xE0 ? 2 : first >= 0xC0 ? 1 : 0;
    // The first byte's length marks are masked off: C3 A9 leaves 3, then 3 << 6 | 29 gives E9 (all
    // hexadecimal). A byte that does not continue the character is left for the next call.
    char32_t code = more ? first & (0x3F >> more) : first;
    for (; more && at < text.size() && (text[at] & 0xC0) == 0x80; --more) code = code << 6 | (text[at++] & 0x3F);
    return more ? U'?' : code;
}

// ---- tags ----
static bool IsTag(string_view inside) {
    // Keeps "a < 5" as text, since a space follows the sign.
    return !inside.empty() && (inside[0] == '/' || inside[0] == '#' || std::isalpha(std::uint8_t(inside[0])));
}
void TextLines::AddSprite(string_view number, const Text& text) {
    std::size_t index = 0;
    std::from_chars(number.data(), number.data() + number.size(), index);
    Sprite* sprite = index < text.sprites.size() ? text.sprites[index].Get() : nullptr;
    // The width is divided by the height, so a flat picture is left out. An area of 64 by 32 gets
    // the width 0.2 + 1.15 * 2 = 2.5.
    if (!sprite || sprite->area.height <= 0) return;
    signs.push_back({.sprite = sprite, .width = spriteRoom + spriteHeight * sprite->area.width / sprite->area.height});
}
bool TextLines::ReadTag(string_view tag, const Text& text) {
    if (!IsTag(tag)) return false;
    if (tag.starts_with("color=")) tag.remove_prefix(6);
    if (tag.starts_with('#')) {
        Node color{.kind = Node::Text, .number = 0, .key = {}, .text = string(tag), .items = {}};
        // An unreadable colour leaves the pen coloured if it was so before.
        pen.isColored = ReadData(color, pen.color) || pen.isColored;
    } else if (tag == "/color")
        pen.isColored = false;
    else if (tag == "br")
        signs.push_back({.code = U'\n'});
    else if (tag.starts_with("sprite="))
        AddSprite(tag.substr(7), text);
    // Unknown tags also count as read, so they vanish from the text.
    return true;
}
TextLines::TextLines(const Text& text, Font& font) {
    string_view rest = text.text;
    for (std::size_t at = 0; at < rest.size();) {
        auto end = text.hasTags && rest[at] == '<' ? rest.find('>', at) : rest.npos;
        // A "<" without an end, or with something else than a tag behind it, falls through and is
        // drawn.
        if (end != rest.npos && ReadTag(rest.substr(at + 1, end - at - 1), text)) {
            at = end + 1;
            continue;
        }
        pen.code = NextCode(rest, at);
        // Dropped so that "\r\n" ends a line once.
        if (pen.code == U'\r') continue;
        pen.width = pen.code == U'\n' ? 0 : font.Width(pen.code);
        signs.push_back(pen);
    }
    Break(INFINITY);
}

// ---- lines ----
void TextLines::Break(float width) {
    constexpr float tolerance = 0.001f;
    lines.clear();
    Line line;
    // One past the space, so that 0 can mean none.
    std::size_t space = 0; // the last one of this line
    float atSpace = 0;
    auto end = [&](std::size_t to, float length, std::size_t next) {
        lines.push_back({line.from, to, length});
        line = {next, next, 0};
        space = 0;
    };
    for (std::size_t i = 0; i < signs.size(); ++i) {
        if (signs[i].code == U'\n') {
            end(i, line.width, i + 1);
            continue;
        }
        if (signs[i].code == U' ') {
            space = i + 1;
            atSpace = line.width;
        }
        line.width += signs[i].width;
        // Without a usable space the word stays whole and sticks out. A space itself does not
        // cause a break.
        if (line.width <= width + tolerance || space <= line.from + 1 || signs[i].code == U' ') continue;
        // What follows the space is carried over, the space belongs to neither line. With signs
        // 0.5 wide and room for 3, "abc defg" overflows at f: "abc" ends with 1.5 and "def" starts
        // the next line with 3.5 - 1.5 - 0.5 = 1.5.
        float rest = line.width - atSpace - signs[space - 1].width;
        end(space - 1, atSpace, space);
        line.width = rest;
    }
    // Added even if empty, so a text has at least one line.
    end(signs.size(), line.width, signs.size());
}
float TextLines::Width() const {
    float widest = 0;
    for (const Line& line : lines) widest = std::max(widest, line.width);
    return widest;
}
} // namespace Engine
