#pragma once
#include "app/storage/SavedValue.h"

namespace Tovan {
struct ISerializer {
    virtual ~ISerializer() = default;
    virtual string Serialize(SavedValue data) const = 0;
    virtual SavedValue Deserialize(string_view file) const = 0; // throws on anything that isn't whole
};

// The file reads, but its checksum is wrong: what still lies in it.
struct DamagedFile : std::runtime_error {
    explicit DamagedFile(string_view content) : runtime_error("the checksum is wrong"), content(content) {}
    string content;
};

// The form that players' saves have: exact types and bits behind a checksum.
struct BinarySerializer : ISerializer {
    string Serialize(SavedValue data) const override;
    SavedValue Deserialize(string_view file) const override;
};
// Texts for inspection and for tools. Plain numbers come back as 64-bit ones.
struct JsonSerializer : ISerializer {
    string Serialize(SavedValue data) const override;
    SavedValue Deserialize(string_view file) const override;
};
struct BsonSerializer : ISerializer {
    string Serialize(SavedValue data) const override;
    SavedValue Deserialize(string_view file) const override;
};
} // namespace Tovan
