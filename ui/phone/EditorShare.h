#pragma once
#include "engine/drawing/Pictures.h"
#include "ui/binding/Providers.h"

namespace Tovan::EditorMock {
// What the phone shows before something goes to other apps. From here nothing does.
class EditorShare : public ProviderComponent {
public:
    struct ShareContent {
        string message;
        Ref<Sprite> image; // may be none
        static void Describe(TypeBuilder<ShareContent>& type);
    };
    const ShareContent& Data() const { return data; }
    void SetData(ShareContent content);
    void Share(const string& message, const string& imagePath);
    void Close() { object->SetActive(false); }

    const TypeRecord* GetDataType() const override { return &RecordOf<ShareContent>(); }
    Value GetData() override { return data; }
    const vector<string>& BindingFilters() const override;
    static void Describe(TypeBuilder<EditorShare>& type);

private:
    ShareContent data;
};
} // namespace Tovan::EditorMock
