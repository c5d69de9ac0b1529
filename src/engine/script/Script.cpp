/*
 * Turns a text with one command per line into actions and plays them in the running game. The
 * constructor reads the whole text first: ReadLine splits a line with Words, finds its entry in
 * Commands and gets an Action that holds the parsed arguments. A mistake in any line therefore
 * throws before anything is played. Play then runs the actions in order, with a frame after each,
 * and jumps back where a `repeat until` ends. Errors from both phases get the script's name and
 * line number.
 */
#include "engine/script/Script.h"

#include <fmt/format.h>

#include <algorithm>
#include <csignal>
#include <filesystem>
#include <optional>
#include <stdexcept>
#include <utility>

#include "engine/App.h"
#include "engine/Time.h"
#include "engine/async/Routine.h"
#include "engine/base/Names.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/files/AtomicFile.h"
#include "engine/input/Keys.h"
#include "engine/platform/Window.h"
#include "engine/script/PlayerInput.h"

namespace Engine {

namespace {

// Splits a line into words. Throws if one is missing or invalid.
class Words {
public:
    // Only views the line, which has to outlive this object. `rest_` has no blanks at its start,
    // here and after each Take; otherwise Next would find an empty word.
    explicit Words(std::string_view line) : rest_(Trim(line)) {}

    std::string_view Left() const { return rest_; }
    std::string Rest(std::string_view what) { return Take(rest_.size(), what); }
    std::string Next(std::string_view what) { return Take(rest_.find_first_of(" \t"), what); }
    // Removes the next word if it is the expected one.
    bool Accept(std::string_view expected) {
        // Tries it on a copy, so that nothing is consumed if the word differs. An empty rest is
        // checked first because Next would throw.
        Words ahead = *this;
        if (rest_.empty() || ahead.Next("") != expected) return false;
        *this = ahead;
        return true;
    }

    float Number(std::string_view what) {
        const std::string word = Next(what);
        if (const auto number = ParseNumber<float>(word)) return *number;
        throw std::invalid_argument(fmt::format("{} has to be a number, not '{}'", what, word));
    }
    float Positive(std::string_view what) {
        const float number = Number(what);
        if (number <= 0) throw std::invalid_argument(fmt::format("{} has to be more than 0", what));
        return number;
    }

    TouchPoint NextPoint(std::string_view what = "the place") {
        std::string word = Next(what);
        // The first word decides: "120 80" is a point and "Shop/Yes" an object. A lone "7" fails,
        // because a number has to be followed by y.
        const auto x = ParseNumber<float>(word);
        return x ? TouchPoint{.point = {*x, Number("the place's y")}} : TouchPoint{.object = std::move(word)};
    }
    float Seconds(float defaultValue) { return Accept("in") ? Positive("the time") : defaultValue; }
    Key NextKey() {
        const std::string word = Next("the key");
        if (const auto key = Enum::ParseIgnoringCase<Key>(word)) return *key;
        const auto names = Enum::Names<Key>();
        throw std::invalid_argument(UnknownNameMessage("key", word, {names.begin(), names.end()}));
    }

private:
    std::string Take(std::size_t length, std::string_view what) {
        if (rest_.empty()) throw std::invalid_argument(fmt::format("{} is missing", what));
        const std::string_view taken = rest_.substr(0, length);
        rest_ = Trim(rest_.substr(taken.size()));
        return std::string(taken);
    }

    std::string_view rest_;
};

using Action = Script::Action;

// Declared early because `when` and `whenever` in the table use it to read the command they
// contain.
Action ReadLine(std::string_view line);

Promise<> Wait(float seconds) { co_await RealSeconds(seconds); }

// Runs beside the script until something throws. Object and action are copies because the
// coroutine outlives the call, while the window is a reference and has to exist as long. The next
// check waits until the action has finished, so this loop never runs it twice at once.
Promise<> DoWhenever(std::string object, Action action, Window& window) {
    constexpr float Interval = 0.5f;
    while (true) {
        if (PlayerInput::CanTouch(object)) co_await action(window);
        co_await RealSeconds(Interval);
    }
}

// An action that is finished immediately.
template <class Function>
Action Immediately(Function function) {
    // If the function throws, the exception leaves the call itself instead of rejecting a promise.
    // Play catches both, as it calls the action inside its try block.
    return [function = std::move(function)](Window& window) {
        function(window);
        return Promise<>::Resolved();
    };
}

void Type(const std::string& text) {
    if (!Keys::Receiver()) throw std::runtime_error("there is nothing to type into");
    Keys::Type(text);
}

void SaveScreenshot(const Window& window, const std::string& name) {
    const std::filesystem::path file = std::filesystem::absolute(name);
    WriteFileAtomically(file, window.TakeScreenshot().ToPng());
    fmt::print("{}\n", file.string());
}

struct Command {
    std::string_view usage;  // starts with the command's name
    std::string_view help;
    // Called while the script is read. It has to take all its words before it returns, as they are
    // gone when the Action runs, and the Action has to hold copies of what it needs.
    Action (*read)(Words& words);

    std::string_view Name() const { return SplitOnce(usage, ' ').first; }
};

// ReadLine and Help both use this table, so a new command needs no more than an entry here. The
// `read` functions capture nothing, which lets them be plain pointers in a constant array.
constexpr Command Commands[] = {
    {"tap TARGET", "a short touch",
     [](Words& words) -> Action {
         return [target = words.NextPoint()](Window&) { return PlayerInput::Touch(target, 0.1f); };
     }},
    {"hold TARGET", "a long press: one second",
     [](Words& words) -> Action {
         return [target = words.NextPoint()](Window&) { return PlayerInput::Touch(target, 1); };
     }},
    {"drag TARGET TARGET [in SECONDS] [hold]",
     "drags from the first to the second; `hold` keeps this finger down, and the next commands use others",
     [](Words& words) -> Action {
         const TouchPoint from = words.NextPoint(), to = words.NextPoint("where it goes");
         // Looks for `in` before `hold`, so the order in the script matters: "drag A B hold in 2"
         // leaves "in 2" over, which ReadLine rejects.
         const float seconds = words.Seconds(0.3f);
         const bool release = !words.Accept("hold");
         return [=](Window&) { return PlayerInput::Drag(from, to, seconds, release); };
     }},
    {"monkey SECONDS SEED", "taps and drags anywhere, in the same way for the same number",
     [](Words& words) -> Action {
         const float seconds = words.Positive("the time");
         return [seconds, seed = ToInt(words.Number("the seed"))](Window&) {
             return PlayerInput::TouchAnywhere(seconds, seed);
         };
     }},
    {"release", "lifts the fingers that drags have kept down",
     [](Words&) { return Immediately([](Window&) { PlayerInput::Release(); }); }},
    {"pinch TARGET PIXELS PIXELS [in SECONDS]", "two fingers around it, with these distances at the start and the end",
     [](Words& words) -> Action {
         const TouchPoint center = words.NextPoint();
         const float from = words.Positive("the distance"), to = words.Positive("the last distance");
         return [=, seconds = words.Seconds(0.3f)](Window&) { return PlayerInput::Pinch(center, from, to, seconds); };
     }},
    {"key KEY", "back, enter, backspace, delete, left, right, home, end, space or digit1 to digit9",
     [](Words& words) { return Immediately([key = words.NextKey()](Window&) { Keys::Press(key); }); }},
    {"type TEXT", "types into the text field that was tapped",
     [](Words& words) { return Immediately([text = words.Rest("the text")](Window&) { Type(text); }); }},
    {"wait SECONDS", "or `wait for OBJECT`: until it is on the screen, for 10 seconds at most",
     [](Words& words) -> Action {
         if (words.Accept("for"))
             return [object = words.Next("the object")](Window&) { return PlayerInput::WaitFor(object); };
         return [seconds = words.Positive("the time")](Window&) { return Wait(seconds); };
     }},
    {"when OBJECT COMMAND", "does this if the object is there and could be touched, and goes on otherwise",
     [](Words& words) -> Action {
         std::string object = words.Next("the object");
         // The rest of the line is a command of its own, and is read now rather than when the
         // object appears. So "when Popup tap Close" with a misspelt `tap` fails before the script
         // starts.
         return [object = std::move(object), action = ReadLine(words.Rest("the command"))](Window& window) {
             return PlayerInput::CanTouch(object) ? action(window) : Promise<>::Resolved();
         };
     }},
    {"whenever OBJECT COMMAND", "does this from now on each time the object is there and could be touched",
     [](Words& words) -> Action {
         std::string object = words.Next("the object");
         return [object = std::move(object), action = ReadLine(words.Rest("the command"))](Window& window) {
             // Not awaited, so that the script goes on while the loop runs. Each time this action
             // is played, as in a repetition, it starts one more loop.
             DoWhenever(object, action, window);
             return Promise<>::Resolved();
         };
     }},
    {"expect OBJECT TEXT", "fails unless the object shows this text, or soon will",
     [](Words& words) -> Action {
         std::string object = words.Next("the object");
         return [object = std::move(object), text = words.Rest("the text")](Window&) {
             return PlayerInput::WaitForText(object, text);
         };
     }},
    {"list", "prints the buttons and other controls that can be touched now: name, place in pixels, text",
     [](Words&) { return Immediately([](Window&) { fmt::print("{}", PlayerInput::ListControls()); }); }},
    {"shot FILE", "saves a screenshot as PNG",
     [](Words& words) {
         return Immediately([file = words.Next("the file")](Window& window) { SaveScreenshot(window, file); });
     }},
    {"memory", "prints how much memory textures need",
     [](Words&) { return Immediately([](Window& window) { fmt::print("{}\n", window.DescribeMemory()); }); }},
    {"resize WIDTH HEIGHT", "changes the size of the window",
     [](Words& words) {
         const int width = ToInt(words.Positive("the width")), height = ToInt(words.Positive("the height"));
         return Immediately([=](Window& window) { window.Resize(width, height); });
     }},
    {"quit", "ends the game, as does the end of the script",
     [](Words&) { return Immediately([](Window&) { App::Quit(); }); }},
    {"kill", "ends it at once, as a system does that is short of memory: the game can't save any more",
     [](Words&) { return Immediately([](Window&) { std::raise(SIGKILL); }); }},
};

Action ReadLine(std::string_view line) {
    Words words(line);
    const std::string name = words.Next("the command");
    const auto command = std::ranges::find(Commands, name, &Command::Name);
    if (command == std::end(Commands)) {
        std::vector<std::string_view> names;
        for (const Command& each : Commands) names.push_back(each.Name());
        throw std::invalid_argument(UnknownNameMessage("command", name, names));
    }
    Action action = command->read(words);
    // The command has taken the words it knows by now. "tap Yes No" leaves "No", which is reported
    // along with the usage.
    if (!words.Left().empty()) {
        throw std::invalid_argument(fmt::format("'{}' is too much: {}", words.Left(), command->usage));
    }
    return action;
}

}  // namespace

Script::Script(std::string name, std::string_view text) : name_(std::move(name)) {
    struct Repetition {
        int times, number;   // and the line that begins it
        std::size_t begin;   // in lines_
        std::string object;  // if set, this ends it
    };
    // The repetition that is open at this line, if any. It keeps its start as an index, since
    // lines_ may move its elements as it grows.
    std::optional<Repetition> repetition;
    int number = 0;
    for (std::string_view line : Split(text, '\n')) {
        ++number;
        line = Trim(line);
        if (line.empty() || line.starts_with('#')) continue;
        try {
            Words words(line);
            if (words.Accept("repeat")) {
                if (repetition) throw std::invalid_argument("a repetition can't contain another one");
                if (words.Accept("until")) {
                    // Takes the whole rest of the line, so this path may contain spaces. It counts
                    // as one time because Play does the repeating.
                    repetition = {1, number, lines_.size(), words.Rest("the object")};
                } else {
                    repetition = {ToInt(words.Positive("how often")), number, lines_.size(), {}};
                }
            } else if (repetition && line == "end") {
                // Adds a line without an action, at which Play returns to `begin` until the object
                // can be touched.
                if (!repetition->object.empty()) {
                    lines_.push_back({number, {}, repetition->begin, std::move(repetition->object)});
                }
                // A copy, because a vector can't insert a range of its own elements: they may move
                // during the insertion.
                const std::vector<Line> repeated(lines_.begin() + static_cast<std::ptrdiff_t>(repetition->begin),
                                                 lines_.end());
                // Writes the lines out again, so that Play needs no counter. The first pass is
                // already there, hence the 1: with `repeat 3`, A B becomes A B A B A B. The copies
                // keep their line numbers for errors.
                for (int i = 1; i < repetition->times; ++i)
                    lines_.insert(lines_.end(), repeated.begin(), repeated.end());
                repetition.reset();
            } else {
                lines_.push_back({number, ReadLine(line)});
            }
        } catch (const std::exception& error) {
            throw std::invalid_argument(WithLocation(number, error));
        }
    }
    if (repetition) {
        throw std::invalid_argument(WithLocation(repetition->number, std::invalid_argument("its 'end' is missing")));
    }
}

std::string Script::WithLocation(int number, const std::exception& error) const {
    return fmt::format("{}:{}: {}", name_, number, error.what());
}

// Reads lines_ while it is suspended and resumed, so the script and the window have to exist until
// the promise is settled.
Promise<> Script::Play(Window& window) const {
    constexpr double Timeout = 3600;  // seconds
    // One limit for the whole script, but compared only where a `repeat until` ends.
    const double end = Time::RealNow() + Timeout;
    co_await EndOfFrame();
    for (std::size_t next = 0; next < lines_.size();) {
        const Line& line = lines_[next++];
        try {
            if (line.action) {
                co_await line.action(window);
            } else if (!PlayerInput::CanTouch(line.until)) {
                // Tested after the repeated lines, so they are played at least once even if the
                // object was there from the start.
                if (Time::RealNow() > end) throw std::runtime_error(fmt::format("'{}' didn't come", line.until));
                next = line.begin;
            }
        } catch (const std::exception& error) {
            throw std::runtime_error(WithLocation(line.number, error));
        }
        // Gives the game a frame to react before the next line is played. Without it, a `repeat
        // until` with nothing inside would spin within one frame, and its object could never
        // appear.
        co_await EndOfFrame();
    }
}

std::string Script::Help() {
    std::string help;
    // Pads the usage to 40 characters to line up the help texts. `repeat` is added separately,
    // since the constructor handles it and it has no entry in Commands.
    for (const Command& command : Commands) help += fmt::format("  {:<40} {}\n", command.usage, command.help);
    return help + fmt::format("  {:<40} {}\n", "repeat NUMBER", "does everything up to the line `end` so many times") +
           fmt::format("  {:<40} {}\n", "repeat until OBJECT",
                       "the same until the object is there and could be touched");
}

}  // namespace Engine
