#include <gtest/gtest.h>

#include "engine/ui/Font.h"
#include "engine/ui/TextLines.h"
#include "tests/support/TestScreen.h"

using namespace Engine;

namespace {
struct Texts : testing::Test {
    TestScreen screen{R"({ "name": "A", "dock": "top left", "size": [400, 100], "Text": { "size": 40 } })"};
    Text& text = *screen.Find<Text>("A");
    string Plain(string_view written) { // what is printed: pictures as *, lines parted by /
        text.text = written;
        TextLines lines(text, *Font::Usual());
        if (text.wrap) lines.Break(text.Rectangle().Size().x / text.size);
        string plain;
        for (auto& line : lines.lines) {
            if (&line != &lines.lines.front()) plain += '/';
            for (std::size_t i = line.from; i < line.to; ++i)
                plain += lines.signs[i].sprite ? '*' : lines.signs[i].code < 128 ? char(lines.signs[i].code) : '?';
        }
        return plain;
    }
    Color ColorOf(std::size_t letter) {
        TextLines lines(text, *Font::Usual());
        return lines.signs.at(letter).isColored ? lines.signs[letter].color : text.color;
    }
};
} // namespace

TEST_F(Texts, PrintNoTag) {
    text.sprites = {Assets::Load<Sprite>("Textures/Currencies/gold")};
    const std::pair<const char*, const char*> cases[] = {
        {"plain", "plain"},
        {"<color=#FF0000>red</color> plain", "red plain"},
        {"<#FF0000>to the end", "to the end"},
        {"one<br>two\nthree\r\n", "one/two/three/"},
        {"<sprite=0> 5", "* 5"},
        {"<sprite=7>5", "5"},
        {"<b>bold</b>", "bold"},
        {"1 < 2, 3 > 2", "1 < 2, 3 > 2"},
        {"I <3 bones", "I <3 bones"},
        {"<color=#FF", "<color=#FF"},
        {"\xE2\x88\x9E\xC3\xA9\xFF!", "?\?\?!"},
        {"", ""},
    };
    for (auto [written, printed] : cases) EXPECT_EQ(Plain(written), printed);
    EXPECT_GT(Font::Usual()->Width(U'\u221E'), 0.3f) << "endless amounts have a sign";
}
TEST_F(Texts, ColoursHoldUntilTheyAreClosed) {
    text.text = "a<color=#FF0000>b<#00FF0080>c</color>d";
    EXPECT_EQ(ColorOf(0), text.color);
    EXPECT_EQ(ColorOf(1), (Color{1, 0, 0, 1}));
    EXPECT_NEAR(ColorOf(2).a, 0.5f, 0.01f);
    EXPECT_EQ(ColorOf(3), text.color);
}
TEST_F(Texts, BreakAtSpacesOnly) {
    text.wrap = true;
    EXPECT_EQ(Plain("short"), "short");
    EXPECT_EQ(Plain("The first bone of a giant"), "The first bone of a/giant");
    EXPECT_EQ(Plain("Archaeopteryxarchaeopteryx lithographica"), "Archaeopteryxarchaeopteryx/lithographica");
    text.wrap = false;
    EXPECT_EQ(Plain("The first bone of a giant"), "The first bone of a giant");
}
TEST_F(Texts, ShrinkWhereTheyHaveNoRoom) {
    text.text = "fits";
    EXPECT_EQ(text.ShownSize(), 40);
    text.text = "The first bone of a giant";
    float shown = text.ShownSize();
    EXPECT_LT(shown, 40);
    EXPECT_NEAR(text.ContentSize().x * shown / 40, 400, 2) << "as large as there is room";
    text.text += text.text + text.text;
    EXPECT_FLOAT_EQ(text.ShownSize(), 22) << "never below 55 %";
    text.wrap = true;
    text.text = "Carry more pieces at once, and walk as fast as before";
    EXPECT_LT(text.ShownSize(), 40);
    EXPECT_LE(text.ContentSize(400).y * text.ShownSize() / 40, 200);
    text.size = 0;
    text.Rectangle().SetSize({0, 0});
    screen.Frames(2);
    EXPECT_TRUE(screen.errors.empty());
}
TEST_F(Texts, TakeWhatTheirStyleLeavesOpen) {
    screen.Add(R"({ "name": "Title", "Text": { "style": "title", "size": 70, "text": "Hi" } })");
    Text& title = *screen.Find<Text>("Title");
    EXPECT_EQ(title.size, 70);
    EXPECT_EQ(title.outline, 4);
    EXPECT_EQ(title.color, (Color{1, 1, 1, 1}));
    EXPECT_EQ(title.align, (Alignment{1, 1}));
    screen.Add(R"({ "name": "Bad", "Text": { "style": "tilte" } })");
    ASSERT_EQ(screen.errors.size(), 1u);
}

// Gradients count on it: top left, top right, bottom right, bottom left.
struct CornerColors : MeshEffect {
    void Change(UiMesh& mesh) override {
        for (std::size_t i = 0; i < mesh.vertices.size(); ++i) mesh.vertices[i].color = std::uint32_t(i % 4);
    }
    static void Describe(TypeBuilder<CornerColors>& type) { type.Base<MeshEffect>(); }
};
REGISTER_TYPE(CornerColors);

TEST_F(Texts, HaveFourCornersForEachVisibleLetter) {
    text.text = "a b<#FF0000>c";
    auto* effect = text.object->Add<CornerColors>();
    auto layers = text.Layers(1);
    ASSERT_EQ(layers.size(), 1u);
    auto& corners = layers[0].mesh.vertices;
    ASSERT_EQ(corners.size(), 12u);
    for (std::size_t i = 0; i < 12; i += 4) {
        Vec3 topLeft = corners[i].position, bottomRight = corners[i + 2].position;
        EXPECT_TRUE(topLeft.x < bottomRight.x && topLeft.y > bottomRight.y);
        EXPECT_EQ(corners[i + 1].position, Vec3(bottomRight.x, topLeft.y, 0));
        EXPECT_EQ(corners[i + 3].color, 3u) << "effects see them in this order";
    }
    effect->SetEnabled(false);
    EXPECT_EQ(text.Layers(1)[0].mesh.vertices[0].color, Packed(text.color));
}
