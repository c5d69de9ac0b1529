/*
 * Keeps a player's documents on the device on their way to the server, and links each one by hash
 * to the versions it grew from. Add only numbers and queues a store. CompleteStores prints, hashes
 * and links it later, Write saves it as the pending file, and Confirm turns that file into the
 * confirmed one. Resume uses the links to choose between these files and the server's document.
 * Where both mutexes are needed, mutex_ is locked before unprintedMutex_.
 */
#include "network/SaveFiles.h"

#include <algorithm>
#include <exception>
#include <stdexcept>
#include <utility>

#include "data/json/JSONObjectUtils.h"
#include "data/json/JsonText.h"
#include "engine/base/Errors.h"
#include "engine/files/PlayerFiles.h"
#include "network/Signatures.h"

namespace Qarn {

using Engine::PlayerFiles;

namespace {

std::string FileText(const PendingStore& store) {
    return PrintJson(Json::Object("UserId", store.username, "Follows", JSONObjectUtils::SaveValue(store.follows),
                                  "CarriedFrom", JSONObjectUtils::SaveValue(store.carriedFrom), "Orders", store.orders,
                                  "LogEntries", store.logEntries, "Document", store.document, "Hash", store.hash));
}

// Whether a player's document is older than another one. Each change that matters adds an entry to the player's log,
// and the document has their number.
bool IsOlder(std::string_view document, std::string_view other) {
    // Pairs compare their first members first, so the timestamp matters only between equal numbers
    // of entries: 12 entries are older than 13, whatever the times.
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

// Joins the parts as text: PrintJson quotes and escapes the document, while orders and log entries
// are JSON already and go in as they are.
std::string PendingStore::Body() const {
    // The document is a text in the body, not an object.
    return "{\"state\":" + PrintJson(document) + ",\"orders\":" + orders + ",\"logentries\":" + logEntries + "}";
}

SaveFiles::SaveFiles(const std::string& folder)
    : pendingName_(folder + "save.pending.json"),
      confirmedName_(folder + "save.confirmed.json"),
      conflictName_(folder + "save.conflict.json"),
      keptName_(folder + "save.kept.json"),
      leftName_(folder + "save.left.json") {}

// The queue and the caller share one object, so the caller sees the document and the hash once
// CompleteStores has filled them in. lastNumber_ changes before the lock is taken, so this must
// not run at the same time as another Add, or as Resume, Last or StartAnew.
std::shared_ptr<const PendingStore> SaveFiles::Add(PendingStore store, Json document) {
    store.number = ++lastNumber_;
    const auto added = std::make_shared<PendingStore>(std::move(store));
    const std::scoped_lock lock(unprintedMutex_);
    unprinted_.push_back({added, std::move(document)});
    return added;
}

void SaveFiles::CompleteStores(std::int64_t lastNumber) {
    // Holds the queue's lock just long enough to take one store, so that Add doesn't wait while a
    // document is printed. Numbers rise along the queue, so the first one above lastNumber ends
    // the work.
    const auto takeNext = [&]() -> std::optional<Unprinted> {
        const std::scoped_lock lock(unprintedMutex_);
        if (unprinted_.empty() || unprinted_.front().store->number > lastNumber) return std::nullopt;
        std::optional<Unprinted> next = std::move(unprinted_.front());
        unprinted_.pop_front();
        return next;
    };
    while (const std::optional<Unprinted> next = takeNext()) {
        PendingStore& store = *next->store;
        store.document = PrintJson(next->document);
        store.hash = CalculateDocumentHash(store.document);
        // The links are copied before the store's own hash joins the list, or it would follow
        // itself. With onServer_ at {A}, the next store B follows {A} and the one after it, C,
        // follows {A, B}.
        store.follows = onServer_;
        store.carriedFrom = carriedFrom_;
        onServer_.push_back(store.hash);
    }
}

// Locks twice: once to complete the store, and again for the file. A completed store doesn't
// change any more, so its text is put together in between, without holding up other threads.
void SaveFiles::Write(const PendingStore& store) {
    {
        const std::scoped_lock lock(mutex_);
        CompleteStores(store.number);
    }
    const std::string text = FileText(store);
    const std::scoped_lock lock(mutex_);
    // Threads can get here in another order than the stores were added: if 3 is in the file, a
    // late 2 is dropped.
    if (store.number < writtenNumber_) return;
    Engine::CatchAndReport([&] {
        PlayerFiles::Write(pendingName_, text);
        // Set after the write, so that a write that throws doesn't count as done.
        writtenNumber_ = store.number;
    });
}

// The store must have been completed, as its hash is looked up here. Hashes before it are dropped:
// with {A, B, C}, confirming B leaves {B, C}. A hash that isn't in the list, as after StartAnew,
// changes nothing in it.
void SaveFiles::Confirm(const PendingStore& store) {
    const std::scoped_lock lock(mutex_);
    const auto confirmed = std::ranges::find(onServer_, store.hash);
    if (confirmed != onServer_.end()) onServer_.erase(onServer_.begin(), confirmed);
    // If a newer store has been written since, the pending file holds that one and has to stay
    // pending: confirming 4 after 5 was written renames nothing.
    if (store.number >= writtenNumber_ && PlayerFiles::Exists(pendingName_)) {
        PlayerFiles::Rename(pendingName_, confirmedName_);
    }
}

// Returns nothing if the file is missing or can't be used; in the latter case it is set aside with
// the error. The session and the number aren't in the file, so the result has their defaults.
std::optional<PendingStore> SaveFiles::Read(const std::string& name) {
    const std::optional<std::string> file = PlayerFiles::Read(name);
    if (!file) return std::nullopt;
    try {
        const Json json = ParseJson(*file);
        PendingStore store{.document = json["Document"].AsText(),
                           .orders = json["Orders"].AsText(),
                           .logEntries = json["LogEntries"].AsText(),
                           .username = json["UserId"].AsText(),
                           .follows = JSONObjectUtils::LoadStringsFromArray(json["Follows"]),
                           .carriedFrom = JSONObjectUtils::LoadStringsFromArray(json["CarriedFrom"])};
        // The hash is calculated from the text that was read and compared with the saved one,
        // which finds a damaged or edited document.
        store.hash = CalculateDocumentHash(store.document);
        if (store.hash != json["Hash"].AsText()) throw std::runtime_error("the document has changed");
        return store;
    } catch (const std::exception&) {
        PlayerFiles::SetAside(name, std::current_exception());
        return std::nullopt;
    }
}

// Has three outcomes. If the server has the pending document, that becomes the confirmed one. If a
// document here is newer than the server's, it is returned to be stored again. Otherwise the
// server's document is taken over as the confirmed one, and a pending one is set aside for the
// player to choose.
std::optional<PendingStore> SaveFiles::Resume(const std::string& username, const std::string& serverDocument) {
    const PendingStore onServer{
        .document = serverDocument, .username = username, .hash = CalculateDocumentHash(serverDocument)};
    const std::scoped_lock lock(mutex_);
    // Stores still in the queue need the old links, which are replaced below.
    CompleteStores(lastNumber_);
    std::optional<PendingStore> pending = Read(pendingName_), confirmed = Read(confirmedName_);
    if (pending && pending->hash == onServer.hash) {  // only the answer was lost
        PlayerFiles::Rename(pendingName_, confirmedName_);
        confirmed = std::exchange(pending, std::nullopt);
    }
    const bool isConfirmed = confirmed && confirmed->hash == onServer.hash;
    // A document is newer if the server's hash is among those it grew from. One that follows {A,
    // B} is newer than B, but not than an unknown X, which another device may have stored.
    const auto isNewer = [&](const std::optional<PendingStore>& kept) {
        return kept && (std::ranges::count(kept->follows, onServer.hash) ||
                        std::ranges::count(kept->carriedFrom, onServer.hash));
    };
    bool hasNewer = isNewer(pending) || (!isConfirmed && isNewer(confirmed));
    // After a confirmation, new stores no longer link to what came before it, so an old backup may
    // match no link. The log entries decide then, but just within the same account.
    if (!hasNewer && !isConfirmed && confirmed && confirmed->username == username &&
        IsOlder(serverDocument, confirmed->document)) {
        // The server has an old backup. Another device may have gone on with it.
        hasNewer = true;
        Engine::CatchAndReport([&] { PlayerFiles::Write(PlayerFiles::FreeName(conflictName_), FileText(onServer)); });
    }
    if (hasNewer) {
        // The pending document goes first even if only the confirmed one links to the server's. If
        // the server fell back to B, confirmed C follows {B} and pending D follows {C}, D is
        // returned.
        const PendingStore& newest = pending ? *pending : *confirmed;
        carriedFrom_ = newest.carriedFrom;
        if (newest.username != username) CarryOver(newest);
        // Has to come after CarryOver, which clears this list.
        onServer_ = {onServer.hash};
        return newest;
    }

    onServer_ = {onServer.hash};
    carriedFrom_ = isConfirmed ? confirmed->carriedFrom : std::vector<std::string>();
    if (pending) SetAside(pendingName_, conflictName_);
    if (isConfirmed) return std::nullopt;
    // The account to which a document was carried over may be gone, too.
    if (confirmed && confirmed->username != username && !confirmed->carriedFrom.empty())
        SetAside(confirmedName_, conflictName_);
    // Replaces the confirmed file, so that the next Resume compares with this document. It starts
    // without links to earlier ones.
    Engine::CatchAndReport([&] { PlayerFiles::Write(confirmedName_, FileText(onServer)); });
    return std::nullopt;
}

// A pending file is newer than the confirmed one, and an unreadable one counts as missing. The
// caller has locked mutex_.
std::optional<PendingStore> SaveFiles::ReadNewest() {
    std::optional<PendingStore> pending = Read(pendingName_);
    return pending ? pending : Read(confirmedName_);
}

// Calls CarryOver, so later stores name this document and its predecessors in carriedFrom, and
// follow nothing until one of them is completed.
std::optional<PendingStore> SaveFiles::Last() {
    const std::scoped_lock lock(mutex_);
    CompleteStores(lastNumber_);
    std::optional<PendingStore> last = ReadNewest();
    if (last) CarryOver(*last);
    return last;
}

// Earlier accounts are known by the hashes of their documents, not by name. If there are some,
// this one can't be ruled out, and the answer is yes.
bool SaveFiles::MayComeFrom(const std::string& username) {
    const std::scoped_lock lock(mutex_);
    const std::optional<PendingStore> last = ReadNewest();
    return !last || last->username == username || !last->carriedFrom.empty();
}

std::vector<std::string> SaveFiles::KeptNames() const {
    std::vector<std::string> names = PlayerFiles::FindNumbered(conflictName_);
    for (std::string& name : PlayerFiles::FindNumbered(keptName_)) names.push_back(std::move(name));
    return names;
}

// Compares with the name up to its last dot: "save.kept" matches both save.kept.json and
// save.kept.2.json.
bool SaveFiles::HasBeenOffered(std::string_view name) const {
    return name.starts_with(std::string_view(keptName_).substr(0, keptName_.rfind('.')));
}

// Copies the file instead of renaming it, because it remains the confirmed document. Unlike in
// Write, errors reach the caller.
void SaveFiles::KeepConfirmed() {
    const std::scoped_lock lock(mutex_);
    const auto file = PlayerFiles::Read(confirmedName_);
    if (!file) throw std::runtime_error("the document isn't on this device");
    PlayerFiles::Write(PlayerFiles::FreeName(keptName_), *file);
}

void SaveFiles::MarkAsOffered(const std::string& name) {
    if (!HasBeenOffered(name)) SetAside(name, keptName_);
}

// Turns all links into links to earlier accounts, oldest first. A store C with follows {A, B} and
// carriedFrom {X} gives {X, A, B, C}.
void SaveFiles::CarryOver(const PendingStore& store) {
    onServer_.clear();
    carriedFrom_ = store.carriedFrom;
    carriedFrom_.insert(carriedFrom_.end(), store.follows.begin(), store.follows.end());
    carriedFrom_.push_back(store.hash);
}

// Chooses as ReadNewest does. Read has already moved an unreadable pending file away, so one that
// exists is the one that was returned.
void SaveFiles::Discard(std::exception_ptr error) {
    const std::scoped_lock lock(mutex_);
    PlayerFiles::SetAside(PlayerFiles::Exists(pendingName_) ? pendingName_ : confirmedName_, std::move(error));
}

void SaveFiles::StartAnew() {
    const std::scoped_lock lock(mutex_);
    // Completes the queue with the links of the old account before they are cleared, so that later
    // stores start without any.
    CompleteStores(lastNumber_);
    onServer_.clear();
    carriedFrom_.clear();
    // If the last store was 7, this makes 8 the written number: Write drops 7, Confirm leaves the
    // files alone, and the next store is 9.
    writtenNumber_ = ++lastNumber_;  // what other threads still want to write comes too late
    for (const std::string& name : {pendingName_, confirmedName_}) {
        // Each file has its own handler, so an error with the first doesn't keep the second in
        // place.
        Engine::CatchAndReport([&] { SetAside(name, leftName_); });
    }
}

void SaveFiles::SetAside(const std::string& name, const std::string& newName) {
    if (PlayerFiles::Exists(name)) PlayerFiles::Rename(name, PlayerFiles::FreeName(newName));
}

}  // namespace Qarn
