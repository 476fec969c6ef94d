#pragma once
#include <filesystem>
#include <string>
#include <vector>

// One line of a play script: what is to be done, and with what.
struct Order {
    std::string name, text;         // text: all that follows the name
    std::vector<std::string> words; // of it; texts in quotes are one
    double Number(std::size_t index) const;
    const std::string& Word(std::size_t index) const;
};
Order ReadOrder(const std::string& line);

struct Line {
    std::string text, where;
};
// "after OTHER" stands for the lines of another script in the same folder.
std::vector<Line> ReadScript(const std::filesystem::path& file, int depth = 0);
