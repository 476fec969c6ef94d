#pragma once
#include "engine/Engine.h"
#include "foundation/MasterTool.h"
#include "ui/phone/Resolution.h"

namespace Tovan::Helper {
// Takes a picture of the running game for each size of screen that it is sold for.
class Screenshoter : public Engine::Component, public MasterTool::IToolProvider {
public:
    using Resolution = Helper::Resolution;
    static const vector<Resolution> DefaultResolutions;
    string path; // the folder for the pictures
    bool useHotkey = false, landscape = false, pauseOnShoot = true;
    bool folderWiseResolution = false; // a folder for each size
    vector<Resolution> resolutions = DefaultResolutions;

    void Shot(); // all of them, one after the other
    bool IsShooting() const { return shooting.IsRunning(); }
    void DoCapture(const Resolution& resolution); // of the screen as it is
    void LoadDefaultResolutions() { resolutions = DefaultResolutions; }
    void ApplyNewResolution();
    void Capture(const string& namePrefix, bool folderWise);
    void OnStart() override;
    int Order() const override { return 20; }
    string Label() const override { return "Pictures"; }
    static void Describe(Engine::TypeBuilder<Screenshoter>& type);

private:
    struct Session;
    Engine::Routine ShootAll();
    Engine::RoutineHandle shooting;
};
} // namespace Tovan::Helper
