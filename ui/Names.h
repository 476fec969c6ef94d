#pragma once
namespace Engine {}
namespace Tovan {
using namespace Engine; // screens are made of the engine's things
}
