#pragma once
#include <cstddef>

#include "engine/assets/Assets.h"

namespace Engine {
struct Texture : Asset {
    int width = 0, height = 0;
    static std::unique_ptr<Texture> Read(string_view path);
    static Ref<Texture> Decode(span<const std::byte> file); // PNG or JPG; none when unreadable
    vector<std::byte> ToPng() const;
};
struct Sprite : Asset {
    Ref<Texture> texture;
    Rect area;
    Vec2 pivot{0.5f};
    float pixelsPerUnit = 100;
    static std::unique_ptr<Sprite> Read(string_view path);
};
struct Atlas : Asset { // a folder of pictures, asked by name
    Ref<Sprite> Find(string_view name) const;
    static std::unique_ptr<Atlas> Read(string_view path);
};
using SpriteSet = vector<Ref<Sprite>>;
struct RenderTexture : Texture {
    static std::unique_ptr<RenderTexture> Read(string_view path);
};
} // namespace Engine
