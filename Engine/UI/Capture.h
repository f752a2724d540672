#pragma once

#include "Engine/Drawing/Picture.h"
#include "Engine/Scene/SceneObject.h"

namespace Engine {

class Painter;
class Renderer;

// Takes pictures of parts of the scene, apart from what the screen shows. There is one with each scene.
class Capture final : public Object {
public:
    static Capture& Current();
    ~Capture() override;

    // What an object and all below it draw within its rectangle, on a transparent ground.
    Pixels Take(const RectTransform& area, int width, int height);
    // The window lends what it draws with. Without one, the first picture takes 45 ms.
    void Use(Painter& painter, Renderer& renderer);

private:
    struct Tools;
    std::unique_ptr<Tools> _own;
    Painter* _painter = nullptr;
    Renderer* _renderer = nullptr;
};

}  // namespace Engine
