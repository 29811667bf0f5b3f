/*
 * Runs the game on the desktop, from the setup to the exit code. Run calls Prepare, loads the
 * first scene and then repeats one loop: check the graphics card and the backend, take events, let
 * the world pass a frame, let the script act, present the picture and wait. The rest of the game
 * reaches the clock, the files and the services through global pointers to objects owned here, so
 * these must outlive the world. Without a window, time is simulated and moves only when this code
 * advances it.
 */
#include "app/Program.h"

#include <SDL.h>

#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <utility>

#include "core/ClientBuildConfig.h"
#include "core/config/ContentCheck.h"
#include "core/config/shop/DesktopStoreConfig.h"
#include "core/lifecycle/Lifecycle.h"
#include "core/scene/LayerUtil.h"
#include "device/DesktopAdvertisingId.h"
#include "device/DesktopAttribution.h"
#include "device/DesktopGameService.h"
#include "device/DesktopSocialNetwork.h"
#include "device/DesktopStore.h"
#include "engine/EnumNames.h"
#include "engine/Json.h"
#include "engine/Log.h"
#include "engine/audio/AudioDevice.h"
#include "engine/graphics/Font.h"
#include "engine/graphics/Graphics.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Interface.h"
#include "engine/ui/ScreenReader.h"
#include "engine/ui/Text.h"
#include "gamedb/TransactionDBManager.h"
#include "gamedb/TransactionV1.h"
#include "gamedb/model/Inventory.h"
#include "gamedb/model/Statistics.h"
#include "online/account/GooglePlayConfig.h"
#include "online/ads/OrvexService.h"
#include "online/requests/NimbraService.h"
#include "screens/StoreQuestion.h"
#include "screens/ads/DesktopAds.h"
#include "screens/signins/GameServiceScreen.h"
#include "screens/signins/PassQuestion.h"
#include "ui/CanvasFader.h"
#include "ui/ScreenController.h"

namespace velmora {

using engine::Json;

namespace {

/// The game's first scene.
constexpr const char* kIntro = "intro";
// Must match the step by which NextFrameTime advances the simulated clock, or the world's time and
// the clock would drift apart.
constexpr float kSimulatedFrame = 1 / 60.0f;

/// "pt" of "pt_BR.UTF-8".
std::string SystemLanguage() {
    // A variable set to an empty text counts as not set, and the next one is asked. The name ends
    // at the first "_", "." or "@", so "de" and "de_AT@euro" both give "de".
    for (const char* name : {"LC_ALL", "LC_MESSAGES", "LANG"})
        if (const char* value = std::getenv(name); value && *value)
            return std::string(value, std::strcspn(value, "_.@"));
    return "en";
}

}  // namespace

/// The systems that take part in each frame, and the desktop's versions of a phone's services.
struct Program::Systems {
    struct Devices : engine::FrameSystem {
        void Poll() override {
            input.BeginFrame();
            web.Update();
        }
        engine::Input& input = engine::Input::Current();
        engine::Web& web = engine::Web::Current();
    } devices;
    // Members are destroyed in reverse order, so the services below go before the graphics and the
    // interface.
    engine::Interface interface;
    engine::Graphics graphics;
    ui::StoreQuestions storeQuestions;
    DesktopStore store{[] {
        const auto config = engine::Assets::Load<DesktopStoreConfig>("Config/DesktopStore");
        // If the config can't be loaded, the store has an empty shelf and the game still starts.
        return config ? config->Shelf() : std::vector<StoreProduct>();
    }};
    DesktopAdvertisingId advertisingId;
    DesktopAttribution attribution;
    ui::DesktopAds ads;
    ui::PassQuestions passQuestions;
    ui::GameServiceScreens gameServiceScreens;
    DesktopSocialNetwork socialNetwork;
    DesktopGameService gameService{GooglePlayConfig::Get()->HighestSectorBoard};
};

Program::Program(const CommandLine& commandLine) : commandLine(commandLine) {}

// Also runs after Prepare has failed halfway, when some of these pointers are still empty;
// resetting those does nothing. The files and the clock aren't reset here: as members, they last
// until this body is done, so the save can still be written.
Program::~Program() {
    engine::AudioDevice::Current().SetPaused(true);  // fades out
    // The components that end with the world still use everything else.
    world.reset();
    // A save may still be on its way to the disk, and needs the files until it is there.
    transaction::TransactionDBManager::Instance().SaveNow();
    // The world was given references to these systems in Prepare, so they may go only after it.
    systems.reset();
    assets.reset();
    engine::AudioDevice::Current().Close();
    // The window belongs to SDL and has to be closed before SDL_Quit.
    window.reset();
    SDL_Quit();
}

bool Program::PreparePlatform(std::string& fault) {
    engine::Platform& platform = engine::Platform::Current();
    platform.headless = commandLine.headless;
    platform.version = GAME_VERSION;
    platform.language = commandLine.language.empty() ? SystemLanguage() : commandLine.language;
    platform.assetFolder = FindAssets();
    if (platform.assetFolder.empty()) {
        fault = "The folder \"assets\" is missing. It belongs beside the program.";
        return false;
    }
    // The simulated clock starts at the machine's present time and offset, and then stands still
    // until it is advanced. The pointer "simulated" doesn't own it; elsewhere it also tells
    // whether time is simulated, since it is empty when the game runs with a window.
    if (commandLine.headless) {
        const engine::SystemClock machine;
        auto manual = std::make_unique<engine::ManualClock>(machine.UtcNow());
        manual->SetLocalOffset(machine.LocalOffset(manual->UtcNow()));
        simulated = manual.get();
        clock = std::move(manual);
    } else {
        clock = std::make_unique<engine::SystemClock>(commandLine.timeScale);
    }
    platform.clock = clock.get();
    programStarted = clock->RealSeconds();
    // Without --seed, each start gets other random numbers, taken from the time of day. A seed of
    // 0 counts as given.
    random.Seed(commandLine.seed.value_or(static_cast<uint64_t>(engine::SystemClock().UtcNow().ticks)));
    platform.random = &random;

    auto folder = std::make_unique<engine::FolderFiles>(
        commandLine.dataFolder.empty() ? UsualDataFolder() : commandLine.dataFolder);
    std::optional<std::string> problem = folder->Prepare();
    // A check plays no game, so it prepares the folder but doesn't claim it.
    if (!problem && !commandLine.check) problem = folder->Claim();
    if (problem) fault = *problem;
    files = std::move(folder);
    platform.files = files.get();
    return !problem;
}

bool Program::Prepare(std::string& fault) {
    if (!PreparePlatform(fault)) return false;
    // Any value of --backend, even "off", means that no backend is started here.
    const bool needsOwnBackend = commandLine.backend.empty() && !commandLine.check;
    if (needsOwnBackend) localBackend.Start(files->PathOf("backend"));  // starts while the game loads
    // The script is created only when a file is named, so "script" later tells whether the game is
    // played by one.
    if (!commandLine.scriptFile.empty() && !script.emplace().Load(commandLine.scriptFile, fault))
        return false;
    if (!commandLine.headless) {
        if (!engine::Font::Get(engine::FontWeight::Regular).IsInstalled()) {
            fault = "The font Noto Sans is missing. Please install the package fonts-noto-core.";
            return false;
        }
        engine::Window::Settings look{"Starward Drift"};
        look.icon = engine::Platform::Current().assetFolder + "/pictures/icons/ships/ShipAbove.svg";
        // A script that names a size gets its window in that size from the start; otherwise the
        // default of the settings stands.
        if (const auto size = script ? script->FirstSize() : std::nullopt)
            look.width = size->x, look.height = size->y;
        window = engine::Window::Open(look, fault);
        if (!window) return false;
    }
    if (!commandLine.headless) engine::AudioDevice::Current().Open();  // without a device, the game is silent
    util::LayerUtil::DefineLayers();
    // Created before the systems, since their members read configuration while they are being
    // built.
    assets = std::make_unique<engine::Assets>();
    transaction::TransactionV1::SetBuildHash(pellax::ClientBuildConfigManager::Instance().BuildHash());
    systems = std::make_unique<Systems>();
    world = std::make_unique<engine::World>();
    world->Add(*this);
    world->Add(systems->devices);
    world->Add(systems->store);
    world->Add(systems->advertisingId);
    world->Add(systems->attribution);
    world->Add(systems->graphics);
    world->Add(systems->interface);  // lies over the scene

    // These global pointers don't own what they point to. They hold only as long as "systems"
    // does, which is why the destructor ends the world, whose components use them, first.
    StoreWindow::Current = &systems->storeQuestions;
    PurchaseService::Current = &systems->store;
    AdMediation::Current = &systems->ads;
    InstallAttribution::Current = &systems->attribution;
    // A player who chooses another backend hasn't agreed to have an advertising id.
    if (needsOwnBackend) AdvertisingId::Current = &systems->advertisingId;
    PassWindow::Current = &systems->passQuestions;
    SocialNetwork::Current = &systems->socialNetwork;
    GameServiceWindow::Current = &systems->gameServiceScreens;
    GameService::Current = &systems->gameService;

    engine::Input& input = systems->devices.input;
    // Minimising the window pauses the application, which in turn calls the function added below.
    // A script that calls StayInBackground takes the same path, so sound and frame time behave
    // alike in both cases.
    input.MinimisedChanged.Add<&engine::Application::SetPaused>(&application);
    input.CloseRequested.Add<&engine::Application::RequestClose>(&application);
    application.PauseChanged.Add(&application, [this](bool paused) {
        engine::AudioDevice::Current().SetPaused(paused);
        lastFrame = clock->SinceStart();  // time spent in the background belongs to no frame
    });
    return true;
}

/// Does nothing during the intro, which doesn't need the address: the local backend has that time to start.
void Program::FindBackend() {
    const std::string& scene = world->SceneName();
    // The exchange stands last on purpose: it is reached only after the intro, so the flag isn't
    // set too early. From then on it is true, and the address is looked up once.
    if (scene.empty() || scene == kIntro || std::exchange(knowsBackend, true)) return;
    std::string address = commandLine.backend;
    // May block the game until the backend has answered or its half minute is over. The result is
    // empty when no backend could be started, which then counts the same as "off".
    if (address.empty()) address = localBackend.WaitForAddress();
    if (address == "off") address.clear();
    NimbraService::NimbraURL = OrvexService::OrvexUrl = PilotPass::Backend = address;
}

int Program::Run() {
    std::string fault;
    if (!Prepare(fault)) {
        std::fprintf(stderr, "%s\n", fault.c_str());
        // A player who starts the game from the desktop's menu sees no terminal.
        if (!commandLine.headless && !commandLine.check && commandLine.scriptFile.empty())
            SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_ERROR, "Starward Drift", fault.c_str(), nullptr);
        return 1;
    }
    // Comes after Prepare because the check needs the platform and the assets, but no scene is
    // loaded for it. The exit code is 1 if there is even one fault.
    if (commandLine.check) {
        const ContentReport report = CheckContent();
        std::printf("%s", report.Text().c_str());
        return report.faults.empty() ? 0 : 1;
    }
    // Loaded here once beforehand, so that a broken first scene ends the program with exit code 1
    // instead of leaving it running with nothing to show.
    if (!engine::Assets::Load<engine::SceneFile>(kIntro)) return 1;  // the log says why
    world->LoadScene(kIntro);

    // Set again here, so the time that the setup took isn't part of the first frame.
    lastFrame = clock->SinceStart();
    while (!application.IsQuitting()) {
        const double frameStarted = clock->RealSeconds();
        if (!KeepGraphics(application.NoticeSleep())) return 1;
        localBackend.KeepRunning(frameStarted);
        engine::AudioDevice::Current().ReopenIfLost(frameStarted);
        TakeSystemEvents();
        if (application.IsPaused()) {
            // Waits up to a tenth of a second for an event but leaves it in the queue, where
            // TakeSystemEvents finds it in the next round. So a paused game uses little processor
            // time and still notices at once when its window comes back.
            SDL_WaitEventTimeout(nullptr, 100);
            continue;
        }
        const float passed = NextFrameTime();
        world->Pass(passed);
        // The script acts after the world, so it sees the finished frame. A code from it ends the
        // loop at the next check, after this frame has been presented.
        if (script)
            if (const std::optional<int> code = script->Update(*this, passed)) application.Quit(*code);
        // Without a window, nothing is presented and there is no waiting, so simulated frames
        // follow each other as fast as they can be computed.
        if (!window) continue;
        window->Present();
        if (script) {  // only scripts print them
            const double frameEnded = clock->RealSeconds();
            slowFrames.Add(frameEnded - programStarted, frameEnded - frameStarted);
        }
        WaitForNextFrame(frameStarted);
    }
    return application.ExitCode();
}

void Program::TakeSystemEvents() {
    if (!window) return;
    // While the game is paused, the screen may sleep whatever the game has asked for. SDL is
    // called only when the setting has to change.
    const bool screenMaySleep = application.screenMaySleep || application.IsPaused();
    if (screenMaySleep != (SDL_IsScreenSaverEnabled() == SDL_TRUE))
        screenMaySleep ? SDL_EnableScreenSaver() : SDL_DisableScreenSaver();
    SDL_PumpEvents();  // the window learns its new size here, and this frame must fill it
    // On a dense screen, the window's size in SDL's units differs from its pixels: 1280 x 720
    // units may be 2560 x 1440 pixels. The input gets both, while the canvas counts in pixels.
    int width = 0, height = 0;
    SDL_GetWindowSize(window->Handle(), &width, &height);
    const glm::ivec2 pixels(window->Width(), window->Height());
    systems->devices.input.SetWindowSize(pixels, {width, height});
    engine::Canvas::SetScreenSize(pixels);
    SDL_Event event;
    while (SDL_PollEvent(&event)) {
        systems->devices.input.Take(event);
        engine::AudioDevice::Current().Take(event);
    }
}

/// A reset of the graphics card loses all that lay in its memory, and so does the machine's sleep with some
/// drivers. False when the card can't be used any more.
bool Program::KeepGraphics(bool hasSlept) {
    if (!window) return true;
    // The window is asked again after Renew, because only then is it known whether the renewal has
    // worked.
    if (hasSlept || window->IsLost()) window->Renew();
    if (!window->IsLost()) return true;
    std::fprintf(stderr, "The graphics card was reset. Your progress is saved: start the game again.\n");
    return false;
}

float Program::NextFrameTime() {
    if (simulated) {
        // While a request is open, simulated time stands still: the server answers in real time.
        if (systems->devices.web.HasOpenRequests()) {
            // Waits at most a hundredth of a second. The frame then passes with a length of 0, so
            // the world still runs and can take the answer, but nothing in the game moves on.
            systems->devices.web.WaitForAnswer(0.01);
            return 0;
        }
        simulated->Advance(engine::TimeSpan{engine::kTicksPerSecond / 60});
        return kSimulatedFrame;
    }
    const double now = clock->SinceStart();
    const double passed = now - lastFrame;
    lastFrame = now;
    return static_cast<float>(passed);
}

void Program::WaitForNextFrame(double frameStarted) {
    const double length = window->FrameSeconds(application.targetFrameRate);
    const double left = length - (clock->RealSeconds() - frameStarted);
    // If a frame may last 16.6 ms and 10.2 were used, 6.4 are left, and the cast makes it 6.
    // Rounding down keeps the delay from asking for more than is left. A frame that took too long
    // isn't followed by any wait.
    if (left > 0) SDL_Delay(static_cast<Uint32>(left * 1000));
}

// ---- what a script needs ----

std::optional<glm::vec2> Program::FindControl(const std::string& path) {
    // While the screen is faded out, no control can be seen, and a tap on one would be lost.
    if (const CanvasFader* curtain = CanvasFader::Instance(); curtain && curtain->IsBlocking())
        return std::nullopt;
    return engine::ScreenReader::FindControl(path);
}
bool Program::ShowsText(const std::string& text) { return engine::ScreenReader::Shows(text); }
// An unknown object, one without a Text and one whose text is empty all give an empty string.
std::string Program::TextOf(const std::string& object) {
    const engine::Object* found = world->FindObject(object);
    const auto* text = found ? found->Get<engine::Text>() : nullptr;
    return text ? text->GetText() : std::string();
}
std::string Program::DescribeScreen() { return engine::ScreenReader::Describe(); }

std::string Program::DescribeState() {
    Json state = Json::Object();
    // A scene without a Lifecycle is described with the state None.
    const auto* lifecycle = world->Find<Lifecycle>();
    state.Append("state",
                 std::string(engine::EnumName(lifecycle ? lifecycle->State() : LifecycleState::None)));
    state.Append("scene", world->SceneName());

    const auto& database = transaction::TransactionDBManager::Instance();
    state.Append("sector", database.Statistics().progress.CurrentSector());
    state.Append("dimension", database.Statistics().progress.Dimension);
    const auto& owned = database.Inventory().Currencies;
    Json currencies = Json::Object();
    currencies.Append("Credits", owned.Credits);
    currencies.Append("Crystals", owned.Crystals);
    currencies.Append("DarkMatter", owned.DarkMatter);
    state.Append("currencies", std::move(currencies));
    // A double holds whole numbers exactly up to 2^53, far beyond what a count of transactions
    // reaches.
    state.Append("dbVersion", static_cast<double>(database.LatestLiveTransaction()));

    Json screens = Json::List();
    for (const ScreenType type : engine::EnumValues<ScreenType>()) {
        // The screens follow the order of ScreenType, not the order in which they were opened. A
        // type without a controller, without a current screen or with a screen of empty origin is
        // left out.
        const ScreenController* layer = ScreenController::GetByType(type);
        const IScreen* screen = layer ? layer->CurrentScreen() : nullptr;
        if (screen && !screen->Owner().Origin().empty()) screens.Add(screen->Owner().Origin());
    }
    state.Append("screens", std::move(screens));
    return state.Write();
}

// The highest sector reached, while "sector" in DescribeState is the current one. The two can
// differ.
int Program::Sector() {
    return transaction::TransactionDBManager::Instance().Statistics().progress.HighestSector();
}

glm::vec2 Program::ToPixels(glm::vec2 reference) { return reference * engine::Canvas::ScaleFactor(); }

// Without a window this counts as success, so the same script can run with and without one.
bool Program::SavePicture(const std::string& file) {
    if (window) return window->ReadBack().SavePng(file);
    engine::LogInfo("No picture is taken without a window.", file);
    return true;
}

void Program::Resize(glm::ivec2 pixels) {
    // With a window, the canvas learns the new size from TakeSystemEvents in a later frame.
    // Without one, that method returns at once, so the size is set directly.
    if (window)
        SDL_SetWindowSize(window->Handle(), pixels.x, pixels.y);
    else
        engine::Canvas::SetScreenSize(pixels);
}

// The seconds are the game's: at a time scale of 4, ten of them take 2500 ms. Simulated time just
// jumps ahead. The clock moves between the two calls of SetPaused, and the second sets lastFrame
// again, so this time doesn't become one very long frame.
void Program::StayInBackground(double seconds) {
    application.SetPaused(true);
    if (simulated)
        simulated->Advance(engine::TimeSpan::FromSeconds(seconds));
    else
        SDL_Delay(static_cast<Uint32>(seconds * 1000 / commandLine.timeScale));
    application.SetPaused(false);
}

}  // namespace velmora
