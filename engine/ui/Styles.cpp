// The colours and text styles that designer data names.
#include <map>

#include "engine/ui/Font.h"
#include "engine/ui/Graphics.h"

namespace Engine {
namespace {
struct Styles : Subsystem {
    // Reads the tree once and keeps it, as text styles and the usual font are looked up in it
    // later. A colour that cannot be read is logged and the rest still load.
    Styles() : file(Assets::ReadTree("Styles")) {
        const Node* names = file.Find("colors");
        if (!names) return;
        for (const Node& color : names->items)
            if (!ReadData(color, colors[color.key]))
                Log(LogLevel::Error, "Styles: colors: " + color.key + ": no colour");
    }
    Node file;
    std::map<string, Color, std::less<>> colors;
};
// The pointer leads into the map and lasts as long as this world's Styles; an unknown name gives
// null.
const Color* FindColor(string_view name) {
    auto& colors = World::now->Part<Styles>().colors;
    auto found = colors.find(name);
    return found == colors.end() ? nullptr : &found->second;
}
const bool areColorsNamed = (NameColors(&FindColor), true);
} // namespace

string Text::Complete(Node& fields) {
    const Node& file = World::now->Part<Styles>().file;
    if (const Node* font = file.Find("font"); font && !fields.Find("font")) fields.At("font") = *font;
    const Node *name = fields.Find("style"), *styles = file.Find("texts");
    // Fields without a style use "body", and its absence is no error. A named style that is
    // missing returns a message.
    const Node* style = styles ? styles->Find(name ? name->text : "body") : nullptr;
    if (!style) return name ? "style: no text style " + name->ToText() : string();
    for (const Node& value : style->items)
        if (!fields.Find(value.key)) fields.At(value.key) = value;
    return {};
}
// Without a "font" entry the reference is empty, so callers must check it.
Ref<Font> Font::Usual() {
    const Node* path = World::now->Part<Styles>().file.Find("font");
    return path ? Assets::Load<Font>(path->text) : Ref<Font>();
}
} // namespace Engine
