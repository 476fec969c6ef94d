#pragma once
#include "engine/objects/Component.h"
#include "ui/Names.h"

namespace Tovan {
// One member of a type, found by its name: a field before a property before an operation. What isn't found reads none
// and ignores writes.
class MemberInfoFacade {
public:
    void Init(const TypeRecord* type, string_view member, const Component* context);
    Value GetValue(const Value& owner) const;
    void SetValue(Object* owner, const Value& value) const; // a value of another type: an exception
    bool IsValid() const { return info; }
    const TypeRecord* ValueType() const; // of what can be written

private:
    const Member* info = nullptr;
};

// An object and one of its members: where a binding writes. Data writes both as one text: "Label.text", or
// "Label.Image.color" where the component matters. The nearest object of that name counts.
class MemberSelector {
public:
    MemberSelector() = default;
    MemberSelector(Ref<Object> target, string member) : target(target), member(std::move(member)) {}
    void Setup(const Component* context = nullptr); // before the first reading or writing
    const string& MemberName() const { return member; }
    Object* Target() const { return target.Get(); }
    const TypeRecord* TargetType() const { return target ? &target->Type() : nullptr; }
    bool IsValid() const { return TargetType() && facade.IsValid(); }
    const TypeRecord* ValueType() const { return facade.ValueType(); }
    Value GetValue() const { return facade.GetValue(target.Get()); }
    void SetValue(const Value& value); // one that doesn't fit is reported once

    static void Describe(TypeBuilder<MemberSelector>& type);
    friend bool ReadData(const Node& node, MemberSelector& selector);

private:
    void Find(SceneObject& from);
    Ref<Object> target;
    string member, written;
    MemberInfoFacade facade;
    bool reported = false;
};

// What a path goes on with: the target of a reference or of shared data.
const TypeRecord* Inside(const TypeRecord* type);
// Resolves a path, each member on the declared type of the one before. False: the last one found has no successor.
bool FindMembers(const TypeRecord* type, const vector<string>& path, vector<const Member*>& found);

// A path of members that was resolved once.
class MemberInfoChain {
public:
    bool Init(const TypeRecord* type, const vector<string>& path, const Component* context); // false: logged
    Value GetValue(Value value) const;

private:
    vector<const Member*> members;
};
} // namespace Tovan
