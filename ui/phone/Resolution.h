#pragma once
#include "engine/types/TypeRecord.h"

namespace Tovan::Helper {
struct Resolution { // of a phone or tablet
    std::string name;
    int width = 0, height = 0, widthDp = width, heightDp = height; // dp: as large as things look there
    float Aspect() const { return float(width) / float(height); }
    std::string ToText() const;
    static void Describe(Engine::TypeBuilder<Resolution>& type);
};
} // namespace Tovan::Helper
