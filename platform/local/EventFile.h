#pragma once
#include <condition_variable>
#include <mutex>
#include <thread>

#include "platform/Platform.h"

namespace Platform {
// What the analytics services are told, one line each: time, service, event, parameters, with tabs between them. A
// thread of its own writes them, so nobody waits for the disk. A file that has grown long begins anew.
class EventFile {
public:
    explicit EventFile(Path file) : file(std::move(file)) {}
    ~EventFile(); // writes what still waits
    void Add(string_view service, string_view event, Parameters parameters = {});
    void Flush(); // all is in the file when it returns

private:
    struct Entry {
        int64_t ticks;
        string_view service; // a fixed text
        string event;
        Parameters parameters;
    };
    static string Line(const Entry& entry);
    void Serve();
    void Write(const vector<Entry>& entries);

    const Path file;
    std::mutex lock;
    std::condition_variable changed, written;
    vector<Entry> waiting;
    bool isWriting = false, isHurried = false, isStopping = false, hasFailed = false;
    std::thread writer;
};
string ToText(const Value& value); // numbers in their shortest form that reads back
} // namespace Platform
