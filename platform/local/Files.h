#pragma once
#include "platform/Files.h"

namespace Platform {
class LocalFiles : public IFiles {
public:
    bool Exists(const Path& file) override;
    Bytes Read(const Path& file) override;
    void Write(const Path& file, span<const std::byte> content) override;
    void Rename(const Path& from, const Path& to) override;
    void Remove(const Path& file) override;
};
class LocalFolders : public IFolders {
public:
    explicit LocalFolders(Path data) : data(std::move(data)) {}
    Path Document() override { return Made("document"); }
    Path TemporaryData() override { return Made("progress"); } // lasts: the game's save lies here

private:
    Path Made(const char* name) const;
    const Path data;
};
Path DataFolder(); // where this system keeps what a game stores
} // namespace Platform
