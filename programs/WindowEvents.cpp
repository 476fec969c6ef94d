#include "programs/WindowEvents.h"

#include <SDL2/SDL.h>

#include "engine/drawing/Screen.h"
#include "engine/input/Input.h"

using namespace Engine;

static bool TakeMouse(int x, int y, bool down) {
    Input::PutTouch(mouseFinger, down, {float(x), Screen::Size().y - float(y)});
    return true;
}
bool TakeInput(const SDL_Event& event) {
    Vec2 size = Screen::Size();
    switch (event.type) {
    case SDL_KEYDOWN:
    case SDL_KEYUP: Input::PutKey(event.key.keysym.sym, event.type == SDL_KEYDOWN); return true;
    case SDL_TEXTINPUT: Input::PutText(event.text.text); return true;
    case SDL_MOUSEBUTTONDOWN:
    case SDL_MOUSEBUTTONUP:
        if (event.button.button != SDL_BUTTON_LEFT || event.button.which == SDL_TOUCH_MOUSEID) return true;
        return TakeMouse(event.button.x, event.button.y, event.type == SDL_MOUSEBUTTONDOWN);
    case SDL_MOUSEMOTION:
        if (event.motion.which == SDL_TOUCH_MOUSEID || !(event.motion.state & SDL_BUTTON_LMASK)) return true;
        return TakeMouse(event.motion.x, event.motion.y, true);
    case SDL_FINGERDOWN:
    case SDL_FINGERMOTION:
    case SDL_FINGERUP:
        Input::PutTouch(int(event.tfinger.fingerId), event.type != SDL_FINGERUP,
                        {event.tfinger.x * size.x, size.y - event.tfinger.y * size.y});
        return true;
    case SDL_WINDOWEVENT:
        if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Input::ReleaseAll();
        return false; // there may be more to it
    default: return false;
    }
}
