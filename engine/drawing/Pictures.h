#pragma once
#include <cstddef>

#include "engine/assets/Assets.h"

namespace Engine {
// A picture. An SVG is rasterised when it is shown, at the size it is shown; its width and height are those of the
// file.
struct Texture : Asset {
    int width = 0, height = 0;
    static std::unique_ptr<Texture> Read(string_view path);
    static Ref<Texture> Decode(span<const std::byte> file); // PNG or JPG; none when unreadable
    vector<std::byte> ToPng() const;

    // Pages that are filled at run time (letters): r, g, b, a for each pixel, rows from the top.
    static std::unique_ptr<Texture> Blank(int width, int height);
    void Write(int x, int y, int columns, int rows, span<const std::uint8_t> rgba);

    vector<std::uint8_t> pixels; // none where the file is read anew each time it is needed
    unsigned version = 0;        // another number after every change
    static void Describe(TypeBuilder<Texture>& type);
};
struct Sprite : Asset {
    Ref<Texture> texture;
    Rect area; // pixels of the texture, from its upper left
    Vec2 pivot{0.5f};
    float pixelsPerUnit = 100;
    static std::unique_ptr<Sprite> Read(string_view path);
    static void Describe(TypeBuilder<Sprite>& type);
};
struct Atlas : Asset { // a folder of pictures, asked by name
    Ref<Sprite> Find(string_view name) const;
    static std::unique_ptr<Atlas> Read(string_view path);
    static void Describe(TypeBuilder<Atlas>& type);
};
using SpriteSet = vector<Ref<Sprite>>;
struct RenderTexture : Texture { // a camera draws into it
    static std::unique_ptr<RenderTexture> Read(string_view path);
    static void Describe(TypeBuilder<RenderTexture>& type);
};
} // namespace Engine
