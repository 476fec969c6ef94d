#pragma once
#include "engine/drawing/Pictures.h"

namespace Engine {
struct Pixels { // r, g, b, a; rows from the top
    int width = 0, height = 0;
    vector<std::uint8_t> rgba; // none: the picture was broken
};
Pixels DecodePicture(string_view file);
Pixels RasteriseSvg(string_view text, int width, int height);
Pixels PixelsOf(const Texture& texture, int width, int height); // the size counts for SVGs only
void SavePng(const Pixels& pixels, string_view file);
} // namespace Engine
