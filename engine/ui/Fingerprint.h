#pragma once
#include <bit>
#include <cstring>

#include "engine/types/Object.h"
#include "engine/ui/Alignment.h"

namespace Engine {
// A number that tells whether anything has changed since it was last asked for.
struct Fingerprint {
    std::uint64_t value = 0x9E3779B97F4A7C15;
    Fingerprint& Add(std::uint64_t bits) {
        value = (value ^ bits) * 0xFF51AFD7ED558CCD;
        value ^= value >> 32;
        return *this;
    }
    Fingerprint& Add(float number) { return Add(std::uint64_t(std::bit_cast<std::uint32_t>(number))); }
    Fingerprint& Add(Vec2 v) { return Add(std::bit_cast<std::uint64_t>(v)); }
    Fingerprint& Add(Color c) { return Add(Vec2(c.r, c.g)).Add(Vec2(c.b, c.a)); }
    Fingerprint& Add(const void* pointer) { return Add(std::uint64_t(std::bit_cast<std::uintptr_t>(pointer))); }
    Fingerprint& Add(string_view text) {
        while (text.size() >= 8) {
            std::uint64_t bits;
            std::memcpy(&bits, text.data(), 8);
            Add(bits);
            text.remove_prefix(8);
        }
        std::uint64_t rest = text.size();
        for (char c : text) rest = rest << 8 | std::uint8_t(c);
        return Add(rest);
    }
};
} // namespace Engine
