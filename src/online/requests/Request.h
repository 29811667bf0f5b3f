#pragma once

// A request to the backend, with the type of the expected answer:
//
//     struct VersionResponse {
//         std::string version, link;
//         void Fields(JsonFields& f) { f.Required("version", version), f("link", link); }
//     };
//     queue.Send(Request<VersionResponse>{
//         "/v2/appversion",
//         {{"platform", "android"}},
//         engine::Callback<const Reply<VersionResponse>&>::Of<&NimbraVersionService::OnVersion>(this)});
//
// The callback gets the HTTP status, and the answer only if it is complete: invalid JSON, a number that is
// too large, or a missing required key count as no answer.

#include <optional>
#include <string>

#include "engine/Callback.h"
#include "engine/web/Web.h"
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
struct Request {
    using Callback = engine::Callback<const Reply<Answer>&>;

    std::string path;      // behind the backend's address; may carry a query
    engine::WebForm form;  // a POST; without fields it is a GET
    Callback callback;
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
