#pragma once
#include "platform/Platform.h"

namespace Platform {
struct IFolders { // both last as long as the installation
    virtual ~IFolders() = default;
    virtual Path Document() = 0;
    virtual Path TemporaryData() = 0;
};

// The few operations that a save consists of, so that a test can let each of them fail. Errors are exceptions.
struct IFiles {
    virtual ~IFiles() = default;
    virtual bool Exists(const Path& file) = 0;
    virtual Bytes Read(const Path& file) = 0;
    virtual void Write(const Path& file, span<const std::byte> content) = 0; // created or replaced, and flushed to disk
    virtual void Rename(const Path& from, const Path& to) = 0;
    virtual void Remove(const Path& file) = 0; // an absent one is no error
};

// Keeps a folder for this process alone, as two that save into it would undo each other's progress. An exception says
// that another one has it.
class FolderLock {
public:
    explicit FolderLock(const Path& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;

private:
    int handle; // none where nothing can be written: nobody is in the way there
};

// New file, flushed to disk, renamed over the old one: there is always one that is whole.
void WriteDurably(const Path& file, span<const std::byte> content);
} // namespace Platform
