#pragma once

#include <cstdint>
#include <exception>
#include <mutex>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

namespace Qarn {

// A document that the server may not have yet.
struct PendingStore {
    std::string username;
    std::string session;                           // in which the document was loaded
    std::string document;                          // as JSON text
    std::string orders = "[]", logEntries = "[]";  // which go with it, as JSON texts
    // Hashes of the documents that the server may have: the last one that it has confirmed, and those after it that got
    // no answer.
    std::vector<std::string> follows = {};
    std::int64_t number = 0;  // rises with each store

    // The body of the request.
    std::string Body() const;
};

// Keeps the newest document in a file until the server has confirmed it, so that nothing is lost when the app ends.
class PendingStoreFile {
public:
    // The files are in the given folder among the player's files: "" or "name/".
    explicit PendingStoreFile(const std::string& folder);

    // Completes a store with what it follows.
    void Prepare(PendingStore& store);
    // Writes the file, unless it has a newer document. Can be called from any thread. An error is only reported: on a
    // full disk, the server can still get the document.
    void Write(const PendingStore& store);
    // The server has this document.
    void Confirm(const PendingStore& store);
    // Returns what has to be stored before anything else, given the account and the document on the server. If the
    // account was played on another device since, the file is set aside.
    std::optional<PendingStore> Resume(std::string_view username, std::string_view serverDocument);
    // Called for a new account. A document of the old one that the server doesn't have is set aside.
    void StartAccount();
    // The file can't be used.
    void Discard(std::exception_ptr error);

private:
    // Renames the file, so that the player can choose later.
    void SetAside();

    const std::string name_, conflictName_;
    std::vector<std::string> onServer_;  // hashes of the documents that the server may have
    std::int64_t lastNumber_ = 0;
    std::mutex mutex_;  // guards the file and the next member
    std::int64_t writtenNumber_ = 0;
};

}  // namespace Qarn
