#pragma once
#include "engine/Engine.h"

namespace Tovan::Kz {
class GalleryConfig : public Engine::Asset {
public:
    int Visitor1Way() const; // the size of a wave, drawn anew at each question
    int MaxWaitVisitor() const { return _maxWaitVisitor; }
    int SleepTime() const { return _sleepTime; } // seconds without a touch until the player falls asleep
    static void Describe(Engine::TypeBuilder<GalleryConfig>& type);

private:
    int _minVisitor1Wave = 0, _maxVisitor1Wave = 0, _maxWaitVisitor = 0, _sleepTime = 0;
};
} // namespace Tovan::Kz
