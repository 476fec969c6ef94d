#pragma once
#include <map>

#include "platform/Platform.h"

namespace Platform {
struct IPreferences;
struct IFolders;
struct IFiles;
struct IDevice;
struct IReview;
struct INative;
struct IScreen;
struct IPurchasing;
struct IAds;
struct IGeneralAnalytics;
struct IGameAnalytics;
struct IAttribution;
struct IRemoteValues;
struct IHttp;
struct ITimeSource;
struct IMail;
struct IDelays;

struct Options {
    Path data;             // the game's own folder; empty: where the system keeps such data
    bool scripted = false; // every answer comes on the main thread, a fixed number of frames later
    std::map<string, string, std::less<>> settings; // addresses, keys and names that belong to a build, not to the code
};

// All that the game reaches outside itself. The program makes one at its start, over local stand-ins for other
// companies' services; a test replaces single ones. One at a time:
//     Platform::Services::now->preferences->GetInt("__launch_count__", 0)
struct Services {
    explicit Services(Options options = {});
    ~Services();
    Services(const Services&) = delete;
    static inline Services* now = nullptr;

    string Setting(string_view name, string_view otherwise = {}) const;

    Options options;
    std::shared_ptr<IDelays> delays; // first made, last gone: the others let it call them back
    std::shared_ptr<IFiles> files;
    std::shared_ptr<IFolders> folders;
    std::shared_ptr<IPreferences> preferences;
    std::shared_ptr<IDevice> device;
    std::shared_ptr<IReview> review;
    std::shared_ptr<INative> native;
    std::shared_ptr<IScreen> screen; // none until the game offers one
    std::shared_ptr<IPurchasing> purchasing;
    std::shared_ptr<IAds> ads;
    std::shared_ptr<IGeneralAnalytics> generalAnalytics;
    std::shared_ptr<IGameAnalytics> gameAnalytics;
    std::shared_ptr<IAttribution> attribution;
    std::shared_ptr<IRemoteValues> remoteValues;
    std::shared_ptr<IHttp> http;
    vector<std::shared_ptr<ITimeSource>> timeSources; // in the order of asking; none where a build lacks one
    std::shared_ptr<IMail> mail;
};
} // namespace Platform
