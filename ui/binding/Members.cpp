#include "ui/binding/Members.h"

#include "engine/assets/TreeReader.h"
#include "engine/ui/Graphics.h"
#include "foundation/Logger.h"

namespace Tovan {
static string JoinPath(const vector<string>& path) {
    string joined;
    for (const string& segment : path) joined += (joined.empty() ? "" : ".") + segment;
    return joined;
}
const TypeRecord* Inside(const TypeRecord* type) {
    bool points = type && (type->shape == TypeRecord::Reference || type->shape == TypeRecord::Shared);
    return points ? type->element : type;
}
// Two operations of one name that take different things: nobody can say which is meant.
static bool HasOverloads(const TypeRecord* type, const Member& found) {
    for (; type; type = type->base)
        for (const Member& other : type->members)
            if (other.kind == Member::Operation && other.name == found.name && other.parameters != found.parameters)
                return true;
    return false;
}

static Value ReadMember(const Member& member, const Value& owner) {
    if (member.isStatic) return member.Read(nullptr);
    return owner.IsNone() ? Value() : member.Read(owner);
}

void MemberInfoFacade::Init(const TypeRecord* type, string_view member, const Component* context) {
    info = type && !member.empty() ? type->Find(member, Member::Any) : nullptr;
    if (!info || info->kind != Member::Operation || !HasOverloads(type, *info)) return;
    Logger::Error<MemberInfoFacade>(context, "{0} / {1} / {2}", type->fullName, member, "several operations");
    info = nullptr;
}
Value MemberInfoFacade::GetValue(const Value& owner) const {
    return info ? ReadMember(*info, owner) : Value();
}
void MemberInfoFacade::SetValue(Object* owner, const Value& value) const {
    if (info && (owner || info->isStatic)) info->Write(owner, Fitting(value, *ValueType()));
}
const TypeRecord* MemberInfoFacade::ValueType() const {
    if (!info) return nullptr;
    return info->kind == Member::Operation && !info->parameters.empty() ? info->parameters.front() : info->type;
}

void MemberSelector::Find(SceneObject& from) {
    auto dot = written.rfind('.');
    if (dot == string::npos) return;
    member = written.substr(dot + 1);
    string owner = written.substr(0, dot), component;
    if (auto inner = owner.rfind('.'); inner != string::npos) { // "Frame.Image", unless an object has that name
        const TypeRecord* type = TypeRecord::Find(owner.substr(inner + 1));
        if (type && RecordOf<Component>().Accepts(*type)) {
            component = owner.substr(inner + 1);
            owner.resize(inner);
        }
    }
    SceneObject* object = FindNear(from, owner);
    if (!object) return;
    if (component.empty() && object->Type().Find(member, Member::Any)) target = object;
    for (auto& part : object->components) {
        if (target) return;
        bool asked = component.empty() || part->Type().shortName == component;
        if (asked && part->Type().Find(member, Member::Any)) target = part.get();
    }
}
void MemberSelector::Setup(const Component* context) {
    if (!target && context && !written.empty()) {
        Find(*context->object);
        if (!target) Logger::Error<MemberSelector>(context, "{0}: no member \"{1}\"", context->object->name, written);
    }
    facade.Init(TargetType(), member, context);
}
void MemberSelector::SetValue(const Value& value) {
    try {
        facade.SetValue(target.Get(), value);
    } catch (const std::exception& error) {
        if (std::exchange(reported, true)) return;
        auto* part = dynamic_cast<Component*>(target.Get());
        string owner = part ? part->object->name + "." : string();
        Logger::Error<MemberSelector>(target.Get(), "{0}{1}.{2}: {3}", owner, target->Type().shortName, member,
                                      error.what());
    }
}
void MemberSelector::Describe(TypeBuilder<MemberSelector>& type) {
    type.Field("target", &MemberSelector::target)
        .Field("member", &MemberSelector::member)
        .Field("written", &MemberSelector::written);
}
bool ReadData(const Node& node, MemberSelector& selector) {
    selector.written = node.text;
    return node.Is(Node::Text);
}

bool FindMembers(const TypeRecord* type, const vector<string>& path, vector<const Member*>& found) {
    for (const string& segment : path) {
        type = Inside(type);
        const Member* member = type ? type->Find(segment, Member::Any) : nullptr;
        if (!member) return false;
        found.push_back(member);
        type = member->type;
    }
    return true;
}
bool MemberInfoChain::Init(const TypeRecord* type, const vector<string>& path, const Component* context) {
    members.clear();
    if (FindMembers(type, path, members)) return true;
    if (!members.empty()) type = members.back()->type;
    Logger::Error<MemberInfoChain>(context, "{0}: Invalid member {1} of type {2} ({3})", context->object->name,
                                   path[members.size()], type ? type->fullName : "", JoinPath(path));
    return false;
}
Value MemberInfoChain::GetValue(Value value) const {
    for (const Member* member : members) {
        value = ReadMember(*member, value);
        if (value.IsNone()) break;
    }
    return value;
}
} // namespace Tovan
