#include <unordered_map>

#include "engine/objects/World.h"

namespace Engine {
// Makes all twins first, without callbacks; then copies the described fields, and points references and scene calls
// inside the tree to the twins. What is not described starts afresh.
struct Copier {
    std::unordered_map<const Object*, Object*> twins;
    vector<std::pair<const Component*, Component*>> parts;

    std::unique_ptr<SceneObject> Grow(const SceneObject& from) {
        auto to = std::make_unique<SceneObject>();
        to->name = from.name;
        to->layer = from.layer;
        to->activeSelf = from.activeSelf;
        twins[&from] = to.get();
        for (auto& part : from.components) {
            const TypeRecord& type = part->Type();
            if ((part->IsDying() && part.get() != from.transform) || !type.make) continue;
            Component* twin = to->Adopt(std::unique_ptr<Component>(static_cast<Component*>(type.make())), type);
            twin->enabled = part->enabled;
            twins[part.get()] = twin;
            parts.emplace_back(part.get(), twin);
        }
        to->children.reserve(from.children.size());
        for (auto& child : from.children) {
            if (child->IsDying()) continue;
            to->children.push_back(Grow(*child));
            to->children.back()->parent = to.get();
        }
        return to;
    }
    void CopyFields() {
        for (auto [from, to] : parts)
            for (const TypeRecord* type = &from->Type(); type; type = type->base)
                for (const Member& member : type->members) {
                    if (member.kind != Member::Field || !member.type->copy) continue;
                    member.type->copy(member.Place(to), member.Place(const_cast<Component*>(from)));
                    if (member.type->shape != TypeRecord::Plain) Redirect(*member.type, member.Place(to));
                }
    }
    Object* TwinOf(Object* original) const {
        auto found = original ? twins.find(original) : twins.end();
        return found == twins.end() ? nullptr : found->second;
    }
    void Redirect(const TypeRecord& type, void* place) {
        switch (type.shape) {
        case TypeRecord::Reference:
            if (Object* twin = TwinOf(type.referred(place))) type.refer(place, twin);
            break;
        case TypeRecord::List:
            if (type.element->shape == TypeRecord::Plain || !type.at) break;
            for (std::size_t i = 0, count = type.count(place); i < count; ++i)
                Redirect(*type.element, type.at(place, i));
            break;
        case TypeRecord::Calls:
            for (SceneCall& call : static_cast<SceneCalls*>(place)->calls) {
                if (Object* twin = TwinOf(call.target.Get())) call.target = twin;
                for (Value& constant : call.constants)
                    if (auto* given = constant.If<Ref<Object>>())
                        if (Object* twin = TwinOf(given->Get())) constant = twin;
            }
            break;
        case TypeRecord::Record:
            for (const TypeRecord* part = &type; part; part = part->base)
                for (const Member& member : part->members)
                    if (member.kind == Member::Field) Redirect(*member.type, static_cast<char*>(place) + member.offset);
            break;
        default: break;
        }
    }
};
std::unique_ptr<SceneObject> Twin(const SceneObject& original) {
    Copier copier;
    auto copy = copier.Grow(original);
    copier.CopyFields();
    return copy;
}
} // namespace Engine
