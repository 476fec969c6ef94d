#include "app/storage/PersistentData.h"

#include "engine/objects/Log.h"

namespace Tovan {
namespace {
constexpr int deepestNode = 64;
constexpr std::size_t mostEntries = 1'000'000; // of one node; a save has some hundred
} // namespace

const PersistentData::Entry* PersistentData::Find(string_view key) const {
    auto entry = entries.find(key);
    return entry == entries.end() ? nullptr : &entry->second;
}
PersistentData::Entry& PersistentData::Put(string_view key) {
    auto entry = entries.find(key);
    return entry == entries.end() ? entries[string(key)] : entry->second;
}
bool PersistentData::TryGetValue(string_view key, SavedValue& value) const {
    const Entry* entry = Find(key);
    if (entry) value = entry->node.empty() ? entry->value : SavedValue(entry->node.front());
    return entry;
}
void PersistentData::Set(string_view key, PersistentData node) {
    Entry& entry = Put(key);
    entry.value = {};
    entry.node.assign(1, std::move(node));
}
PersistentData& PersistentData::Node(string_view key) {
    Entry& entry = Put(key);
    if (entry.node.empty()) {
        if (entry.value.Kind() != SaveKind::None && !salvaged)
            throw std::invalid_argument("\"" + string(key) + "\" holds a value, not a node");
        entry = {{}, vector<PersistentData>(1)};
    }
    return entry.node.front();
}
const PersistentData* PersistentData::FindNode(string_view key) const {
    const Entry* entry = Find(key);
    return entry && !entry->node.empty() ? &entry->node.front() : nullptr;
}
PersistentData* PersistentData::FindNode(string_view key) {
    return const_cast<PersistentData*>(std::as_const(*this).FindNode(key));
}
void PersistentData::Remove(string_view key) {
    auto entry = entries.find(key);
    if (entry != entries.end()) entries.erase(entry);
}
void PersistentData::ClearMaintainChildren() {
    std::erase_if(entries, [](auto& each) { return each.second.node.empty(); });
    for (auto& [key, entry] : entries) entry.node.front().ClearMaintainChildren();
}
vector<string> PersistentData::Keys() const {
    vector<string> keys;
    for (auto& [key, entry] : entries) keys.push_back(key);
    return keys;
}

void PersistentData::Store(IDataPersistent& target, bool root) {
    target.SavePersistentData(root ? *this : Node(target.Key()));
}
void PersistentData::Load(IDataPersistent& target, bool root) {
    target.LoadPersistentData(root ? *this : Node(target.Key()));
}
void PersistentData::Store(string_view key, IDataPersistent& target) {
    PersistentData node;
    target.SavePersistentData(node);
    Set(key, std::move(node));
}
void PersistentData::Load(string_view key, IDataPersistent& target) {
    if (PersistentData* node = FindNode(key)) target.LoadPersistentData(*node);
}

// Each entry says how long it is, so that a damaged one can be passed over.
void PersistentData::Write(SaveWriter& writer) const {
    writer.Mark(SaveKind::Node);
    writer.Length(entries.size());
    for (auto& [key, entry] : entries) {
        writer.Text(key);
        std::size_t start = writer.bytes.size();
        writer.Length(0);
        if (entry.node.empty())
            writer.bytes += entry.value.Bytes();
        else
            entry.node.front().Write(writer);
        auto length = std::uint32_t(writer.bytes.size() - start - sizeof(std::uint32_t));
        std::memcpy(writer.bytes.data() + start, &length, sizeof length);
    }
}
void PersistentData::Read(SaveReader& reader) {
    entries.clear();
    ReadEntries(reader, 0);
}
void PersistentData::ReadEntries(SaveReader& reader, int depth) {
    if (depth > deepestNode) throw std::length_error("a save with too many levels");
    reader.Expect(SaveKind::Node);
    auto count = reader.Bits<std::uint32_t>();
    if (count > mostEntries) throw std::length_error("a node with too many entries");
    for (; count > 0; --count) {
        string key(reader.Text());
        SaveReader inner(reader.Text());
        Entry entry;
        try {
            if (!inner.rest.empty() && inner.rest[0] == char(SaveKind::Node)) {
                PersistentData& node = entry.node.emplace_back();
                node.salvaged = salvaged;
                node.ReadEntries(inner, depth + 1);
            } else
                inner.Value(entry.value);
            if (!inner.rest.empty()) throw std::length_error("a value with something behind it");
        } catch (const std::exception& error) {
            if (!salvaged) throw;
            Complain(key, error.what());
            if (entry.node.empty()) continue; // of a node stays what was read
        }
        entries[std::move(key)] = std::move(entry);
    }
}
void PersistentData::Salvage(string_view bytes) {
    entries.clear();
    salvaged = true;
    SaveReader reader(bytes);
    try {
        ReadEntries(reader, 0);
    } catch (const std::exception& error) {
        Complain("the end", error.what());
    }
}
void PersistentData::Complain(string_view key, const char* error) {
    Engine::Log(Engine::LogLevel::Error, "[DataStorage] \"" + string(key) + "\" is damaged: " + error);
}
} // namespace Tovan
