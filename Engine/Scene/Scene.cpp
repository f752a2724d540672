/*
 * Runs the per-frame hooks of components and takes objects down in steps, so that a hook may add,
 * switch or destroy things while the lists are walked. AddHooks enters a component with a numbered
 * turn, which counts only while the component runs under that number. Doom takes an object out of
 * its siblings at once; DestroyDoomed, run in the layout stage or by Dispose, tells its
 * components, ends handles and tokens and lets the objects go.
 */
#include "Engine/Scene/Scene.h"

namespace Engine {

static Scene* currentScene = nullptr;

Scene::Scene(FrameLoop& loop) : _loop(loop) {
    if (currentScene) {
        throw InvalidOperationError("There is a scene already.");
    }
    currentScene = this;
    _stages.push_back(loop.Add(Stage::Update, SceneRank, [this] { RunUpdates(); }));
    _stages.push_back(loop.Add(Stage::LateUpdate, SceneRank, [this] { RunLateUpdates(); }));
    _stages.push_back(loop.Add(Stage::Layout, SceneRank, [this] {
        // First, so that objects whose delay has run out go in this same frame.
        DestroyDue();
        DestroyDoomed();
    }));
}

Scene::~Scene() {
    Dispose();
    while (!_parts.empty()) {
        // Newest first: a part that asked for another in its constructor was listed after it, so
        // it goes before it.
        auto newest = std::move(_parts.back());
        _parts.pop_back();
    }
    currentScene = nullptr;
}

Scene& Scene::Current() {
    if (!currentScene) {
        throw InvalidOperationError("There is no scene.");
    }
    return *currentScene;
}

void Scene::Dispose() {
    while (!_roots.empty()) {
        // Hooks run by DestroyDoomed may create new roots, so this repeats until none are left.
        // Doom takes the front root out of the list, which ends the inner loop.
        while (!_roots.empty()) {
            Doom(*_roots.front());
        }
        DestroyDoomed();
    }
    DestroyDoomed();
    _lateDestructions.clear();
}

Handle<SceneObject> Scene::Find(std::string_view path) const {
    return SceneObject::FindPath(_roots, path, true);
}

void* Scene::FindPart(const std::type_info& type) const {
    for (const auto& [known, part] : _parts) {
        if (*known == type) {
            return part.get();
        }
    }
    return nullptr;
}

void Scene::AddHooks(Component& component) {
    ++_changes;
    const auto& type = component.Type();
    // A component switched off and on within a frame leaves its old turn in the lists, say 7,
    // beside the new 12. Only 12 equals _turn, so Update runs once.
    Turn turn{&component, component._turn = ++_lastTurn};
    // Components with per-frame hooks are started first, even if they don't override Start.
    if (!component._isStarted && (type.HasStart || type.HasUpdate || type.HasLateUpdate)) {
        _starts.push_back(turn);
    }
    if (type.HasUpdate) {
        _updates.push_back(turn);
    }
    if (type.HasLateUpdate) {
        _lateUpdates.push_back(turn);
    }
}

void Scene::RunUpdates() {
    DropOldTurns(_starts);
    DropOldTurns(_updates);
    // Counted before any hook runs, so what a hook adds waits for the next frame. With 3 starts, a
    // fourth added by one of them survives the erase below.
    auto starts = _starts.size();
    auto updates = _updates.size();
    RunHooks(_starts, starts, [](Component& component) {
        // Set before the call, so that a component switching itself off and on in Start isn't
        // queued to start again.
        component._isStarted = true;
        component.Start();
    });
    _starts.erase(_starts.begin(), _starts.begin() + static_cast<std::ptrdiff_t>(starts));
    RunHooks(_updates, updates, [](Component& component) { component.Update(); });
}

void Scene::RunLateUpdates() {
    DropOldTurns(_lateUpdates);
    RunHooks(_lateUpdates, _lateUpdates.size(), [](Component& component) {
        // A component that was enabled after this frame's updates isn't started yet. Its turn comes with the next
        // frame.
        if (component._isStarted) {
            component.LateUpdate();
        }
    });
}

// The list may grow meanwhile.
void Scene::RunHooks(std::vector<Turn>& turns, std::size_t count, void (*run)(Component& component)) {
    for (std::size_t i = 0; i < count; i++) {
        // A copy of the turn, because a hook may add turns and so move the vector's elements.
        // Target is null if the component was destroyed meanwhile.
        if (auto [target, number] = turns[i]; target && target->_isRunning && target->_turn == number) {
            RunReporting([&] { run(*target); });
        }
    }
}

void Scene::DropOldTurns(std::vector<Turn>& turns) {
    std::erase_if(turns, [](const Turn& turn) {
        return !turn.Target || !turn.Target->_isRunning || turn.Target->_turn != turn.Number;
    });
}

void Scene::Doom(SceneObject& object) {
    if (object._isDoomed || object.IsDestroyed()) {
        return;
    }
    auto& siblings = object.Siblings();
    auto place = std::ranges::find(siblings, &object, &Ref<SceneObject>::get);
    // Only this top object is marked. Those below it find out through their parents, in IsEnding.
    object._isDoomed = true;
    ++_changes;
    _doomed.push_back(std::move(*place));
    siblings.erase(place);
    if (object._parent) {
        object._parent->TellChildrenChanged();
    }
}

void Scene::DestroyDue() {
    auto now = _loop.Scaled() + FrameLoop::Forgiven;
    for (std::size_t i = 0; i < _lateDestructions.size(); i++) {
        if (_lateDestructions[i].Due <= now) {
            Destroy(_lateDestructions[i].Target);
        }
    }
    std::erase_if(_lateDestructions, [](const auto& late) { return !late.Target || late.Target->IsEnding(); });
}

void Scene::DestroyDoomed() {
    _ended.clear();
    // Callbacks may destroy further objects, whose parents must still be there.
    std::vector<Ref<SceneObject>> gone;
    while (!_doomed.empty()) {
        // What the callbacks below doom goes into the emptied list and gets its own round, with
        // Ending and Gone again.
        auto roots = std::exchange(_doomed, {});
        RunReporting([this] { Ending.Raise(); });
        for (const auto& root : roots) {
            root->_isOver = true;
            root->UpdateActivity();
        }
        // An OnDestroyed may move objects out of those that go, or into them. So this repeats until every component
        // that goes has been told.
        std::vector<Ref<SceneObject>> objects;
        for (bool isAnyTold = true; isAnyTold;) {
            isAnyTold = false;
            objects.clear();
            for (const auto& root : roots) {
                root->CollectSubtree(objects);
            }
            for (const auto& object : objects) {
                // IsEnding is asked again for each component, because a hook may move the object
                // out to live on. Clearing _isCreated first keeps OnDestroyed from running twice.
                for (std::size_t i = 0; i < object->_components.size() && object->IsEnding(); i++) {
                    if (auto component = object->_components[i]; std::exchange(component->_isCreated, false)) {
                        isAnyTold = true;
                        RunReporting([&] { component->OnDestroyed(); });
                    }
                }
            }
        }
        // The last pass told no component, so the list is exact. All handles turn false before the
        // first token is cancelled, so code that runs on cancellation sees the whole group gone.
        for (const auto& object : objects) {
            object->_life->IsAlive = false;
            for (const auto& component : object->_components) {
                component->_life->IsAlive = false;
            }
        }
        for (const auto& object : objects) {
            if (object->_lifetime) {
                RunReporting([&] { object->_lifetime->Cancel(); });
            }
            for (const auto& component : object->_components) {
                if (component->_lifetime) {
                    RunReporting([&] { component->_lifetime->Cancel(); });
                }
            }
        }
        RunReporting([this] { Gone.Raise(); });
        gone.insert(gone.end(), objects.begin(), objects.end());
    }
    if (gone.empty()) {
        return;
    }
    // The turns hold plain pointers, so they are cleared while gone still owns the components.
    ForgetTurns();
    for (const auto& object : gone) {
        object->_parent = nullptr;
    }
}

void Scene::End(Ref<Component> component) {
    ++_changes;
    component->SwitchOff();
    if (std::exchange(component->_isCreated, false)) {
        RunReporting([&] { component->OnDestroyed(); });
    }
    component->_life->IsAlive = false;
    ForgetTurns();
    if (component->_lifetime) {
        RunReporting([&] { component->_lifetime->Cancel(); });
    }
    _ended.push_back(std::move(component));
}

// Drops the turns of destroyed components.
void Scene::ForgetTurns() {
    for (auto* turns : {&_starts, &_updates, &_lateUpdates}) {
        for (auto& turn : *turns) {
            if (turn.Target && turn.Target->IsDestroyed()) {
                // Not erased: RunHooks may be walking this list by index, and RunUpdates erases
                // starts by a count taken earlier.
                turn.Target = nullptr;
            }
        }
    }
}

}  // namespace Engine
