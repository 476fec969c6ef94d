#pragma once
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace Engine {
class Camera;
struct Pixels;
struct RenderTexture;

// The game's window, and all that draws into it. Without one the game runs headless: nothing is drawn, and nothing is
// computed that only a picture needs. Made after the World and gone before it. An offscreen one may be made while
// another is open: it then is what the game draws on, and the other one rests.
//     while (running) { events(); world.Frame(seconds); window.Show(); }
class Window {
public:
    struct Wish {
        std::string title = "Loamwright";
        int width = 540, height = 960;
        bool offscreen = false;     // pictures without a display
        std::optional<bool> isFine; // smooth edges and soft shadows; not said: where the card can do it
    };
    explicit Window(const Wish& wish); // an exception says what is missing, in words for the player
    ~Window();
    Window(const Window&) = delete;
    void Show();                                  // the frame that was just drawn; also notices another size
    Pixels Read() const;                          // the frame that was just drawn; before Show
    void Capture(std::string_view pngFile);       // the same, into a file
    void Draw();                                  // the frame's own drawing step
    void Shoot(const Camera& camera);             // into its target
    bool Holds(const RenderTexture& drawn) const; // false: nothing was drawn into it yet, or with another quality
    Pixels Read(const RenderTexture& drawn);
    bool DrawsNow() const; // false for frames that are left out
    void Finish();         // waits until the frame's last pixel is there
    int DrawCalls() const; // of the last frame
    static inline Window* now = nullptr;

private:
    struct Parts;
    std::unique_ptr<Parts> parts;
    Window* rests = now;
};
} // namespace Engine
