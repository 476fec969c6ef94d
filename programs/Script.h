#pragma once
#include <filesystem>
#include <string>
#include <vector>

// One line of a play script: what is to be done, and with what. Behind a # stands a note.
struct Order {
    std::string name;
    std::vector<std::string> words; // texts in quotes are one
    double Number(std::size_t index) const;
    const std::string& Word(std::size_t index) const;
    const std::string& Text() const; // all that follows the name
    std::string Surplus() const;     // the first word that nobody asked for

private:
    friend Order ReadOrder(const std::string& line);
    std::string text;
    mutable std::size_t asked = 0;
};
Order ReadOrder(const std::string& line);

struct Line {
    std::string text, where;
};
// "after OTHER" stands for the lines of another script in the same folder.
std::vector<Line> ReadScript(const std::filesystem::path& file, int depth = 0);
