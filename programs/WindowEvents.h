#pragma once
union SDL_Event;

// Fingers, the mouse, keys and what is typed, as the window's system tells them. False: it was something else.
bool TakeInput(const SDL_Event& event);
