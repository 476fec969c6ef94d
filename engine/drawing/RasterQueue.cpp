#include "engine/drawing/RasterQueue.h"

namespace Engine {
RasterQueue::RasterQueue() {
    constexpr int count = 3;
    for (int i = 0; i < count; ++i) workers.emplace_back([this](std::stop_token stop) { Work(stop); });
}
RasterQueue::~RasterQueue() {
    for (auto& worker : workers) worker.request_stop();
}
std::shared_ptr<const RasterQueue::Job> RasterQueue::Ask(string svg, int width, int height) {
    auto job = std::make_shared<Job>();
    job->svg = std::move(svg);
    job->width = width;
    job->height = height;
    {
        std::lock_guard lock(guard);
        jobs.push_back(job);
    }
    news.notify_one();
    return job;
}
void RasterQueue::Work(std::stop_token stop) {
    while (true) {
        std::shared_ptr<Job> job;
        {
            std::unique_lock lock(guard);
            if (!news.wait(lock, stop, [this] { return !jobs.empty(); }) || stop.stop_requested()) return;
            job = std::move(jobs.front());
            jobs.pop_front();
        }
        job->pixels = RasteriseSvg(job->svg, job->width, job->height);
        job->isDone = true;
    }
}
} // namespace Engine
