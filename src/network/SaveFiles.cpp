#include "network/SaveFiles.h"

#include <algorithm>
#include <exception>
#include <utility>

#include "data/json/JSONObjectUtils.h"
#include "data/json/JsonText.h"
#include "engine/base/Errors.h"
#include "engine/base/Hash.h"
#include "engine/files/PlayerFiles.h"

namespace Qarn {

using Engine::PlayerFiles;

namespace {

std::string HashOf(std::string_view document) { return Engine::ToHex(Engine::Sha1(document)); }

std::string FileText(const PendingStore& store) {
    return PrintJson(Json::Object("Accounts", JSONObjectUtils::SaveValue(store.accounts), "Follows",
                                  JSONObjectUtils::SaveValue(store.follows), "Orders", store.orders, "LogEntries",
                                  store.logEntries, "Document", store.document));
}

// Whether a player's document is older than another one. Each change that matters adds an entry to the player's log,
// and the document has their number.
bool IsOlder(std::string_view document, std::string_view other) {
    const auto age = [](std::string_view text) {
        const Json json = ParseJson(text);
        std::pair<std::int32_t, Engine::DateTime> result;
        JSONObjectUtils::GetField(json, result.first, "NLogEntries");
        JSONObjectUtils::GetField(json, result.second, "PreviousSaveTimestamp");
        return result;
    };
    return age(document) < age(other);
}

}  // namespace

std::string PendingStore::Body() const {
    // The document is a text in the body, not an object.
    return "{\"state\":" + PrintJson(document) + ",\"orders\":" + orders + ",\"logentries\":" + logEntries + "}";
}

SaveFiles::SaveFiles(const std::string& folder)
    : pendingName_(folder + "save.pending.json"),
      confirmedName_(folder + "save.confirmed.json"),
      conflictName_(folder + "save.conflict.json") {}

void SaveFiles::Prepare(PendingStore& store, const std::string& username) {
    if (!std::ranges::count(accounts_, username)) accounts_.push_back(username);
    store.accounts = accounts_;
    store.number = ++lastNumber_;
    store.hash = HashOf(store.document);
    store.follows = onServer_;
    onServer_.push_back(store.hash);
}

void SaveFiles::Write(const PendingStore& store) {
    const std::string text = FileText(store);
    const std::scoped_lock lock(mutex_);
    if (store.number < writtenNumber_) return;
    Engine::CatchAndReport([&] {
        PlayerFiles::Write(pendingName_, text);
        writtenNumber_ = store.number;
    });
}

void SaveFiles::Confirm(const PendingStore& store) {
    const auto confirmed = std::ranges::find(onServer_, store.hash);
    if (confirmed != onServer_.end()) onServer_.erase(onServer_.begin(), confirmed);
    const std::scoped_lock lock(mutex_);
    if (store.number >= writtenNumber_ && PlayerFiles::Exists(pendingName_)) {
        PlayerFiles::Rename(pendingName_, confirmedName_);
    }
}

std::optional<PendingStore> SaveFiles::Read(const std::string& name) {
    const std::optional<std::string> file = PlayerFiles::Read(name);
    if (!file) return std::nullopt;
    try {
        const Json json = ParseJson(*file);
        PendingStore store{.document = json["Document"].AsText(),
                           .orders = json["Orders"].AsText(),
                           .logEntries = json["LogEntries"].AsText(),
                           .follows = JSONObjectUtils::LoadStringsFromArray(json["Follows"]),
                           .accounts = JSONObjectUtils::LoadStringsFromArray(json["Accounts"])};
        store.hash = HashOf(store.document);
        return store;
    } catch (const std::exception&) {
        PlayerFiles::SetAside(name, std::current_exception());
        return std::nullopt;
    }
}

std::optional<PendingStore> SaveFiles::Resume(const std::string& username, const std::string& serverDocument) {
    const PendingStore onServer{.document = serverDocument, .accounts = {username}, .hash = HashOf(serverDocument)};
    onServer_ = {onServer.hash};
    const std::scoped_lock lock(mutex_);
    std::optional<PendingStore> pending = Read(pendingName_), confirmed = Read(confirmedName_);
    if (pending && pending->hash == onServer.hash) {  // only the answer was lost
        PlayerFiles::Rename(pendingName_, confirmedName_);
        confirmed = std::exchange(pending, std::nullopt);
    }
    if (pending && std::ranges::count(pending->follows, onServer.hash)) {
        accounts_ = pending->accounts;
        return pending;
    }
    if (confirmed && std::ranges::count(confirmed->accounts, username)) {
        accounts_ = confirmed->accounts;
        if (confirmed->hash != onServer.hash && IsOlder(serverDocument, confirmed->document)) {
            // The server has lost documents that it had confirmed. Another device may have gone on with what was left.
            Engine::CatchAndReport(
                [&] { PlayerFiles::Write(PlayerFiles::FreeName(conflictName_), FileText(onServer)); });
            return pending ? pending : confirmed;
        }
    } else {
        accounts_ = {username};
    }
    if (pending) SetAside(pendingName_);
    if (!confirmed || confirmed->hash != onServer.hash) {
        Engine::CatchAndReport([&] { PlayerFiles::Write(confirmedName_, FileText(onServer)); });
    }
    return std::nullopt;
}

std::optional<PendingStore> SaveFiles::Last() {
    const std::scoped_lock lock(mutex_);
    std::optional<PendingStore> last = Read(pendingName_);
    if (!last) last = Read(confirmedName_);
    if (last) {
        onServer_ = last->follows;
        onServer_.push_back(last->hash);
        accounts_ = last->accounts;
    }
    return last;
}

void SaveFiles::Discard(std::exception_ptr error) {
    const std::scoped_lock lock(mutex_);
    PlayerFiles::SetAside(PlayerFiles::Exists(pendingName_) ? pendingName_ : confirmedName_, std::move(error));
}

void SaveFiles::StartAnew() {
    onServer_.clear();
    accounts_.clear();
    const std::scoped_lock lock(mutex_);
    writtenNumber_ = ++lastNumber_;  // what other threads still want to write comes too late
    SetAside(pendingName_);
    SetAside(confirmedName_);
}

void SaveFiles::SetAside(const std::string& name) {
    if (PlayerFiles::Exists(name)) PlayerFiles::Rename(name, PlayerFiles::FreeName(conflictName_));
}

}  // namespace Qarn
