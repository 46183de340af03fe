#include "engine/scene/World.h"

#include <algorithm>
#include <map>

#include "engine/core/Log.h"

static std::map<std::string, Delegate<void(Node&)>>& Builders() {
    static std::map<std::string, Delegate<void(Node&)>> builders;
    return builders;
}

static std::unique_ptr<Node> MakeSceneRoot(const std::string& name) { return Node::Make(name); }

World::World() : _scene(MakeSceneRoot("")), _staying(MakeSceneRoot("")) {
    for (Node* root : {_scene.get(), _staying.get()}) root->_isSceneRoot = root->_active = true;
}

World::~World() {
    for (Node* root : {_scene.get(), _staying.get()}) root->DestroyNow();
}

// --- Scenes ---------------------------------------------------------------------------------------------------------

void World::AddScene(const std::string& name, Delegate<void(Node&)> build) { Builders()[name] = std::move(build); }

static std::unique_ptr<Node> BuildScene(const std::string& name) {
    auto root = MakeSceneRoot(name);
    auto builder = Builders().find(name);
    if (builder == Builders().end()) {
        Log::Error("no scene is called " + name);
    } else {
        Guarded("building a scene", [&] { builder->second(*root); });
    }
    return root;
}

void World::LoadScene(const std::string& name) { SwitchTo(name, BuildScene(name)); }

std::shared_ptr<SceneLoad> World::LoadSceneInBackground(const std::string& name) {
    auto load = std::make_shared<SceneLoad>();
    load->_name = name;
    _loads.push_back(load);
    return load;
}

Ref<Node> SceneLoad::Find(std::string_view name) const { return _root ? _root->Find(name) : nullptr; }

void World::ActivateScenes() {
    for (auto& load : std::vector(_loads)) {
        if (++load->_steps == 2) load->_root = BuildScene(load->_name);
        if (!load->Ready() || !load->_allowed) continue;
        load->_activated = true;
        std::erase(_loads, load);
        SwitchTo(load->_name, std::move(load->_root));
    }
}

void World::SwitchTo(const std::string& name, std::unique_ptr<Node> root) {
    std::unique_ptr<Node> old = std::exchange(_scene, std::move(root));
    old->DestroyNow();
    _ended.push_back(std::move(old));
    _sceneName = name;
    _scene->_isSceneRoot = true;
    _scene->Refresh();
    for (auto& listener : std::vector(_sceneListeners)) {
        Guarded("scene listener", [&] { listener(name); });
    }
}

void World::ListenToSceneLoaded(Delegate<void(const std::string&)> listener) {
    _sceneListeners.push_back(std::move(listener));
}

Ref<Node> World::Find(std::string_view path) const {
    auto found = _scene->Find(path);
    return found ? found : _staying->Find(path);
}

// --- Calls of each frame --------------------------------------------------------------------------------------------

void World::Join(Component& component) {
    if (!component._place) component._place = uint64_t(component.FramePlace()) << 48 | ++_nextAge;
    for (int pass = 0; pass < 4; ++pass) {
        if (component._passes >> pass & 1) _passes[pass].Coming.push_back({component._place, &component});
    }
    if (!component._started) _toStart.push_back(&component);
}

void World::Drop(Component& component) {
    for (PassList& list : _passes) {
        auto member = std::ranges::lower_bound(list.Members, component._place, {}, &Listed::Place);
        if (member != list.Members.end() && member->Place == component._place) member->Who = nullptr;
        std::erase_if(list.Coming, [&](const Listed& coming) { return coming.Who == &component; });
    }
}

void World::TakeIn(PassList& list) {
    if (list.Coming.empty()) return;
    std::erase_if(list.Members, [](const Listed& member) { return !member.Who; });
    std::ranges::sort(list.Coming, {}, &Listed::Place);
    size_t old = list.Members.size();
    list.Members.insert(list.Members.end(), list.Coming.begin(), list.Coming.end());
    list.Coming.clear();
    std::ranges::inplace_merge(list.Members, list.Members.begin() + ptrdiff_t(old), {}, &Listed::Place);
}

void World::Call(Component& component, Pass pass) {
    switch (pass) {
        case Pass::Fixed: return component.OnFixedStep();
        case Pass::Frame: return component.OnFrame();
        case Pass::Animate: return component.OnAnimate();
        case Pass::Late: return component.OnLateFrame();
    }
}

void World::RunPass(Pass pass) {
    PassList& list = _passes[int(pass)];
    TakeIn(list);
    Listed *next = list.Members.data(), *end = next + list.Members.size();  // places are only emptied meanwhile
    while (next != end) {  // an exception ends one call, then the rest goes on
        Guarded("a call of the frame", [&next, end, pass, this] {
            for (Listed* one = next; one != end; ++one) {
                next = one + 1;
                Component* component = one->Who;
                if (!component || !component->_started) continue;
                Call(*component, pass);
                if (!(component->_passes >> int(pass) & 1)) one->Who = nullptr;
            }
        });
    }
}

void World::StartNew() {
    for (size_t i = 0; i < _toStart.size(); ++i) {
        Ref<Component> component = _toStart[i];
        if (!component || component->_started || !component->_running) continue;
        component->_started = true;
        Guarded("start", [&] { component->OnStart(); });
    }
    _toStart.clear();
}

void World::DestroyPending() {
    while (!_dyingComponents.empty() || !_dyingNodes.empty()) {
        for (auto& component : std::exchange(_dyingComponents, {})) {
            if (!component) continue;
            Node& host = component->Host();
            const Component* memory = component.Get();  // its reference reads as none once it has ended
            component->End();
            auto place = std::ranges::find(host._components, memory, &std::unique_ptr<Component>::get);
            if (place == host._components.end()) continue;
            _ended.push_back(std::move(*place));
            host._components.erase(place);
        }
        for (auto& node : std::exchange(_dyingNodes, {})) {
            if (node) node->DestroyNow();
        }
    }
    _ended.clear();
}

void World::Tell(void (*call)(Component&)) {
    for (Node* root : {_scene.get(), _staying.get()}) {
        for (auto& component : root->GetAll<Component>()) {
            if (component && component->_created) Guarded("a notice to all", [&] { call(*component); });
        }
    }
}

// A game that is put aside or quits is saved. What the last frame has announced is heard first: a won level is never
// saved without what it counts for.
void World::TellPause(bool paused) {
    if (!paused) return Tell([](Component& c) { c.OnPause(false); });
    Tell([](Component& c) {
        if (c.FramePlace() == FrameOrder::MainBus) c.OnFrame();
    });
    Tell([](Component& c) { c.OnPause(true); });
}
void World::TellFocus(bool focused) {
    if (focused) return Tell([](Component& c) { c.OnFocus(true); });
    Tell([](Component& c) { c.OnFocus(false); });
}
void World::TellQuit() {
    Tell([](Component& c) {
        if (c.FramePlace() == FrameOrder::MainBus) c.OnFrame();
    });
    Tell([](Component& c) { c.OnQuit(); });
}
