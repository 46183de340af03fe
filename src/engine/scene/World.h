#pragma once
#include <algorithm>
#include <memory>
#include <string>
#include <vector>

#include "engine/core/Delegate.h"
#include "engine/core/Nameless.h"
#include "engine/core/Singleton.h"
#include "engine/scene/Node.h"

// A scene that is being loaded in the background. Its objects can be found before it is let in.
class SceneLoad {
public:
    float Progress() const { return _activated ? 1.f : 0.9f * float(std::min(_steps, 3)) / 3; }
    bool Ready() const { return _steps >= 3; }
    void Activate() { _allowed = true; }  // takes over at the next frame, once it is ready
    bool Done() const { return _activated; }
    Ref<Node> Find(std::string_view name) const;  // a root of the coming scene, by name

private:
    friend class World;
    std::string _name;
    std::unique_ptr<Node> _root;
    int _steps = 0;
    bool _allowed = false, _activated = false;
};

// All living nodes: those of the one scene there is, and those that survive scene changes; and the calls that each
// frame makes to their components.
class World : public Singleton<World> {
public:
    World();
    ~World();

    // How a scene's objects are built below its root, by the scene's name.
    static void AddScene(const std::string& name, Delegate<void(Node&)> build);

    void LoadScene(const std::string& name);  // at once
    std::shared_ptr<SceneLoad> LoadSceneInBackground(const std::string& name);
    const std::string& SceneName() const { return _sceneName; }
    void ListenToSceneLoaded(Delegate<void(const std::string&)> listener);  // after creation, before the first start

    Node& SceneRoot() { return *_scene; }
    Node& StayingRoot() { return *_staying; }     // for what survives scene changes
    Ref<Node> Find(std::string_view path) const;  // from the roots of both, living or hidden

    template <class T>
    Ref<T> FindComponent() const {  // any live one of that class, the scene's first
        for (Node* root : {_scene.get(), _staying.get()}) {
            auto found = root->GetAll<T>(false);
            if (!found.empty()) return found.front();
        }
        return nullptr;
    }

    template <class T>
    std::vector<Ref<T>> FindComponents() const {  // all live ones
        auto found = _scene->GetAll<T>(false), staying = _staying->GetAll<T>(false);
        found.insert(found.end(), staying.begin(), staying.end());
        return found;
    }

    void RunPass(Pass pass);
    void StartNew();  // the start hooks of all that came to life since
    void DestroyPending();
    void ActivateScenes();
    void Tell(void (*call)(Component&));  // every component there is
    void TellPause(bool paused);
    void TellFocus(bool focused);
    void TellQuit();

private:
    friend class Node;
    friend class Component;
    struct Listed {
        uint64_t Place;
        Component* Who;  // null once it has left
    };
    struct PassList {
        std::vector<Listed> Members, Coming;
    };

    void Join(Component& component);
    void Drop(Component& component);
    void TakeIn(PassList& list);
    void Call(Component& component, Pass pass);
    void SwitchTo(const std::string& name, std::unique_ptr<Node> root);

    std::unique_ptr<Node> _scene, _staying;
    std::string _sceneName;
    std::vector<std::shared_ptr<SceneLoad>> _loads;
    std::vector<Delegate<void(const std::string&)>> _sceneListeners;
    PassList _passes[4];
    std::vector<Ref<Component>> _toStart;
    std::vector<Ref<Node>> _dyingNodes;
    std::vector<Ref<Component>> _dyingComponents;
    std::vector<std::unique_ptr<Object>> _ended;  // without life, freed when no code of theirs can run any more
    uint64_t _nextAge = 0;
};
