#pragma once
#include <exception>
#include <memory>

#include "app/core/Manager.h"

namespace Ferrunkit::AsyncTask {

// Work that is done beside the game, then finished within it. For a feature whose own work would hold up a frame.
class Task {
public:
    virtual ~Task() = default;
    virtual void Execute() = 0;    // on another thread
    virtual void OnFinish() = 0;   // on the main thread
    std::exception_ptr Exception;  // what Execute has thrown
};

// Does tasks in their order on a thread that runs only while there are some, and finishes one a frame.
class AsyncTaskManager : public Manager<AsyncTaskManager> {
public:
    static constexpr const char* TypeName = "Ferrunkit.AsyncTask.AsyncTaskManager";

    AsyncTaskManager();
    ~AsyncTaskManager() override;
    void AddTask(std::shared_ptr<Task> task);

private:
    void OnFrame() override;
    struct Worker;
    std::unique_ptr<Worker> _worker;
};

}  // namespace Ferrunkit::AsyncTask
