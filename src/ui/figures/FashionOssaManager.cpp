/*
 * Serves requests for figures from a queue, oldest first and one a frame. A template is loaded at
 * the first request for its name and kept until Release; each request then gets its own figure
 * under the scene's root, and the callback receives the controller put on its "Root" child.
 */
#include "ui/figures/FashionOssaManager.h"

#include "assets/resources/ResourcesManager.h"
#include "engine/content/Template.h"
#include "engine/scene/World.h"

int FashionOssaManager::CreateTask(const std::string& ossaFile, CallBack callBack) {
    _tasks.push_back({++_lastId, ossaFile, std::move(callBack)});
    return _lastId;
}

void FashionOssaManager::RemoveTask(int id) {
    std::erase_if(_tasks, [id](const Task& task) { return task.Id == id; });
}

void FashionOssaManager::Release() {
    _tasks.clear();
    _ossaTemplets.clear();
}

void FashionOssaManager::OnFrame() {
    if (_tasks.empty()) return;
    // Taken out of the queue before the call, so the callback may itself create or remove tasks.
    Task task = std::move(_tasks.front());
    _tasks.erase(_tasks.begin());
    if (task.Call) task.Call(Create(task.FileName));  // else its window has gone
}

Ref<OssaController> FashionOssaManager::Create(const std::string& ossaFile) {
    auto& templet = _ossaTemplets[ossaFile];
    if (!templet) {
        templet = Ferrunkit::Asset::ResourcesManager::Instance().LoadResource<Template>("Character/" + ossaFile);
    }
    if (!templet) return nullptr;
    Node& figure = templet->MakeIn(World::Instance().SceneRoot());
    for (auto& part : figure.Children()) part->SetActive(part->Name == "Root" || part->Name == "vfx_effects");
    auto root = figure.Find("Root");
    if (root) return root->Add<OssaController>();
    figure.Destroy();
    return nullptr;
}
