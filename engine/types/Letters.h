#pragma once
#include <string>
#include <string_view>

// Texts are UTF-8. What a player counts and sees are characters, not bytes.
namespace Engine {
int LetterCount(std::string_view text);
std::string_view FirstLetters(std::string_view text, int count); // never splits one
std::string_view LastLetters(std::string_view text, int count);

// The same in every country: only the Latin, Greek and Cyrillic letters that have two forms of one length.
std::string ToLower(std::string_view text), ToUpper(std::string_view text);
bool ContainsIgnoringCase(std::string_view text, std::string_view part);
// The order of lists: punctuation before digits before letters, small and large letters alike. Below 0: a comes first.
int CompareTexts(std::string_view a, std::string_view b);
} // namespace Engine
