/*
 * Measures a text, shrinks it where room is short and writes it as textured quads. Each of these
 * tasks builds TextLines, whose lengths are shares of the letter size, and multiplies by a size in
 * units afterwards. BuildLayers() gets the size from Fit() and lets a Typesetter write the outline
 * first and the letters over it. Look() condenses what the picture depends on into one number.
 */
#include <algorithm>
#include <cmath>

#include "engine/ui/Fingerprint.h"
#include "engine/ui/Font.h"
#include "engine/ui/TextLines.h"

namespace Engine {
static Font* FontOf(const Text& text) {
    return text.font ? text.font.Get() : Font::Usual().Get();
}
Vec2 Text::ContentSize(float width) const {
    Font* usedFont = FontOf(*this);
    // Written this way round so that a NaN size also ends here.
    if (!usedFont || !(size > 0)) return Vec2(0);
    Fingerprint now;
    now.Add(text).Add(size).Add(usedFont).Add(std::uint64_t(wrap * 2 + hasTags)).Add(std::uint64_t(sprites.size()));
    // Without wrapping the width has no influence, so different widths share one remembered
    // result.
    if (wrap) now.Add(width);
    for (const Measured& known : measured)
        if (known.basis == now.value) return known.size;
    TextLines lines(*this, *usedFont);
    // Lines are measured in letter sizes: a width of 300 at size 30 is 10.
    if (wrap) lines.Break(width / size);
    Vec2 extent(std::ceil(lines.Width() * size), float(lines.lines.size()) * Font::lineHeight * size);
    // The new result goes into slot 1, its former content moves to slot 0, and what lay there is
    // dropped. A caller alternating between two widths therefore finds both.
    measured[0] = std::exchange(measured[1], {now.value, extent});
    return extent;
}
float Text::ShownSize() const {
    Font* usedFont = FontOf(*this);
    if (!usedFont) return size;
    TextLines lines(*this, *usedFont);
    return Fit(lines);
}

// ---- where there is no room ----
float Text::Fit(TextLines& lines) const {
    constexpr float rounding = 1, step = 0.05f; // widths are given in whole units
    Vec2 room = Rectangle().Size() + rounding;
    auto fits = [&](float tried) {
        if (wrap) lines.Break(room.x / tried);
        float count = float(lines.lines.size());
        // One line is judged by its width alone. Several need a line step for each but the last,
        // which counts as one letter size: three lines take two steps plus one.
        return lines.Width() * tried <= room.x &&
               (count == 1 || ((count - 1) * Font::lineHeight + 1) * tried <= room.y);
    };
    if (fits(size)) return size;
    // With one line only the width can have failed, so the size is computed directly: room 101 for
    // a width of 5 gives 20.2.
    if (!wrap && lines.lines.size() == 1) return std::max(room.x / lines.Width(), size * smallestText);
    // Wrapping changes with the size, so there is no direct answer. Size 40 goes down by 2 at a
    // time until the text fits or the smallest size is reached, even if it still does not fit
    // then.
    float tried = size;
    while (tried > size * smallestText && !fits(tried)) tried -= size * step;
    return tried;
}

// ---- its picture ----
std::uint64_t Text::Look() const {
    Fingerprint look;
    look.Add(Graphic::Look()).Add(text).Add(FontOf(*this)).Add(Vec2(size, outline)).Add(drop).Add(edge);
    // The two flags take the lowest bits and the alignment those above, so they cannot be mistaken
    // for each other.
    look.Add(std::uint64_t(align.Code() * 4 + wrap * 2 + hasTags));
    for (auto& sprite : sprites) look.Add(sprite.Get());
    return look.value;
}
namespace {
// Writes lines into layers, pixel by pixel: letters are only sharp where pixels are.
struct Typesetter {
    const Text& text;
    Font& font;
    const TextLines& lines;
    float size, pixelsPerUnit;
    vector<Graphic::Layer>& layers;
    int outline = -1; // of what is drawn; below zero: the letters themselves
    float lowered = 0;
    std::size_t first = 0; // of its layers: those before lie beneath

    // Draws the whole text once. New layers start at the present end, so outline and letters stay
    // apart even when they share a texture.
    void Write(int thickness, float drop) {
        outline = thickness;
        lowered = drop;
        first = layers.size();
        Rect area = text.Rectangle().OwnRect();
        float step = Font::lineHeight * size, height = step * float(lines.lines.size());
        // The free height is split by the alignment. An area from -50 to 50 with two lines of step
        // 20 and share 0.5 puts the first middle at 10 and the next at -10.
        float middle = area.y + area.height - (area.height - height) * text.align.Share(1) - step / 2;
        for (const TextLines::Line& line : lines.lines) {
            float x = area.x + (area.width - line.width * size) * text.align.Share(0);
            for (std::size_t i = line.from; i < line.to; x += lines.signs[i++].width * size)
                if (lines.signs[i].sprite)
                    AddSprite(lines.signs[i], x, middle);
                else
                    AddLetter(lines.signs[i], x, middle - font.CapitalHeight() * size / 2);
            middle -= step;
        }
    }
    void AddLetter(const TextLines::Sign& sign, float x, float base) {
        // The font is asked for whole pixel sizes: 20.3 units at 1.5 pixels each are 30.45, so 30.
        int pixels = std::max(int(std::lround(size * pixelsPerUnit)), 1);
        const Font::Letter& letter = font.At(sign.code, pixels, std::max(outline, 0));
        // Nothing to draw, but Write() still advances by the sign's width.
        if (!letter.page) return;
        // Rounded to whole pixels before going back to units, so that the pixels of the page meet
        // those of the screen. `start` is the upper left, while the quad wants its lower left
        // corner, hence the subtracted height below.
        Vec2 start = glm::round(Vec2(x, base) * pixelsPerUnit - Vec2(0, lowered)) + letter.from;
        Vec2 extent = letter.place.Size() / pixelsPerUnit, corner = start / pixelsPerUnit - Vec2(0, extent.y);
        AddQuad(MeshOf(letter.page, 1 / pixelsPerUnit, true), {corner.x, corner.y, extent.x, extent.y},
                Graphic::PartOf(*letter.page, letter.place), Tint(sign));
    }
    void AddSprite(const TextLines::Sign& sign, float x, float middle) {
        // Pictures get no outline; they are drawn in the pass for the letters.
        if (outline >= 0) return;
        Rect place = sign.sprite->area;
        // Keeps the picture's proportions: an area of 64 by 32 becomes twice as wide as high.
        float height = TextLines::spriteHeight * size, width = height * place.width / place.height;
        x += TextLines::spriteRoom * size / 2;
        AddQuad(MeshOf(sign.sprite->texture, width / place.width, false), {x, middle - height / 2, width, height},
                Graphic::PartOf(*sign.sprite->texture, place), {1, 1, 1, text.color.a});
    }
    // Colours from tags apply to the letters, not to the outline. The text's alpha is multiplied
    // in, so fading the text fades both: 0.5 on 0.5 gives 0.25.
    Color Tint(const TextLines::Sign& sign) const {
        if (outline < 0 && !sign.isColored) return text.color;
        Color tint = outline < 0 ? sign.color : text.edge;
        tint.a *= text.color.a;
        return tint;
    }
    // The reference points into the vector and holds until another layer is added, so it must be
    // used at once.
    UiMesh& MeshOf(Ref<Texture> texture, float detail, bool isWhole) {
        for (std::size_t i = first; i < layers.size(); ++i)
            if (layers[i].texture == texture) return layers[i].mesh;
        return layers.emplace_back(Graphic::Layer{texture, {}, detail, isWhole}).mesh;
    }
};
} // namespace
void Text::BuildLayers(vector<Layer>& layers, float pixelsPerUnit) {
    Font* usedFont = FontOf(*this);
    if (!usedFont || text.empty() || !(size > 0)) return;
    TextLines lines(*this, *usedFont);
    float shown = Fit(lines), pixels = shown / size * pixelsPerUnit; // the outline shrinks with the letters
    Typesetter setter{*this, *usedFont, lines, shown, pixelsPerUnit, layers};
    // A thin outline keeps at least one pixel, and the drop is cut to whole pixels so that it does
    // not blur the letters.
    if (outline > 0) setter.Write(std::max(int(std::lround(outline * pixels)), 1), std::floor(drop * pixels));
    setter.Write(-1, 0);
    // The last Write() left `first` at the letters' layers, so the outline's layers are not
    // affected.
    for (std::size_t i = setter.first; i < layers.size(); ++i) Affect(layers[i].mesh);
}
void Text::Describe(TypeBuilder<Text>& type) {
    type.Base<Graphic>()
        .Field("text", &Text::text)
        .Main()
        .Field("style", &Text::style)
        .Field("font", &Text::font)
        .Field("sprites", &Text::sprites)
        .Field("size", &Text::size)
        .Field("align", &Text::align)
        .Field("wrap", &Text::wrap)
        .Field("hasTags", &Text::hasTags)
        .Field("outline", &Text::outline)
        .Field("drop", &Text::drop)
        .Field("edge", &Text::edge);
}
REGISTER_TYPE(Text);
} // namespace Engine
