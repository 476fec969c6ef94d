// How names in designer data find their objects and operations.
#include <algorithm>
#include <charconv>

#include "engine/assets/TreeReader.h"
#include "engine/objects/World.h"

namespace Engine {
// ---- nearest objects ----
static bool Fits(const SceneObject* object, string_view path) {
    for (; object; object = object->parent) {
        auto slash = path.rfind('/');
        if (object->name != (slash == path.npos ? path : path.substr(slash + 1))) return false;
        if (slash == path.npos) return true;
        path = path.substr(0, slash);
    }
    return false;
}
// Looks below an object, but not again below the child that was searched before.
static void FindBelow(SceneObject& object, string_view path, const SceneObject* searched, vector<SceneObject*>& found) {
    if (object.IsDying()) return;
    if (Fits(&object, path)) found.push_back(&object);
    for (auto& child : object.children)
        if (child.get() != searched) FindBelow(*child, path, nullptr, found);
}
static SceneObject* FindPiece(SceneObject& object, string_view name) {
    for (auto& part : object.components)
        if (SceneObject* piece = part->Piece(name)) return piece;
    for (std::size_t i = 0; i < object.children.size(); ++i)
        if (SceneObject* piece = FindPiece(*object.children[i], name)) return piece;
    return nullptr;
}
static SceneObject* FindPieceNear(SceneObject& from, string_view path) {
    auto slash = path.rfind('/');
    if (slash != path.npos) {
        SceneObject* owner = FindNear(from, path.substr(0, slash));
        return owner ? FindPiece(*owner, path.substr(slash + 1)) : nullptr;
    }
    for (SceneObject* scope = &from; scope && scope->transform; scope = scope->parent)
        if (SceneObject* piece = FindPiece(*scope, path)) return piece;
    return nullptr;
}
SceneObject* FindNear(SceneObject& from, string_view path, bool* several) {
    const SceneObject* searched = nullptr;
    for (SceneObject* scope = &from; scope; scope = scope->parent) {
        vector<SceneObject*> found;
        FindBelow(*scope, path, searched, found);
        if (several) *several = found.size() > 1;
        if (!found.empty()) return found.front();
        searched = scope;
    }
    return nullptr;
}

// ---- calls ----
static Value Argument(SceneObject& from, string_view text, const TypeRecord& wanted) {
    if (&wanted == &RecordOf<string>()) return string(text);
    if (wanted.shape == TypeRecord::Reference) {
        SceneObject* named = FindNear(from, text);
        Object* serving = named ? Serving(wanted, *named) : nullptr;
        return serving ? Value(serving) : Value();
    }
    Node node{.kind = Node::Text, .number = 0, .key = {}, .text = string(text), .items = {}};
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), node.number);
    if (text == "true" || text == "false") {
        node.kind = Node::Flag;
        node.number = text == "true";
    } else if (error == std::errc() && end == text.data() + text.size())
        node.kind = Node::Number;
    return wanted.read ? wanted.read(node) : Value();
}
static vector<string_view> Separate(string_view given, std::size_t count) { // the last one may hold commas
    vector<string_view> parts;
    while (parts.size() + 1 < count && given.find(',') != given.npos) {
        parts.push_back(given.substr(0, given.find(',')));
        given.remove_prefix(parts.back().size() + 1);
        given.remove_prefix(std::min(given.find_first_not_of(' '), given.size()));
    }
    parts.push_back(given);
    return parts;
}
static bool ReadArguments(SceneObject& from, string_view given, SceneCall& call, string* misfit) {
    const auto& wanted = call.operation->parameters;
    vector<string_view> parts = Separate(given, wanted.size());
    string problem;
    if (parts.size() != wanted.size())
        problem = "takes " + std::to_string(wanted.size()) + " values, not " + std::to_string(parts.size());
    for (std::size_t i = 0; i < parts.size() && problem.empty(); ++i) {
        call.constants.push_back(Argument(from, parts[i], *wanted[i]));
        if (!call.constants.back().IsNone()) continue;
        if (wanted[i]->shape == TypeRecord::Reference) return false; // may be there later
        problem = "\"" + string(parts[i]) + "\" is no " + wanted[i]->fullName;
    }
    if (!problem.empty()) call.constants.clear();
    if (misfit) *misfit = problem;
    return true;
}
// Of several operations with one name, that which takes so many values; else one that takes any, if some are given.
static const Member* OperationOf(const TypeRecord& part, string_view name, std::ptrdiff_t values) {
    const Member* first = part.Find(name, Member::Operation);
    for (const TypeRecord* type = &part; first && type; type = type->base)
        for (const Member& member : type->members)
            if (member.kind == Member::Operation && member.name == name) {
                if (std::ssize(member.parameters) == values) return &member;
                if (values > 0 && first->parameters.empty()) first = &member;
            }
    return first;
}
bool FindCall(SceneObject& from, string_view text, SceneCall& call, string* misfit) {
    auto bracket = text.find('(');
    string_view name = text.substr(0, bracket), owner;
    if (auto dot = name.rfind('.'); dot != name.npos) {
        owner = name.substr(0, dot);
        name = name.substr(dot + 1);
    }
    string_view given = bracket == text.npos ? "" : text.substr(bracket + 1, text.find_last_of(')') - bracket - 1);
    std::ptrdiff_t values = given.empty() ? 0 : 1 + std::ranges::count(given, ',');
    SceneObject* start = owner.empty() ? &from : FindNear(from, owner);
    for (SceneObject* object = start; object; object = owner.empty() ? object->parent : nullptr)
        for (auto& part : object->components) {
            const Member* operation = OperationOf(part->Type(), name, values);
            if (!operation) continue;
            call.target = part.get();
            call.operation = operation;
            if (given.empty() && (bracket == text.npos || operation->parameters.empty())) return true;
            return ReadArguments(from, given, call, misfit);
        }
    return false;
}

// ---- references of a file ----
void TreeReader::CloseCalls(Open& open, SceneObject& top) {
    auto& calls = static_cast<SceneCalls*>(open.place)->calls;
    vector<const Node*> texts;
    if (open.node->Is(Node::Text))
        texts.push_back(open.node);
    else
        for (const Node& item : open.node->items) texts.push_back(&item);
    for (const Node* text : texts) {
        SceneCall call;
        string misfit;
        if (!FindCall(*open.from, text->text, call, &misfit)) {
            if (!LeaveOpen(open, *text, top)) Complain("nobody has " + text->ToText());
        } else if (misfit.empty())
            calls.push_back(std::move(call));
        else
            Complain(text->ToText() + ": " + misfit);
    }
}
bool TreeReader::LeaveOpen(const Open& open, const Node& name, SceneObject& top) {
    if (open.trail.size() != 2) return false;
    const Step& field = open.trail[1];
    LooseEnds::End end{open.part, string(field.key), name.text, Where(), field.entry};
    auto* ends = top.Get<LooseEnds>();
    if (!ends) {
        ends = static_cast<LooseEnds*>(top.Adopt(std::make_unique<LooseEnds>(), RecordOf<LooseEnds>()));
        std::rotate(top.components.begin() + 1, top.components.end() - 1, top.components.end()); // before all others
    }
    ends->ends.push_back(std::move(end));
    return true;
}
void TreeReader::Close(Open& open, SceneObject& top) {
    trail = open.trail;
    current = open.from;
    if (open.type->shape == TypeRecord::Calls) return CloseCalls(open, top);
    bool several = false;
    SceneObject* target = FindNear(*open.from, open.node->text, &several);
    if (several) Complain("several objects are as near as each other: " + open.node->ToText());
    if (!target) target = FindPieceNear(*open.from, open.node->text);
    if (!target) {
        if (!LeaveOpen(open, *open.node, top)) Complain("no object " + open.node->ToText());
    } else if (!Point(*open.type, open.place, *target))
        Complain(open.node->ToText() + " is no " + open.type->element->fullName);
}
void TreeReader::Resolve(vector<std::unique_ptr<SceneObject>>& tops) {
    SceneObject stage; // objects of one file find each other
    for (auto& top : tops) {
        top->parent = &stage;
        stage.children.push_back(std::move(top));
    }
    auto topOf = [&stage](SceneObject* object) {
        while (object && object->parent != &stage) object = object->parent;
        return object;
    };
    for (std::size_t i = 0; i < afterwards.size(); ++i) {
        current = afterwards[i].first;
        trail.clear();
        afterwards[i].second(); // may add references
    }
    for (std::size_t i = 0; i < references.size(); ++i) {
        Open open = references[i];
        Close(open, *topOf(open.from));
    }
    references.clear();
    for (std::size_t i = 0; i < tops.size(); ++i) {
        tops[i] = std::move(stage.children[i]);
        tops[i]->parent = nullptr;
    }
    stage.children.clear();
}

// ---- what is found later ----
void LooseEnds::End::Describe(TypeBuilder<End>& type) {
    type.Field("part", &End::part)
        .Field("field", &End::field)
        .Field("wanted", &End::wanted)
        .Field("where", &End::where)
        .Field("index", &End::index);
}
void LooseEnds::Describe(TypeBuilder<LooseEnds>& type) {
    type.Base<Component>().Field("ends", &LooseEnds::ends);
}
REGISTER_TYPE(LooseEnds);

void LooseEnds::OnCreate() {
    for (const End& end : ends) {
        if (!end.part) continue;
        const Member* field = end.part->Type().Find(end.field, Member::Field);
        void* place = field->Place(end.part.Get());
        const TypeRecord* type = field->type;
        if (type->shape == TypeRecord::Calls) {
            SceneCall call;
            string misfit;
            bool isThere = FindCall(*end.part->object, end.wanted, call, &misfit);
            if (isThere && misfit.empty())
                static_cast<SceneCalls*>(place)->calls.push_back(std::move(call));
            else if (isThere)
                Log(LogLevel::Error, end.where + "\"" + end.wanted + "\": " + misfit, this);
            else
                Log(LogLevel::Error, end.where + "nobody has \"" + end.wanted + "\"", this);
            continue;
        }
        if (end.index >= 0) {
            place = type->at(place, std::size_t(end.index));
            type = type->element;
        }
        SceneObject* target = FindNear(*end.part->object, end.wanted);
        Object* serving = target ? Serving(*type, *target) : nullptr;
        if (serving)
            type->refer(place, serving);
        else
            Log(LogLevel::Error, end.where + "no object \"" + end.wanted + "\"", this);
    }
}
} // namespace Engine
