#pragma once

#include <cstdint>
#include <deque>
#include <exception>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "data/json/Json.h"

namespace Qarn {

// A document on its way to the server.
struct PendingStore {
    std::string session = {};                      // in which the document was loaded
    std::string document = {};                     // as JSON text
    std::string orders = "[]", logEntries = "[]";  // which go with it, as JSON texts
    std::string username = {};
    // Hashes of the documents that the server may have: the last one that it has confirmed, and those after it that got
    // no answer.
    std::vector<std::string> follows = {};
    // The same for earlier accounts, if the document was carried over because the server didn't know them any more.
    std::vector<std::string> carriedFrom = {};
    std::int64_t number = 0;  // rises with each store, so that the server can tell which is newer
    std::string hash = {};    // of the document

    // The body of the request.
    std::string Body() const;
};

// The documents that a device keeps, so that nothing is lost when the app ends or the server loses its data:
//
//   save.pending.json    the newest one, until the server has confirmed it
//   save.confirmed.json  the last one that the server has confirmed
//   save.conflict.json   one that another device's document has replaced, for the player to choose. Further ones are
//                        save.conflict.2.json and so on.
//   save.kept.json       the same, after the player has been asked
//   save.left.json       the last one of an account that the player has left or deleted, for the support
class SaveFiles {
public:
    // The files are in the given folder among the player's files: "" or "name/".
    explicit SaveFiles(const std::string& folder);

    // Adds a store, which has a session, a username, orders and log entries. Write completes it, because printing a
    // large document takes long.
    std::shared_ptr<const PendingStore> Add(PendingStore store, Json document);
    // Writes the file, unless it has a newer document. Can be called from any thread. An error is only reported: on a
    // full disk, the server can still get the document.
    void Write(const PendingStore& store);
    // The server has this document.
    void Confirm(const PendingStore& store);
    // Returns what has to be stored before anything else, given the account and the document on the server: a document
    // that didn't arrive, or one that the server has lost since.
    std::optional<PendingStore> Resume(const std::string& username, const std::string& serverDocument);
    // Returns the newest document on this device, for a server that doesn't know the player.
    std::optional<PendingStore> Last();
    // Whether the newest document on this device may have begun in this earlier account, or there is none. Otherwise
    // the player has begun anew since, and that account would bring old progress back.
    bool MayComeFrom(const std::string& username);
    // Returns the names of the files with documents that the player can choose instead of theirs.
    std::vector<std::string> KeptNames() const;
    bool HasBeenOffered(std::string_view name) const;
    static std::optional<PendingStore> Read(const std::string& name);
    // Lets the player choose the document that the server has, too.
    void KeepConfirmed();
    // The player has been asked about this one.
    void MarkAsOffered(const std::string& name);
    // The document that Resume or Last has returned can't be used.
    void Discard(std::exception_ptr error);
    // The player begins anew, or goes on in another account. They aren't asked about the documents.
    void StartAnew();

private:
    struct Unprinted {
        std::shared_ptr<PendingStore> store;
        Json document;
    };

    // Each store needs the hashes of those before it, so this completes them in order. The caller has locked mutex_.
    void CompleteStores(std::int64_t lastNumber);
    std::optional<PendingStore> ReadNewest();
    static void SetAside(const std::string& name, const std::string& newName);
    // The player goes on with this document in another account.
    void CarryOver(const PendingStore& store);

    const std::string pendingName_, confirmedName_, conflictName_, keptName_, leftName_;
    std::int64_t lastNumber_ = 0;
    std::mutex unprintedMutex_;  // guards the next member, so that Add never waits for a file
    std::deque<Unprinted> unprinted_;
    std::mutex mutex_;                                 // guards the files and the next members
    std::vector<std::string> onServer_, carriedFrom_;  // for the next store that is completed
    std::int64_t writtenNumber_ = 0;
};

}  // namespace Qarn
