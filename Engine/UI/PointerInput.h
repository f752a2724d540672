#pragma once

#include "Engine/UI/PointerEvents.h"

namespace Engine {

struct Hit {
    Handle<SceneObject> Object;
    Handle<Engine::Camera> Camera;  // null on an overlay canvas
};

// Everything that catches taps at a screen point, topmost first.
std::vector<Hit> RaycastAll(Vector2 point);

// Turns what fingers, mouse and keys do into events of the scene. The window, tests and automation feed it; what was
// fed is delivered in the next input stage, or at once by Deliver().
class PointerInput {
public:
    struct Pointer {
        int Id = 0;
        Vector2 Position;
        Vector2 Delta;
    };
    // A drag begins after this many pixels.
    static constexpr float DragThreshold = 10;

    void Press(int pointer, Vector2 position) { Add({Kind::Press, pointer, position, {}}); }
    void Move(int pointer, Vector2 position) { Add({Kind::Move, pointer, position}); }
    void Release(int pointer, Vector2 position) { Add({Kind::Release, pointer, position}); }
    void Scroll(Vector2 position, Vector2 notches) { Add({Kind::Scroll, 0, position, notches}); }
    // Upper-case letters, or names like "Escape".
    void PressKey(std::string key);
    // For whoever has the keyboard. "\b" takes back a character, "\n" ends the text.
    void Type(std::string_view text) { _typed += text; }
    // Ends every press with Up, without Click: the window lost the focus.
    void Cancel() { Add({Kind::Cancel}); }
    void Deliver();

    // Polled in Update: what happened in this frame.
    bool PressBegan() const { return _pressBegan; }
    std::vector<Pointer> Pointers() const;  // those that are down, in the order of pressing
    bool KeyPressed(std::string_view key) const;
    const std::string& Typed() const { return _typed; }
    // Whether a pointer is down on the object, or on something below it.
    bool IsPressed(const SceneObject& object) const;
    void EndFrame();

private:
    enum class Kind : std::uint8_t { Press, Move, Release, Scroll, Cancel };
    struct Raw {
        Kind What = Kind::Press;
        int Pointer = 0;
        Vector2 Position;
        Vector2 Notches;
    };
    struct Held {
        PointerEvent Event;
        Vector2 FrameDelta;
    };

    void Add(Raw raw) { _queue.push_back(raw); }
    void OnPress(const Raw& raw);
    void OnMove(const Raw& raw);
    void OnScroll(const Raw& raw);
    // Without a position there is no click and no drop.
    void Release(Ref<Held> held, std::optional<Vector2> position);
    static void Aim(PointerEvent& event);
    Ref<Held> Find(int pointer) const;

    std::vector<Raw> _queue;
    std::vector<Ref<Held>> _held;  // in the order of pressing
    bool _pressBegan = false;
    std::vector<std::string> _keys;
    std::string _typed;
};

}  // namespace Engine
