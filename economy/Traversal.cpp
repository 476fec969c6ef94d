#include "economy/Traversal.h"

namespace Tovan::Core {
void SerializedTraversal::Find() {
    descendants.clear();
    if (!target) return;
    for (Formula::Parameters* set : ScriptableTraversal<Formula::Parameters>(*target).Objects)
        descendants.emplace_back(set);
}
void SerializedTraversal::Describe(Engine::TypeBuilder<SerializedTraversal>& type) {
    type.Base<Component>()
        .Field("target", &SerializedTraversal::target)
        .Field("descendants", &SerializedTraversal::descendants)
        .Method("Find", &SerializedTraversal::Find);
}
REGISTER_TYPE(SerializedTraversal);
} // namespace Tovan::Core
