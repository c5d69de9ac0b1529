#pragma once

#include <stdexcept>
#include <string>

#include "clans/ClanEnums.h"

namespace Qarn {

// The server has answered with a status that isn't a success, or hasn't answered at all.
class ServerRequestException : public std::runtime_error {
public:
    // A status of 0 means that there was no answer.
    ServerRequestException(const std::string& message, int status) : std::runtime_error(message), status_(status) {}
    int Status() const { return status_; }

private:
    int status_;
};

// The account was deleted, or has no document.
struct DeletedUserException : std::runtime_error {
    DeletedUserException() : std::runtime_error("The account was deleted") {}
};

// The clan server has refused a request. Players are told why.
class ClanException : public std::runtime_error {
public:
    ClanException(ClanResult result, const std::string& message) : std::runtime_error(message), result_(result) {}
    Qarn::ClanResult ClanResult() const { return result_; }

private:
    Qarn::ClanResult result_;
};

}  // namespace Qarn
