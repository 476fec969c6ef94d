#include "developer/Screenshoter.h"

#include <filesystem>

#include "engine/drawing/Quality.h"
#include "engine/drawing/Window.h"
#include "engine/ui/Canvas.h"
#include "foundation/Logger.h"
#include "ui/widgets/Padinator.h"

using namespace Engine;

namespace Tovan::Helper {
const vector<Screenshoter::Resolution> Screenshoter::DefaultResolutions{
    {"iPhone 4", 640, 960, 320, 480},
    {"iPhone 5", 640, 1136, 320, 568},
    {"iPhone 6", 750, 1334, 375, 667},
    {"iPhone 8+", 1242, 2208, 414, 736},
    {"iPhone X", 1125, 2436, 375, 812},
    {"iPhone Xs Max", 1242, 2688, 414, 896},
    {"iPhone XR ", 828, 1792, 414, 896},
    {"HD", 1080, 1920, 375, 667},
    {"iPad Retina", 1536, 2048, 768, 1024},
    {"iPad Pro 10.5", 1668, 2224, 768, 1024},
    {"iPad Pro 12.9", 2048, 2732, 768, 1024},
    {"iPhone 11 Pro", 1125, 2436, 375, 812},
    {"iPhone 11 Pro Max", 1242, 2688, 414, 896},
};

// The game while its pictures are taken: without the developers' panels, on a screen of another size. However that
// ends, it goes on as it was.
struct Screenshoter::Session {
    Session(Canvas* panels, bool pauses) : panels(panels) {
        if (pauses) Time::SetScale(0);
        if (panels) panels->SetEnabled(false);
        if (notch) notch->object->SetActive(false);
    }
    ~Session() {
        screen = nullptr;
        Screen::Set(size, size.y - safeArea.y - safeArea.height, notchBottom);
        Quality::frameInterval = frameInterval;
        Time::SetScale(scale);
        if (panels) panels->SetEnabled(arePanelsSeen);
        if (notch) notch->object->SetActive(true);
    }
    void Use(const Resolution& resolution) {
        screen = nullptr; // there is room for one beside the game's own
        screen = std::make_unique<Window>(Window::Wish{
            .width = resolution.width, .height = resolution.height, .offscreen = true, .isFine = Quality::Level() > 0});
    }
    const Ref<Canvas> panels;
    const bool arePanelsSeen = panels && panels->IsEnabled();
    const float scale = Time::Scale();
    const Vec2 size = Screen::Size();
    const Rect safeArea = Screen::SafeArea();
    const float notchBottom = safeArea.y - Screen::banner;
    const int frameInterval = Quality::frameInterval;
    const Ref<UI::iPhoneX> notch = FindFirst<UI::iPhoneX>();
    std::unique_ptr<Window> screen;
};

void Screenshoter::OnStart() {
    if (resolutions.empty()) LoadDefaultResolutions();
}
void Screenshoter::Shot() {
    if (IsShooting()) return;
    if (path.empty()) return Logger::Error<Screenshoter>(this, "Select Path ");
    std::error_code error;
    std::filesystem::create_directories(path, error);
    if (!std::filesystem::is_directory(path, error)) return Logger::Error<Screenshoter>(this, "Invalid Path ");
    if (folderWiseResolution)
        for (const Resolution& resolution : resolutions)
            std::filesystem::create_directories(std::filesystem::path(path) / resolution.name);
    shooting = StartRoutine(ShootAll());
}
Routine Screenshoter::ShootAll() {
    constexpr int never = 1 << 30; // no frame is drawn but the one that is kept
    Session session(object->GetAbove<Canvas>(), pauseOnShoot);
    for (std::size_t i = 0; i < resolutions.size(); ++i) {
        const Resolution resolution = resolutions[i];
        Logger::Log<Screenshoter>("Capture {0}/{1} {2}", i + 1, resolutions.size(), resolution.ToText());
        Logger::Log<Screenshoter>("Screenshoter Apply Resolution {0} ({1}x{2})", resolution.name, resolution.width,
                                  resolution.height);
        session.Use(resolution);
        Quality::frameInterval = never;
        co_await Engine::Frames(4);
        ApplyNewResolution();
        co_await Engine::Frames(2);
        Quality::frameInterval = 1;
        co_await EndOfFrame();
        Capture(resolution.name, folderWiseResolution);
        Quality::frameInterval = never;
        co_await RealSeconds(0.5f);
    }
}
void Screenshoter::DoCapture(const Resolution& resolution) {
    Logger::Log<Screenshoter>("Capture {0}", resolution.ToText());
    ApplyNewResolution();
    Capture(resolution.name, false);
}
void Screenshoter::ApplyNewResolution() {
    for (auto* handler : FindAll<IResolutionChangedHandler>()) {
        auto& part = dynamic_cast<Component&>(*handler);
        Logger::Log<Screenshoter>("{0} ({1}) Apply new resolution", part.object->name, part.Type().fullName);
        handler->ApplyNewResolution();
    }
}
void Screenshoter::Capture(const string& namePrefix, bool folderWise) {
    if (!Window::now) return Logger::Error<Screenshoter>(this, "there is no window to take a picture of");
    // The game may be at another date; the same minute played again would replace its pictures.
    string name = "Screenshot " + FormatDate(SystemClock().LocalTicks(), "yyyy-MM-dd HHmmss") + ".png";
    auto file = std::filesystem::path(path) / (folderWise ? namePrefix + "/" + name : namePrefix + " " + name);
    Window::now->Capture(file.string());
    Logger::Log<Screenshoter>("<color=green>Screenshot saved to {0}</color>", std::filesystem::absolute(file).string());
}

void Screenshoter::Describe(TypeBuilder<Screenshoter>& type) {
    type.Base<Component>()
        .Base<MasterTool::IToolProvider>()
        .Field("useHotkey", &Screenshoter::useHotkey)
        .Field("landscape", &Screenshoter::landscape)
        .Field("pauseOnShoot", &Screenshoter::pauseOnShoot)
        .Field("path", &Screenshoter::path)
        .Field("folderWiseResolution", &Screenshoter::folderWiseResolution)
        .Field("resolutions", &Screenshoter::resolutions)
        .Method("Shot", &Screenshoter::Shot)
        .Mark(MasterTool::MethodAttribute{"", "All sizes", 1})
        .Method("LoadDefaultResolutions", &Screenshoter::LoadDefaultResolutions)
        .Mark(MasterTool::MethodAttribute{"", "Load Default Resolutions", 2})
        .Method("ApplyNewResolution", &Screenshoter::ApplyNewResolution)
        .Mark(MasterTool::MethodAttribute{"", "Apply Resolution", 3});
}
REGISTER_TYPE(Screenshoter);
} // namespace Tovan::Helper
