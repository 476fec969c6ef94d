#include <fstream>
#include <set>

#include "developer/DebugCanvas.h"
#include "developer/Screenshoter.h"
#include "engine/drawing/Quality.h"
#include "engine/drawing/Raster.h"
#include "engine/drawing/Window.h"
#include "engine/ui/Canvas.h"
#include "tests/support/TestGame.h"

using Tovan::Helper::Screenshoter;

static Engine::Pixels Read(const std::filesystem::path& file) {
    std::ifstream stream(file, std::ios::binary);
    return Engine::DecodePicture(std::string(std::istreambuf_iterator<char>(stream), {}));
}
static std::vector<std::filesystem::path> Files(const TestFolder& folder) {
    std::vector<std::filesystem::path> files;
    for (auto& entry : std::filesystem::recursive_directory_iterator(folder.folder))
        if (entry.is_regular_file()) files.push_back(entry.path());
    std::ranges::sort(files);
    return files;
}
static Screenshoter& OpenCamera(const TestFolder& folder) {
    DebugCanvas::Open().Show();
    auto& camera = *Engine::FindFirst<Screenshoter>();
    camera.path = folder.Path();
    camera.resolutions = {{"small", 90, 160}, {"wide", 200, 150}};
    return camera;
}
static void ExpectAsBefore(Engine::Vec2 size) {
    EXPECT_EQ(Engine::Time::Scale(), 2);
    EXPECT_EQ(Engine::Screen::Size(), size);
    EXPECT_EQ(Engine::Screen::SafeArea().y, 40);
    EXPECT_TRUE(DebugCanvas::Instance->object->Get<Engine::Canvas>()->IsEnabled());
}

TEST(Pictures, ShowTheGameInEachSizeAndLeaveItAsItWas) {
    TestPlayer().Play([](TestGame& game) {
        TestFolder folder;
        Screenshoter& camera = OpenCamera(folder);
        Engine::Screen::Set({540, 960}, 90, 40);
        Engine::Time::SetScale(2);
        for (bool inFolders : {false, true}) {
            camera.folderWiseResolution = inFolders;
            camera.Shot();
            game.Frames(1);
            EXPECT_EQ(Engine::Time::Scale(), 0);
            EXPECT_FALSE(DebugCanvas::Instance->object->Get<Engine::Canvas>()->IsEnabled());
            game.Run(2);
            ExpectAsBefore({540, 960});
        }
        auto files = Files(folder);
        ASSERT_EQ(files.size(), 4);
        EXPECT_TRUE(files[1].string().starts_with(folder.Path("small Screenshot 20"))) << files[1];
        EXPECT_TRUE(files[0].string().starts_with(folder.Path("small/Screenshot 20"))) << files[0];
        for (int i : {0, 1, 2, 3}) {
            Engine::Pixels picture = Read(files[i]);
            EXPECT_EQ(picture.width, camera.resolutions[i / 2].width);
            EXPECT_EQ(picture.height, camera.resolutions[i / 2].height);
            EXPECT_GT(std::set(picture.rgba.begin(), picture.rgba.end()).size(), 50) << "something is to be seen";
        }
    });
}
TEST(Pictures, LeaveTheGameAsItWasHoweverTheyEnd) {
    TestPlayer().Play([](TestGame& game) {
        TestFolder folder;
        Screenshoter& camera = OpenCamera(folder);
        Engine::Screen::Set({540, 960}, 90, 40);
        Engine::Time::SetScale(2);
        camera.Shot();
        game.Frames(3);
        DebugCanvas::Instance->Hide(); // in the middle of it
        game.Frames(1);
        ExpectAsBefore({540, 960});
        DebugCanvas::Instance->Show();

        camera.Shot();
        std::filesystem::remove_all(folder.folder); // nothing can be written there any more
        game.Run(1);
        ExpectAsBefore({540, 960});
        camera.path = "/dev/null/pictures";
        camera.Shot();
        camera.path = "";
        camera.Shot();
        camera.Capture("now", false); // without a window
        EXPECT_EQ(game.errors.size(), 4);
        game.errors.clear();
    });
}
TEST(Pictures, AreTakenBesideAnOpenWindow) {
    TestPlayer().Play([](TestGame& game) {
        TestFolder folder;
        Engine::Window window({.width = 60, .height = 100, .offscreen = true});
        for (int i = 0; i < 100; ++i) Engine::Quality::Took(1); // every second frame is left out
        Screenshoter& camera = OpenCamera(folder);
        for (int frames : {121, 120}) { // from an even frame and from an odd one
            camera.Shot();
            for (int i = 0; i < frames; ++i) {
                game.Frames(1);
                window.Show();
            }
            EXPECT_EQ(Engine::Window::now, &window);
            EXPECT_EQ(Engine::Screen::Size(), Engine::Vec2(60, 100));
            EXPECT_EQ(window.Read().width, 60);
            auto files = Files(folder);
            ASSERT_EQ(files.size(), 2);
            Engine::Pixels picture = Read(files[1]);
            EXPECT_EQ(picture.width, 200);
            EXPECT_GT(std::set(picture.rgba.begin(), picture.rgba.end()).size(), 50) << "something is to be seen";
            for (auto& file : files) std::filesystem::remove(file);
        }
        camera.Shot();
        game.Frames(2); // and the window is closed, and the game with it
    });
}
