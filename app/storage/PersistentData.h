#pragma once
#include <map>

#include "app/storage/SavedValue.h"

namespace Tovan {
struct IDataPersistent;

// A node of a save: values of any kind under text keys, and further nodes. It keeps copies: who changes a list after
// storing it stores it again.
class PersistentData {
public:
    bool TryGetValue(string_view key, SavedValue& value) const;
    template <class T> bool TryGet(string_view key, T& value) const {
        const Entry* entry = Find(key);
        value = entry ? Convert<T>(key, *entry, T{}) : T{};
        return entry;
    }
    // A missing key gives the default. One that holds something else throws; in a tree that was read from a file it
    // gives the default with an error line, as one wrong value is less than a lost game.
    template <class T> T Get(string_view key, T defaultValue = {}) const {
        const Entry* entry = Find(key);
        return entry ? Convert<T>(key, *entry, std::move(defaultValue)) : defaultValue;
    }
    string Get(string_view key, const char* defaultValue) const { return Get<string>(key, defaultValue); }
    template <class T> void Set(string_view key, const T& value) { Put(key) = {SavedValue(value), {}}; }
    void Set(string_view key, PersistentData node);

    template <class T = PersistentData> T& GetOrCreate(string_view key) {
        static_assert(std::is_same_v<T, PersistentData>, "only nodes are made by asking for them");
        return Node(key);
    }
    PersistentData* FindNode(string_view key); // none if the key holds no node
    const PersistentData* FindNode(string_view key) const;

    bool ContainsKey(string_view key) const { return Find(key); }
    void Remove(string_view key);
    void Clear() { entries.clear(); }
    void ClearMaintainChildren(); // empties the tree but keeps its shape
    vector<string> Keys() const;
    bool IsEmpty() const { return entries.empty(); }
    bool operator==(const PersistentData& other) const { return entries == other.entries; }

    // As this node itself (root), or as its child under the target's key: an existing child keeps what the target no
    // longer writes.
    void Store(IDataPersistent& target, bool root);
    void Load(IDataPersistent& target, bool root);
    // A new node replaces what lay under the key; a missing one is not read.
    void Store(string_view key, IDataPersistent& target);
    void Load(string_view key, IDataPersistent& target);

    // The place is 0 for the whole, and below it a sum of the keys that lead there.
    void Write(SaveWriter& writer, std::uint64_t place) const;
    void Read(SaveReader& reader);
    void Salvage(string_view bytes); // what still reads of a damaged file

private:
    struct Entry {
        SavedValue value;
        vector<PersistentData> node; // the one node, if the value is one
        bool operator==(const Entry&) const = default;
    };
    const Entry* Find(string_view key) const;
    Entry& Put(string_view key);
    PersistentData& Node(string_view key);
    void ReadEntries(SaveReader& reader, int depth);
    int SalvageEntries(string_view bytes, int depth, std::uint64_t place, bool isChecked);
    static void Complain(string_view key, const char* error);
    template <class T> T Convert(string_view key, const Entry& entry, T defaultValue) const {
        try {
            if (entry.node.empty()) return entry.value.template As<T>(isFromFile);
            if constexpr (std::is_same_v<T, PersistentData>) return entry.node.front();
            throw std::invalid_argument("a node is no value");
        } catch (const std::exception& error) {
            if (!isFromFile) throw;
            Complain(key, error.what());
            return defaultValue;
        }
    }
    std::map<string, Entry, std::less<>> entries;
    bool isFromFile = false;
};

// What saves itself into a node.
struct IDataPersistent {
    virtual ~IDataPersistent() = default;
    virtual string Key() const = 0;
    virtual void SavePersistentData(PersistentData& data) = 0;
    virtual void LoadPersistentData(PersistentData& data) = 0;
};

// Lists of objects, one node each.
namespace PersistentDataHelper {
inline vector<PersistentData> ReadList(const PersistentData& data, string_view listKey) {
    return data.Get<vector<PersistentData>>(listKey);
}
template <class Call> void LoadList(const PersistentData& data, string_view listKey, Call onData) {
    for (PersistentData& node : ReadList(data, listKey)) onData(node);
}
template <class T>
requires std::is_base_of_v<IDataPersistent, T>
void LoadList(const PersistentData& data, string_view listKey, const vector<T*>& list) { // pairs, in order
    auto nodes = ReadList(data, listKey);
    for (std::size_t i = 0; i < std::min(nodes.size(), list.size()); ++i) list[i]->LoadPersistentData(nodes[i]);
}
template <class T> void SaveList(PersistentData& data, string_view listKey, const vector<T*>& list) {
    vector<PersistentData> nodes(list.size());
    for (std::size_t i = 0; i < list.size(); ++i) list[i]->SavePersistentData(nodes[i]);
    data.Set(listKey, nodes);
}
} // namespace PersistentDataHelper
} // namespace Tovan
