#pragma once
#include "engine/motion/Tween.h"
#include "engine/ui/Canvas.h"

namespace Tovan::EditorMock {
// From nothing to all that there is to see, or back, also while the game stands still.
inline Engine::TweenHandle Fade(Engine::CanvasGroup& group, float to, float seconds) {
    KillTweens(group);
    group.alpha = 1 - to;
    return FadeTo(group, to, seconds).SetEase(Engine::Ease::Linear).SetRealTime();
}
} // namespace Tovan::EditorMock
