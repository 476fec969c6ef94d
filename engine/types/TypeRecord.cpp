#include "engine/types/TypeRecord.h"

#include <algorithm>
#include <cmath>
#include <unordered_map>

namespace Engine {
template <> void Explain<void>(TypeRecord&) {}
ENGINE_COMMON_TYPES()

namespace {
struct Records {
    vector<TypeRecord*> all;
    std::unordered_map<std::type_index, TypeRecord*> byId;
    std::unordered_map<string_view, TypeRecord*> byName;
    std::size_t explained = 0;
    bool complete = false; // from then on, new records are explained at once
};
Records& Book() { // made at the first question, which may come before main
    static Records book;
    return book;
}
string DottedName(string_view cppName) {
    string dotted;
    for (std::size_t i = 0; i < cppName.size(); ++i) {
        bool scope = cppName.substr(i, 2) == "::";
        dotted += scope ? '.' : cppName[i];
        i += scope;
    }
    return dotted;
}
// Of two classes that share a short name, the game's own has it.
bool IsOwn(const TypeRecord& record) {
    return record.fullName.starts_with("Tovan.Kz.");
}
} // namespace

TypeRecord& Seed::Grow() {
    record = new TypeRecord(id, name, explain); // never deleted: the set of types doesn't change
    if (Book().complete) TypeRecord::Complete();
    return *record;
}
TypeRecord::TypeRecord(const std::type_info& id, string_view cppName, Explain explain)
    : fullName(DottedName(cppName)), id(id), explain(explain) {
    auto dot = fullName.find('<') == string::npos ? fullName.rfind('.') : string::npos;
    shortName = dot == string::npos ? fullName : fullName.substr(dot + 1);
    index = int(Book().all.size());
    Book().all.push_back(this);
}
void TypeRecord::Complete() {
    Records& book = Book();
    book.complete = false; // what comes up now is reached by the loop
    for (; book.explained < book.all.size(); ++book.explained) {
        TypeRecord& record = *book.all[book.explained];
        book.byId[record.id] = &record;
        book.byName[record.fullName] = &record;
        TypeRecord*& holder = book.byName[record.shortName];
        if (!holder || holder == &record || (IsOwn(record) && !IsOwn(*holder) && holder->fullName != record.shortName))
            holder = &record;
        record.explain(record);
    }
    book.complete = true;
}
span<TypeRecord* const> TypeRecord::All() {
    return Book().all;
}
const TypeRecord* TypeRecord::Find(string_view name) {
    auto found = Book().byName.find(name);
    return found == Book().byName.end() ? nullptr : found->second;
}
const TypeRecord& TypeRecord::Of(const Object& object) {
    auto found = Book().byId.find(typeid(object));
    if (found != Book().byId.end()) return *found->second;
    // Made by hand, without a record: only counted and found.
    auto* record = new TypeRecord(typeid(object), typeid(object).name(), [](TypeRecord&) {});
    Complete();
    return *record;
}
const TypeRecord* TypeRecord::Of(const Value& value) {
    if (auto* reference = value.If<Ref<Object>>()) return reference->Get() ? &reference->Get()->Type() : nullptr;
    auto found = Book().byId.find(value.data.type());
    return found == Book().byId.end() ? nullptr : found->second;
}
const TypeRecord* Value::Type() const {
    return TypeRecord::Of(*this);
}

bool TypeRecord::Accepts(const TypeRecord& other) const {
    for (const TypeRecord* type = &other; type; type = type->base) {
        if (type == this || type->definition == this) return true;
        for (const TypeRecord* face : type->interfaces)
            if (Accepts(*face)) return true;
    }
    return false;
}
const Member* TypeRecord::Find(string_view name, int kinds) const {
    const Member* best = nullptr;
    for (const TypeRecord* type = this; type; type = type->base)
        for (const Member& member : type->members)
            if ((member.kind & kinds) && member.name == name && (!best || member.kind < best->kind)) best = &member;
    return best;
}
Value TypeRecord::Make() const {
    return make ? Value(make()) : Value();
}

bool TypeRecord::ReadEnum(const Node& node, void* place) const {
    for (auto& [name, value] : enumNames)
        if (node.kind == Node::Text ? name == node.text : node.kind == Node::Number && double(value) == node.number) {
            number(place, value);
            return true;
        }
    return false;
}
bool ReadData(const Node& node, Value& value) {
    switch (node.kind) {
    case Node::Flag: value = node.number != 0; break;
    case Node::Number:
        if (node.number == std::trunc(node.number) && std::abs(node.number) < 2e9)
            value = int(node.number);
        else
            value = float(node.number);
        break;
    case Node::Text: value = node.text; break;
    default: return node.kind == Node::None;
    }
    return true;
}
std::optional<double> NumberIn(const Value& value) {
    const TypeRecord* type = value.Type();
    if (!type || !type->toReal) return {};
    return type->toReal(value);
}
Value Concrete(const Value& value) {
    const TypeRecord* declared = value.Type();
    if (!declared || !declared->reveal) return value;
    auto [real, whole] = declared->reveal(value);
    for (const TypeRecord* type : TypeRecord::All())
        if (type->share && type->element->id == real) return type->share(whole);
    return value;
}
Value Fitting(const Value& value, const TypeRecord& wanted) {
    if (!wanted.toReal || !wanted.read || value.Type() == &wanted) return value;
    std::optional<double> number = NumberIn(value);
    if (!number) return value;
    Node node{.kind = Node::Number, .number = *number, .key = {}, .text = {}, .items = {}};
    Value fitting = wanted.read(node);
    if (!fitting.IsNone()) return fitting;
    node.number = std::trunc(node.number);
    fitting = wanted.read(node);
    return fitting.IsNone() ? value : fitting;
}

void TypeRecord::AddField(string_view name, const TypeRecord& type, std::ptrdiff_t offset) {
    Member& member = members.emplace_back();
    member.name = name;
    member.type = &type;
    member.offset = offset;
    member.owner = this;
}
Member& TypeRecord::AddOperation(Member::Kind kind, string_view name, Member::Method method, void (*explain)(Member&)) {
    Member& member = members.emplace_back();
    member.kind = kind;
    member.name = name;
    member.method = method;
    member.owner = this;
    explain(member);
    return member;
}
void TypeRecord::AddMark(Value mark) {
    (members.empty() ? marks : members.back().marks).push_back(std::move(mark));
}

void* Member::Place(Object* target) const {
    return reinterpret_cast<char*>(target) + owner->fromObject + offset;
}
Value Member::Read(const Object* target) const {
    auto* object = const_cast<Object*>(target);
    return kind == Field ? type->get(Place(object)) : call(method, object, {});
}
Value Member::Read(const Value& owner) const {
    if (auto* object = owner.If<Ref<Object>>()) return object->Get() ? Read(object->Get()) : Value();
    const TypeRecord* ownerType = TypeRecord::Of(owner);
    const void* start = ownerType && ownerType->inside ? ownerType->inside(owner) : nullptr;
    if (!start) return {};
    return compute ? compute(start, *this) : type->get(static_cast<const char*>(start) + offset);
}
void Member::Write(Object* target, const Value& value) const {
    if (kind == Field)
        type->set(Place(target), value);
    else if (!write)
        throw std::invalid_argument(string(name) + " can't be written");
    else
        write(kind == Property ? setter : method, target, value);
}
} // namespace Engine
