#pragma once

// What comes back for a request to the backend, with the type of the expected answer:
//
//     struct VersionResponse {
//         std::string version, link;
//         void Fields(JsonFields& f) { f.Required("version", version), f("link", link); }
//     };
//     void NimbraVersionService::OnVersion(const Reply<VersionResponse>& reply) { ... }
//
//     queue.Send("/v2/appversion", {{"platform", "android"}}, this, &NimbraVersionService::OnVersion);
//
// The reply has the HTTP status, and the answer only if it is complete: invalid JSON, a number that is too
// large, or a missing required key count as no answer.

#include <optional>
#include <string>

#include "gamedb/RecordFields.h"

namespace velmora {

using transaction::db::JsonFields;

template <class Answer>
struct Reply {
    int status;
    const std::string& text;
    std::optional<Answer> answer;  // with status 200 only
};

template <class Answer>
Reply<Answer> ReadReply(int status, const std::string& text) {
    Reply<Answer> reply{status, text, std::nullopt};
    if (status != 200) return reply;
    const auto json = engine::Json::Parse(text);
    Answer answer;
    if (json && JsonFields::Read(*json, answer)) reply.answer = std::move(answer);
    return reply;
}

}  // namespace velmora
