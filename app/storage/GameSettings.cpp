#include "app/storage/GameSettings.h"

#include "app/FileUtils.h"

namespace Tovan {
template <class Storage> static Storage& TheOne() {
    static std::unique_ptr<Storage> instance;
    Platform::Path path = Helper::FileUtils::GetDocumentPath(Storage::FileName);
    if (!instance || instance->Path() != path) instance = std::make_unique<Storage>(path);
    return *instance;
}
BinaryDataStorage& BinaryDataStorage::Instance() {
    return TheOne<BinaryDataStorage>();
}
JsonDataStorage& JsonDataStorage::Instance() {
    return TheOne<JsonDataStorage>();
}
BsonDataStorage& BsonDataStorage::Instance() {
    return TheOne<BsonDataStorage>();
}
SettingsDataStorage& SettingsDataStorage::Instance() {
    return TheOne<SettingsDataStorage>();
}
} // namespace Tovan
