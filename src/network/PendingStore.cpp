/*
 * Decides, by comparing SHA-1 hashes, whether a document that was kept on the device may still be
 * sent to the server. Prepare numbers a store and notes its predecessors, Write puts it in the
 * file, and Confirm deletes the file once the server has caught up. After a restart, Resume
 * compares the server's document with the file. The list of hashes is changed outside the lock, so
 * Prepare, Confirm, Resume and StartAccount must not run at the same time.
 */
#include "network/PendingStore.h"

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

static std::string HashOf(std::string_view document) { return Engine::ToHex(Engine::Sha1(document)); }

std::string PendingStore::Body() const {
    // The document is a text in the body, not an object.
    return "{\"state\":" + PrintJson(document) + ",\"orders\":" + orders + ",\"logentries\":" + logEntries + "}";
}

PendingStoreFile::PendingStoreFile(const std::string& folder)
    : name_(folder + "save.pending.json"), conflictName_(folder + "save.conflict.json") {}

// Each unanswered store lengthens the list. With A confirmed, B follows [A], and C follows [A, B].
void PendingStoreFile::Prepare(PendingStore& store) {
    store.number = ++lastNumber_;
    store.follows = onServer_;
    // Added after the copy above, so that a document isn't listed among its own predecessors.
    onServer_.push_back(HashOf(store.document));
}

void PendingStoreFile::Write(const PendingStore& store) {
    Json follows = Json::Array();
    for (const std::string& hash : store.follows) follows.Append(hash);
    const std::string text =
        PrintJson(Json::Object("UserId", store.username, "Follows", std::move(follows), "Orders", store.orders,
                               "LogEntries", store.logEntries, "Document", store.document));
    const std::scoped_lock lock(mutex_);
    // Writes can overtake each other on different threads: once store 5 is in the file, a late
    // store 4 is dropped.
    if (store.number < writtenNumber_) return;
    Engine::CatchAndReport([&] {
        PlayerFiles::Write(name_, text);
        // Comes after the write, so that a failed one doesn't count as written.
        writtenNumber_ = store.number;
    });
}

void PendingStoreFile::Confirm(const PendingStore& store) {
    const auto confirmed = std::ranges::find(onServer_, HashOf(store.document));
    // Drops what came before the confirmed document but keeps that one: confirming B turns [A, B,
    // C] into [B, C].
    if (confirmed != onServer_.end()) onServer_.erase(onServer_.begin(), confirmed);
    const std::scoped_lock lock(mutex_);
    // If store 5 is in the file when 4 is confirmed, the file stays, because 5 is still
    // unconfirmed.
    if (store.number >= writtenNumber_) PlayerFiles::Delete(name_);
}

std::optional<PendingStore> PendingStoreFile::Resume(std::string_view username, std::string_view serverDocument) {
    const std::string onServer = HashOf(serverDocument);
    onServer_ = {onServer};
    const std::scoped_lock lock(mutex_);
    const std::optional<std::string> file = PlayerFiles::Read(name_);
    if (!file) return std::nullopt;
    PendingStore store;
    try {
        const Json json = ParseJson(*file);
        store.username = json["UserId"].AsText();
        store.document = json["Document"].AsText();
        store.orders = json["Orders"].AsText();
        store.logEntries = json["LogEntries"].AsText();
        store.follows = JSONObjectUtils::LoadStringsFromArray(json["Follows"]);
    } catch (const std::exception&) {
        PlayerFiles::SetAside(name_, std::current_exception());
        return std::nullopt;
    }
    if (store.username == username && HashOf(store.document) == onServer) {  // only the answer was lost
        PlayerFiles::Delete(name_);
        return std::nullopt;
    }
    // The server still has a document that this one was built on, so storing it overwrites nothing
    // from elsewhere.
    if (store.username == username && std::ranges::count(store.follows, onServer)) return store;
    SetAside();
    return std::nullopt;
}

void PendingStoreFile::StartAccount() {
    onServer_.clear();
    const std::scoped_lock lock(mutex_);
    SetAside();
}

void PendingStoreFile::Discard(std::exception_ptr error) {
    const std::scoped_lock lock(mutex_);
    PlayerFiles::SetAside(name_, std::move(error));
}

// The caller must hold mutex_, which can't be locked twice by the same thread.
void PendingStoreFile::SetAside() {
    if (PlayerFiles::Exists(name_)) PlayerFiles::Rename(name_, conflictName_);
}

}  // namespace Qarn
