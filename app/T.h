#pragma once
#include "engine/types/Value.h"

// Short ways to a text. One that is nowhere is empty.
struct T {
    static std::string _(const std::string& key);
    static std::string _D(const std::string& key);  // in English, whatever the language
    static Engine::Value D(const std::string& key); // the same, as what it is
};
