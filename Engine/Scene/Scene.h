#pragma once

#include "Base/Event.h"
#include "Engine/Frames/FrameLoop.h"
#include "Engine/Scene/SceneObject.h"

namespace Engine {

// The scene's own callbacks run at this rank, before those that others add to a stage.
inline constexpr int SceneRank = -100;

// The root objects and the hooks of their components. There is one scene while a game runs. Destroyed objects go in the
// layout stage: what acts on them ends (Ending), their hooks run, their handles turn false, their lifetime tokens are
// cancelled, and who waited for what acted on them goes on (Gone).
class Scene final : public Object {
public:
    explicit Scene(FrameLoop& loop);
    ~Scene() override;
    static Scene& Current();

    const std::vector<Ref<SceneObject>>& Roots() const { return _roots; }
    // By a name or a path like "Canvas/Popup/OkButton"; the first name is looked for at any depth.
    Handle<SceneObject> Find(std::string_view path) const;
    // Grows whenever objects or components come, go, move in the hierarchy or are switched, so whoever keeps a list of
    // some can tell that it is out of date.
    std::uint64_t Changes() const { return _changes; }
    // Destroys all objects at once, with all their hooks.
    void Dispose() override;

    // For tweens and the like: IsEnding() tells which objects go. Kill what acts on them and run its callbacks in
    // Ending, but resume who awaits it only in Gone.
    Event<> Ending;
    Event<> Gone;

    // Returns the scene's only T, such as the list of its tweens. It is made when it is first asked for, and goes with
    // the scene. Its constructor may take the scene.
    template <class T>
    T& Part() {
        if (void* part = FindPart(typeid(T))) {
            return *static_cast<T*>(part);
        }
        Ref<T> part;
        if constexpr (std::is_constructible_v<T, Scene&>) {
            part = Make<T>(*this);
        } else {
            part = Make<T>();
        }
        _parts.emplace_back(&typeid(T), part);
        return *part;
    }

private:
    friend class Component;
    friend class SceneObject;
    friend void Destroy(const Handle<SceneObject>& object, double afterSeconds);

    struct Turn {
        Component* Target;
        std::uint64_t Number;
    };
    struct LateDestruction {
        Handle<SceneObject> Target;
        double Due;
    };

    void AddHooks(Component& component);
    void RunUpdates();
    void RunLateUpdates();
    static void RunHooks(std::vector<Turn>& turns, std::size_t count, void (*run)(Component& component));
    static void DropOldTurns(std::vector<Turn>& turns);

    void Doom(SceneObject& object);
    void DestroyDue();
    void DestroyDoomed();
    // Ends a component whose object lives on.
    void End(Ref<Component> component);
    void ForgetTurns();
    void* FindPart(const std::type_info& type) const;

    FrameLoop& _loop;
    std::vector<Ref<SceneObject>> _roots;
    std::vector<Turn> _starts;
    std::vector<Turn> _updates;
    std::vector<Turn> _lateUpdates;
    std::uint64_t _lastTurn = 0;
    std::uint64_t _changes = 1;
    std::vector<Ref<SceneObject>> _doomed;
    std::vector<Ref<Component>> _ended;  // until the layout stage: one of their functions may be running
    std::vector<LateDestruction> _lateDestructions;
    std::vector<Subscription> _stages;
    std::vector<std::pair<const std::type_info*, Ref<void>>> _parts;
};

}  // namespace Engine
