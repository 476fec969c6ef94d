#include "app/storage/GameSettings.h"

#include "app/FileUtils.h"

namespace Tovan {
BinaryDataStorage& BinaryDataStorage::Instance() {
    static std::unique_ptr<BinaryDataStorage> instance;
    Platform::Path path = Helper::FileUtils::GetDocumentPath(FileName);
    if (!instance || instance->Path() != path)
        instance = std::make_unique<BinaryDataStorage>(path, std::make_shared<BinarySerializer>());
    return *instance;
}
} // namespace Tovan
