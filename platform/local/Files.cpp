#include "platform/local/Files.h"

#include <fcntl.h>
#include <sys/file.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdlib>
#include <system_error>

#include "platform/Services.h"

namespace Platform {
namespace {
constexpr off_t largestFile = 64 << 20; // what the game stores is far smaller: a larger file is none of ours

[[noreturn]] void FailAt(const Path& file) {
    throw std::system_error(errno, std::generic_category(), file.string());
}
struct OpenFile {
    OpenFile(const Path& path, int flags) : path(path), handle(open(path.c_str(), flags | O_CLOEXEC, 0644)) {
        if (handle < 0) FailAt(path);
    }
    ~OpenFile() {
        if (handle >= 0) close(handle);
    }
    void Flush() {
        if (fsync(handle)) FailAt(path);
    }
    void Close() {
        if (close(std::exchange(handle, -1))) FailAt(path);
    }
    const Path path;
    int handle;
};
} // namespace

bool LocalFiles::Exists(const Path& file) {
    return std::filesystem::exists(file); // an exception where nobody can look: it may well be there
}
Bytes LocalFiles::Read(const Path& file) {
    OpenFile source(file, O_RDONLY);
    struct stat facts;
    if (fstat(source.handle, &facts)) FailAt(file);
    if (facts.st_size > largestFile) throw std::length_error(file.string() + " is too large");
    Bytes content(std::size_t(facts.st_size));
    std::size_t length = 0;
    while (length < content.size()) {
        ssize_t count = read(source.handle, content.data() + length, content.size() - length);
        if (count < 0 && errno != EINTR) FailAt(file);
        if (count == 0) break;
        if (count > 0) length += std::size_t(count);
    }
    content.resize(length);
    return content;
}
void LocalFiles::Write(const Path& file, span<const std::byte> content) {
    OpenFile target(file, O_WRONLY | O_CREAT | O_TRUNC);
    while (!content.empty()) {
        ssize_t count = write(target.handle, content.data(), content.size());
        if (count < 0 && errno != EINTR) FailAt(file);
        if (count > 0) content = content.subspan(std::size_t(count));
    }
    target.Flush();
    target.Close();
}
void LocalFiles::Rename(const Path& from, const Path& to) {
    if (rename(from.c_str(), to.c_str())) FailAt(to);
    OpenFile(to.parent_path(), O_RDONLY).Flush(); // the folder's own record of it
}
void LocalFiles::Remove(const Path& file) {
    if (unlink(file.c_str()) && errno != ENOENT) FailAt(file);
}
FolderLock::FolderLock(const Path& folder)
    : handle(open((folder / "lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0644)) {
    if (handle < 0 || flock(handle, LOCK_EX | LOCK_NB) == 0 || errno != EWOULDBLOCK) return;
    close(handle);
    throw std::runtime_error("The game is open already, with the data in " + folder.string() +
                             ". Please close that one first.");
}
FolderLock::~FolderLock() {
    if (handle >= 0) close(handle);
}

void WriteDurably(const Path& file, span<const std::byte> content) {
    auto& files = *Services::now->files;
    Path fresh = file.string() + "-new";
    files.Write(fresh, content);
    files.Rename(fresh, file);
}

Path LocalFolders::Made(const char* name) const {
    std::filesystem::create_directories(data / name);
    return data / name;
}
Path DataFolder() {
    if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder == '/') return Path(folder) / "loamwright";
    const char* home = std::getenv("HOME");
    if (!home || !*home)
        throw std::runtime_error("There is no home folder to keep the game's data in: please set HOME.");
    return Path(home) / ".local/share/loamwright";
}
} // namespace Platform
