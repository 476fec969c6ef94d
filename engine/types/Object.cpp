#include "engine/types/TypeRecord.h"

namespace Engine {
Object::Object() {
    if (Lives::unused.empty()) {
        slot = std::uint32_t(Lives::slots.size());
        Lives::slots.push_back({this, 1});
    } else {
        slot = Lives::unused.back();
        Lives::unused.pop_back();
        Lives::slots[slot].object = this;
    }
}
Object::~Object() {
    Lives::End(*this);
    Lives::unused.push_back(slot);
}
void Lives::End(const Object& object) {
    Slot& own = slots[object.slot];
    if (!own.object) return;
    own.object = nullptr;
    ++own.generation;
}
const TypeRecord& Object::FindType() const {
    type = &TypeRecord::Of(*this);
    return *type;
}
string Object::ToText() const {
    return name + " (" + Type().fullName + ")";
}
} // namespace Engine
