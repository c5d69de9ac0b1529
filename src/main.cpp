/*
 * Starts the program either as a game or as a server command that hosts players, sends mail or
 * restores an account. The arguments become one Options object, which decides between Serve and
 * Play. A game that isn't off screen already first goes through PrepareForPlayer, which can still
 * turn it into a scripted run. Errors caught in main and unhandled ones from other places set the
 * same flag, which becomes the exit code.
 */
#include <fmt/format.h>

#include <atomic>
#include <csignal>
#include <cstdint>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <fstream>
#include <iterator>
#include <optional>
#include <span>
#include <stdexcept>
#include <string>
#include <string_view>

#include "config/LibraryManager.h"
#include "data/json/JsonText.h"
#include "engine/App.h"
#include "engine/async/MainThread.h"
#include "engine/base/Chance.h"
#include "engine/base/Errors.h"
#include "engine/base/Numbers.h"
#include "engine/draw/Sprite.h"
#include "engine/files/PlayerFiles.h"
#include "engine/input/WindowInput.h"
#include "engine/platform/MainLoop.h"
#include "engine/platform/Window.h"
#include "engine/scene/Scene.h"
#include "engine/script/Script.h"
#include "engine/services/CrashReports.h"
#include "gallery/TrialBattle.h"
#include "screens/startup/StartupController.h"
#include "server/DatabaseLock.h"
#include "server/EventSchedule.h"
#include "server/HttpServer.h"
#include "server/Server.h"

namespace {

namespace fs = std::filesystem;

// This is a format string: --help puts the list of script commands in place of its {}, so a
// literal brace in the text would have to be doubled.
constexpr const char* Usage = R"(./play               opens the game
./play --gallery     opens the gallery, and plays any level with a ready deck, without an account
./play --card NAME   the same, with this card in each deck. Cards are named as their files: meteor
./play --drive FILE  plays from a script, off screen
./play --frames N    ends after N frames and prints how long they took, off screen; also together with --drive
./play --link URL    opens the game as if the player had tapped this link, which may lead to one of its screens:
                     'https://example.org/?action=switch_menu&target=shop'
./play --player DIR  stores the player's settings and files in DIR; without it a game off screen doesn't store them
./play --serve PORT  runs a server for several players instead of the game, and prints its address for them
./play --send FILE   sends news and gifts to players of that server; content/server/Mail.json is an example
./play --restore ID CONTACT
                     brings back an account that was deleted from that server in the last 30 days. The server may be
                     running. The player finds the account by signing in with the contact, an e-mail address or phone
                     number
./play --server URL  plays on such a server; without it the game uses a server of its own

A script has one command on each line:
{}
A TARGET is an object, given by its name or its path, such as Shop/Yes, or two numbers: pixels from the left and
from the top of the screen. A command waits until its object exists. Lines that begin with # are comments.
)";

struct Options {
    std::optional<Engine::Script> script;
    int frames = 0;
    std::string playerFolder;
    std::string serverAddress;
    std::string link;
    bool opensGallery = false;
    // Optional, because 0 is an accepted port and so can't stand for "no server".
    std::optional<std::uint16_t> servedPort;
    std::string restoredUser, contact;
    std::string mailFile;

    // The answer can change: PrepareForPlayer sets a script if there is no display, so Play asks
    // again.
    bool IsOffScreen() const { return script || frames > 0; }
};

std::string ReadFile(const std::string& file) {
    std::ifstream stream(file);
    if (!stream) throw std::runtime_error("can't read " + file);
    // The {} is the end-of-stream iterator, so the whole file is copied with its spaces and line
    // breaks, and an empty file gives an empty string.
    return std::string(std::istreambuf_iterator<char>(stream), {});
}

Engine::Script ReadScript(const std::string& file) { return Engine::Script(file, ReadFile(file)); }

Options ReadOptions(std::span<char*> arguments) {
    Options options;
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string_view name = arguments[i];
        // Moves the loop's own index, so that the value isn't read as the next option. With
        // "--frames 60", i goes from 0 to 1 here and the loop continues at 2. The next argument is
        // taken whatever it looks like, even if it begins with two dashes.
        const auto value = [&] {
            if (++i == arguments.size()) throw std::invalid_argument(fmt::format("{} needs something after it", name));
            return std::string(arguments[i]);
        };
        if (name == "--help") {
            // Ends the program at once, so options after --help are not even checked.
            fmt::print(Usage, Engine::Script::Help());
            std::exit(0);
        } else if (name == "--gallery") {
            options.opensGallery = true;
        } else if (name == "--card") {
            options.opensGallery = true;
            Gallery::TrialBattle::SetCard(value());
        } else if (name == "--drive") {
            options.script = ReadScript(value());
        } else if (name == "--frames") {
            options.frames = Engine::RequireNumber<int>(value());
            if (options.frames < 1) throw std::invalid_argument("--frames needs at least one");
        } else if (name == "--player") {
            options.playerFolder = value();
        } else if (name == "--link") {
            options.link = value();
        } else if (name == "--server") {
            options.serverAddress = value();
        } else if (name == "--serve") {
            const int port = Engine::RequireNumber<int>(value());
            // Checked before the cast, which would wrap around without an error: 65537 would
            // become port 1.
            if (port < 0 || port > 65535) throw std::invalid_argument("ports go from 0 to 65535");
            options.servedPort = static_cast<std::uint16_t>(port);
        } else if (name == "--send") {
            options.mailFile = value();
        } else if (name == "--restore") {
            // Two statements, because each call takes the next argument: first the ID, then the
            // contact.
            options.restoredUser = value();
            options.contact = value();
        } else {
            throw std::invalid_argument(fmt::format("there is no option {}; --help lists them", name));
        }
    }
    return options;
}

// The program is in build/release.
fs::path ProjectFolder() { return fs::read_symlink("/proc/self/exe").parent_path().parent_path().parent_path(); }

std::string DefaultPlayerFolder() { return Engine::PlayerFiles::DefaultFolder("tower-defence"); }

// Sets the options for a player at a display. Without a display a script plays instead.
void PrepareForPlayer(Options& options) {
    if (Engine::Window::HasDisplay()) {
        // A folder given with --player wins. Runs that were off screen from the start don't get
        // here, so their folder stays empty unless it was given.
        if (options.playerFolder.empty()) options.playerFolder = DefaultPlayerFolder();
    } else {
        fmt::print("There is no display here: a script plays a short round off screen and takes these pictures.\n");
        // The script's path below is relative, so this finds it wherever the program was started.
        fs::current_path(ProjectFolder());
        options.script = ReadScript("content/gallery.drive");
        options.opensGallery = true;
    }
}

// Whether there was an unhandled error on any thread.
std::atomic<bool> failed = false;

void RecordErrors() {
    // Keeps the earlier reporter, which the new one still calls. It is static so that the lambda
    // can use it without a capture after this function has returned.
    static const Engine::ErrorReporter report = Engine::SetErrorReporter(nullptr);
    Engine::SetErrorReporter([](std::exception_ptr error) {
        failed = true;
        report(error);
        // Errors can come before the crash reports exist or from worker threads. Those are still
        // reported and counted, but not added to the log.
        if (!Engine::CrashReports::Exists() || !Engine::MainThread::IsCurrent()) return;
        Engine::CrashReports::Instance().AddLogLine("Unhandled: " + Engine::MessageOf(error));
    });
}

// Nothing sends e-mails and text messages: whoever runs the server passes them on.
void PrintMessage(const Qarn::SignInMessage& message) {
    using enum Qarn::SignInMessage::Kind;
    const char* text = message.kind == ConfirmationLink ? "Open this link at the server's address to confirm it: {}"
                       : message.kind == NewPassword    ? "Sign in with this new password: {}"
                                                        : "The code is {}";
    // The text is chosen at run time, so fmt can't check it while compiling and needs
    // fmt::runtime. The result is passed as an argument, so braces in a secret are printed as they
    // are.
    fmt::print("For {}: {}\n", message.receiver, fmt::format(fmt::runtime(text), message.secret));
    std::fflush(stdout);
}

// Runs a server until somebody ends the program, or only does something for its players.
void Serve(const Options& options) {
    // A blocked signal stays pending instead of ending the program. If Ctrl+C is pressed while a
    // server still loads, the loop at the end of this function takes it, and the objects here are
    // destroyed in order.
    sigset_t signals;
    sigemptyset(&signals);
    for (const int signal : {SIGINT, SIGTERM}) sigaddset(&signals, signal);
    pthread_sigmask(SIG_BLOCK, &signals, nullptr);  // before there are other threads, which would get them

    Qarn::GameConfigs::LibraryManager configuration;
    Engine::App app({.contentFolder = ProjectFolder() / "content",
                     .playerFolder = options.playerFolder.empty() ? DefaultPlayerFolder() : options.playerFolder});
    const std::string database = Engine::PlayerFiles::FindPath("hosted.db").value();
    // Only hosting takes the lock, so --send and --restore can work beside a running server. They
    // need an existing database, so a wrong folder ends with a message.
    if (options.servedPort) {
        Qarn::LockForServer(database);
    } else if (!Engine::PlayerFiles::Exists("hosted.db")) {
        throw std::runtime_error("no server has run here; add the --player that it was started with");
    }
    // Loading advances only while the app is stepped, as no main loop runs here. Settled includes
    // failure, hence the check that follows.
    const Engine::Promise<> loading = configuration.Load();
    while (!loading.IsSettled()) app.Step(0.01f);
    if (!configuration.FailedFiles().empty()) throw std::runtime_error("the configuration has errors");

    Qarn::ServerSetup setup = Qarn::ServerSetup::From(configuration);
    app.SetPaused(true);  // saves the keys
    setup.database = database;
    setup.isHosted = true;
    setup.sendMessage = &PrintMessage;
    // The keys and the events are taken out now, because setup is moved into the server on the
    // line after them.
    const Qarn::ServerKeys keys = setup.keys;
    const std::string events = Qarn::EventSchedule::Describe(setup, Engine::DateTime::UtcNow());
    Qarn::Server server(std::move(setup));
    // Mail comes before restoring, and both return before the HTTP server starts. If several of
    // these options are given, only the first of them is carried out.
    if (!options.mailFile.empty()) {
        const auto mail = Qarn::PlayerMail::Parse(Qarn::ParseJson(ReadFile(options.mailFile)), configuration);
        server.Send(mail);
        fmt::print("Sent: {} news, {} gifts\n", mail.news.size(), mail.commands.size());
        return;
    }
    if (!options.restoredUser.empty()) {
        server.RestoreUser(options.restoredUser, options.contact);
        fmt::print("{} is back, for the player who signs in with {}\n", options.restoredUser, options.contact);
        return;
    }
    // The port is set here: main calls Serve for one of three options, and the other two have
    // returned above. Declared after the server that it uses, http is also destroyed before it.
    const Qarn::HttpServer http(server, *options.servedPort);
    fmt::print("Players join with: ./play --server '{}'\nReplace HOST by the name of this computer.\n",
               keys.AddTo(fmt::format("http://HOST:{}", http.Port())));
    fmt::print("{}", events);
    // Output to a file or pipe is buffered, and the loop below may run for days before the address
    // would appear.
    std::fflush(stdout);
    // Each wait lasts up to a second. A timeout gives -1, so the server gets its chance to recover
    // and the wait starts again; SIGINT or SIGTERM gives a positive number and ends the loop.
    constexpr timespec Second{.tv_sec = 1, .tv_nsec = 0};
    while (sigtimedwait(&signals, nullptr, &Second) < 0) server.RecoverFromFullDisk();
}

void Play(const Options& options) {
    const bool offScreen = options.IsOffScreen();
    if (offScreen) Engine::Chance::Seed(1);  // each run takes the same pictures

    Engine::App app({.contentFolder = ProjectFolder() / "content",
                     .artFolder = ProjectFolder() / "build/art",
                     .playerFolder = options.playerFolder,
                     .locale = offScreen ? "" : Engine::Window::Locale(),
                     .link = options.link,
                     .audible = !offScreen});
    Engine::Sprite::LoadSheet("ui");  // decoded by a worker thread while the window opens
    // With --frames the frames of a script are also timed, so then this is false.
    const bool onlyScreenshots = options.script && options.frames == 0;
    Engine::Window window(
        {.title = "Tower defence", .offScreen = offScreen, .onlyScreenshots = onlyScreenshots, .narrowest = 4.0f / 3});
    Engine::WindowInput::Connect(window);
    if (options.opensGallery) {
        Engine::Scenes::Load("Bootstrap");
        Engine::Scenes::Load("LevelChoice");
    } else {
        // Capturing options by reference works because the object belongs to main and outlives the
        // main loop. The gallery doesn't get the server's address.
        Engine::Scenes::Load("Startup").Then([&](const Engine::Ref<Engine::Scene>& scene) {
            scene->Find<Qarn::StartupController>()->SetServerAddress(options.serverAddress);
        });
    }
    // Started before the main loop, which returns only at the end. Finally quits after a failed
    // script too, which would otherwise leave the loop running.
    if (options.script) options.script->Play(window).Finally(&Engine::App::Quit);
    // Off screen each frame counts as 1/60 s, however long it takes to draw: 600 frames are ten
    // seconds of the game.
    Engine::MainLoop::Run(app, &window, {.frames = options.frames, .step = offScreen ? 1.0f / 60 : 0});
}

}  // namespace

int main(int count, char** arguments) {
    // Comes first, so that errors during the start are counted too.
    RecordErrors();
    try {
        Options options = ReadOptions({arguments + 1, arguments + count});
        if (options.servedPort || !options.restoredUser.empty() || !options.mailFile.empty()) {
            Serve(options);
        } else {
            if (!options.IsOffScreen()) PrepareForPlayer(options);
            Play(options);
        }
    } catch (const std::exception& error) {
        fmt::print(stderr, "{}\n", error.what());
        // A caught exception doesn't reach the error reporter, so the flag is set by hand.
        failed = true;
    }
    return failed ? 1 : 0;
}
