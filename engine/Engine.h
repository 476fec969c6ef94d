#pragma once
// What nearly every file needs; precompiled.
#include "engine/assets/Assets.h"
#include "engine/objects/Event.h"
#include "engine/objects/World.h"
#include "engine/types/OrderedMap.h"
