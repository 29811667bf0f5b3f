#pragma once

// How players' devices come in: the server with its lines. Each line has a thread of its own and an end, and
// nobody may hold more than a part of them. So whoever sends letter by letter, or nothing, or opens hundreds
// of lines, keeps nobody else waiting.

#include <httplib.h>

#include <memory>
#include <string>
#include <utility>

namespace velmora::backend {

/// What a server's queue of lines answers: whether it takes one more, or nothing in older versions of the
/// library.
using Taken = decltype(std::declval<httplib::TaskQueue&>().enqueue({}));

/// Over https when there are a certificate and its key. Of whoever calls from the balancer's address, the
/// door believes what the headers say about the caller.
std::unique_ptr<httplib::Server> MakeDoor(const std::string& certificate = {}, const std::string& key = {},
                                          const std::string& balancer = {});

/// By what callers are told apart: whoever has an address of the long kind has all others of the network,
/// too.
std::string CallerOf(const std::string& address);

}  // namespace velmora::backend
