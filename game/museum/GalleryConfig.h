#pragma once
#include "engine/Engine.h"

namespace Tovan::Kz {
class GalleryConfig : public Engine::Asset {
public:
    int Visitor1Way() const; // the size of a wave, drawn anew at each question
    int MaxWaitVisitor() const { return maxWaitVisitor; }
    int SleepTime() const { return sleepTime; } // seconds without a touch until the player falls asleep
    static void Describe(Engine::TypeBuilder<GalleryConfig>& type);

private:
    int minVisitor1Wave = 0, maxVisitor1Wave = 0, maxWaitVisitor = 0, sleepTime = 0;
};
} // namespace Tovan::Kz
