#pragma once

namespace Engine {
struct CanvasGroup;
class SceneObject;
class Text;
} // namespace Engine
namespace Tovan::Kz {
// How a rewarded video will be paid: by watching it or, while the player has any, with a ticket.
void ShowAdPrice(Engine::SceneObject& video, Engine::SceneObject& ticket);
// In a game without tickets diamonds can be paid instead. This button says how many.
void ShowGemPrice(Engine::CanvasGroup& button, Engine::Text& count);
} // namespace Tovan::Kz
