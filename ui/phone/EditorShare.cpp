#include "ui/phone/EditorShare.h"

#include "app/FileUtils.h"

namespace Tovan::EditorMock {
using Helper::FileUtils;

void EditorShare::SetData(ShareContent content) {
    data = std::move(content);
    TriggerChanged(65535);
}
void EditorShare::Share(const string& message, const string& imagePath) {
    object->SetActive(true);
    SetData({message, FileUtils::WholeOf(FileUtils::FileToTexture(imagePath))});
}
const vector<string>& EditorShare::BindingFilters() const {
    static const vector<string> filters{"default", "update", "image"};
    return filters;
}
void EditorShare::ShareContent::Describe(TypeBuilder<ShareContent>& type) {
    type.Field("message", &ShareContent::message).Field("image", &ShareContent::image);
}
void EditorShare::Describe(TypeBuilder<EditorShare>& type) {
    type.Base<ProviderComponent>()
        .Property("Data", &EditorShare::Data)
        .Method("Share", &EditorShare::Share)
        .Method("Close", &EditorShare::Close);
}
REGISTER_TYPE(EditorShare);
} // namespace Tovan::EditorMock
