#pragma once

#include <optional>
#include <string>
#include <utility>

#include "data/json/JsonRecord.h"
#include "save/ModifiedHook.h"

namespace Qarn {

// The identity that the player has signed in with, once the server has linked it to their account.
class NonFirebaseAuthSaveData final : public JsonRecord {
public:
    explicit NonFirebaseAuthSaveData(ModifiedHook modified) : modified_(std::move(modified)) {}

    // None if the player hasn't signed in.
    const std::optional<std::string>& AuthId() const { return authId_; }
    // An e-mail address or a phone number.
    const std::optional<std::string>& Email() const { return email_; }
    void Set(std::optional<std::string> authId, std::optional<std::string> email) {
        authId_ = std::move(authId);
        email_ = std::move(email);
        modified_();
    }

private:
    void Fields(JsonFields& f) override;

    ModifiedHook modified_;
    std::optional<std::string> authId_, email_;
};

}  // namespace Qarn
