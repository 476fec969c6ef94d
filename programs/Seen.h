#pragma once
#include <optional>

#include "engine/Engine.h"

// What a player sees and can touch: the eyes of the scripted one.
struct SeenText {
    std::string text;  // without tags
    Engine::Rect area; // pixels from the lower left
};
std::vector<SeenText> VisibleTexts();
std::vector<Engine::SceneObject*> ObjectsNamed(std::string_view name);
// Where to put the finger for a text or an object; an exception when nobody could touch it there.
Engine::Vec2 TouchablePixel(const std::string& textOrName);
std::optional<Engine::Vec2> TouchablePixel(const Engine::SceneObject& object); // none where nobody could
// The same for the part of that name in the row that says this text; none while it can't be touched.
std::optional<Engine::Vec2> PixelBeside(const std::string& text, std::string_view name);
Engine::SceneObject* ActiveNamed(const std::string& name); // an exception when there is none
// The direction in which the player's figure has to go, round all obstacles; zero once it is there.
Engine::Vec3 WayTo(Engine::Vec3 goal);

// At a digging site: whether a tile is left, and the way to the nearest one; zero where the shovel reaches it.
bool IsSomethingToDig();
Engine::Vec3 WayToNextTile();
