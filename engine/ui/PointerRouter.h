#pragma once
#include <map>

#include "engine/input/Input.h"
#include "engine/ui/Pointer.h"

namespace Engine {
// Brings the fingers' events to the objects under them.
class PointerRouter {
public:
    PointerRouter();
    ~PointerRouter();
    PointerRouter(const PointerRouter&) = delete;

private:
    struct Press { // who has taken what
        Ref<SceneObject> pressed, clicked, dragged, entered;
        Vec2 from{0};
        bool isDragging = false;
    };
    void Down(const Finger& finger);
    void Move(const Finger& finger);
    void Up(const Finger& finger);
    void Enter(Press& press, SceneObject* touched, const Pointer& pointer);
    void BeginDrag(Press& press, const Pointer& pointer);
    std::map<int, Press> presses;
};
} // namespace Engine
