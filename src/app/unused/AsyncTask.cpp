/*
 * Passes tasks to a worker thread and back through two queues under one lock. AddTask starts the
 * thread when none is at work, Run empties the waiting queue, and OnFrame takes one finished task
 * a frame and calls its OnFinish.
 */
#include "app/unused/AsyncTask.h"

#include <deque>
#include <mutex>
#include <thread>

#include "engine/core/Log.h"

namespace Ferrunkit::AsyncTask {

using TaskPtr = std::shared_ptr<Task>;

struct AsyncTaskManager::Worker {
    std::mutex Lock;
    std::deque<TaskPtr> Waiting, Done;
    bool Works = false;
    // Declared last, so it is destroyed first: that joins the thread while the lock and the queues
    // still exist.
    std::jthread Thread;

    TaskPtr Take(std::deque<TaskPtr>& from) {
        if (from.empty()) return nullptr;
        TaskPtr first = std::move(from.front());
        from.pop_front();
        return first;
    }

    void Run() {
        std::unique_lock hold(Lock);
        while (TaskPtr task = Take(Waiting)) {
            hold.unlock();
            try {
                task->Execute();
            } catch (...) {
                task->Exception = std::current_exception();
            }
            hold.lock();
            Done.push_back(std::move(task));
        }
        // Set under the same lock that saw the queue empty, so a task added right after starts a
        // new thread.
        Works = false;
    }
};

AsyncTaskManager::AsyncTaskManager() : _worker(std::make_unique<Worker>()) {}

AsyncTaskManager::~AsyncTaskManager() {
    std::lock_guard hold(_worker->Lock);
    _worker->Waiting.clear();
}

void AsyncTaskManager::AddTask(TaskPtr task) {
    std::lock_guard hold(_worker->Lock);
    _worker->Waiting.push_back(std::move(task));
    if (std::exchange(_worker->Works, true)) return;
    _worker->Thread = std::jthread([worker = _worker.get()] { worker->Run(); });
}

void AsyncTaskManager::OnFrame() {
    TaskPtr done;
    {
        std::lock_guard hold(_worker->Lock);
        done = _worker->Take(_worker->Done);
    }
    if (done) Guarded("task", [&] { done->OnFinish(); });
}

}  // namespace Ferrunkit::AsyncTask
