#pragma once
#include "engine/types/Node.h"

namespace Engine {
// Templates are merged as data, before any object is made.
Node Expanded(const Node& node, std::string_view file);
void WrapMainFields(Node& object); // "Text": "OK" means "Text": { "text": "OK" }
} // namespace Engine
