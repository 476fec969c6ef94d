#include "ui/phone/EditorAd.h"

#include "app/FileUtils.h"
#include "engine/input/Input.h"
#include "foundation/Logger.h"
#include "ui/phone/Fade.h"
#include "ui/phone/Flickr.h"

namespace Tovan::EditorMock {
void EditorAd::Show(Callback whenComplete, Callback whenNotComplete) {
    End(notComplete); // one that is still on the screen
    complete = std::move(whenComplete);
    notComplete = std::move(whenNotComplete);
    progress = 0;
    object->SetActive(true);
    if (Ref<Texture> picture = Flickr::Current()) {
        Logger::Log<EditorAd>("Flickr Texture {0}, {1}", picture->width, picture->height);
        sprite = Helper::FileUtils::WholeOf(picture);
    }
    Fade(*canvasGroup, 1, fadeDuration).OnComplete([this] { Run(); });
    TriggerChanged(255);
    DownloadNewImage();
}
void EditorAd::Run() {
    auto show = [this](float share) {
        progress = share;
        TriggerChanged(255);
    };
    TweenValue<float>(
        *this, [] { return 0.f; }, show, 1, adDuration)
        .SetEase(Ease::Linear)
        .SetRealTime()
        .OnComplete([this] { End(complete); });
}
void EditorAd::End(Callback& outcome) {
    Callback answer = std::move(outcome);
    complete = notComplete = nullptr;
    KillTweens(*object);
    object->SetActive(false);
    if (answer) answer();
}
void EditorAd::OnUpdate() {
    if (escapable && Input::KeyUp(keyBack)) OnClickInterrupt();
}
void EditorAd::DownloadNewImage() {
    Flickr::Download(imageTags);
}
bool EditorAd::HasTarget() const {
    return Flickr::HasService();
}
void EditorAd::Describe(TypeBuilder<EditorAd>& type) {
    type.Base<ProviderComponent>()
        .Base<MasterTool::IToolProvider>()
        .Field("escapable", &EditorAd::escapable)
        .Field("fadeDuration", &EditorAd::fadeDuration)
        .Field("adDuration", &EditorAd::adDuration)
        .Field("imageTags", &EditorAd::imageTags)
        .Field("Sprite", &EditorAd::sprite)
        .Property("Progress", &EditorAd::Progress)
        .Method("DownloadNewImage", &EditorAd::DownloadNewImage)
        .Mark(MasterTool::MethodAttribute{"", "Download New Image"})
        .Method("OnClickInterrupt", &EditorAd::OnClickInterrupt)
        .Method("OnClickFinish", &EditorAd::OnClickFinish);
}
REGISTER_TYPE(EditorAd);
} // namespace Tovan::EditorMock
