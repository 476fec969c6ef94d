#pragma once
#include <atomic>
#include <condition_variable>
#include <deque>
#include <mutex>
#include <thread>

#include "engine/drawing/Raster.h"

namespace Engine {
// Rasterises SVGs beside the game's own thread: a popup full of new pictures would hold up its first frame.
class RasterQueue {
public:
    struct Job {
        string svg;
        int width, height;
        Pixels pixels; // to be read once it is done
        std::atomic<bool> isDone = false;
    };
    RasterQueue();
    ~RasterQueue();
    std::shared_ptr<const Job> Ask(string svg, int width, int height); // in this order

private:
    void Work(std::stop_token stop);
    std::mutex guard;
    std::condition_variable_any news;
    std::deque<std::shared_ptr<Job>> jobs;
    vector<std::jthread> workers; // gone before what they use
};
} // namespace Engine
