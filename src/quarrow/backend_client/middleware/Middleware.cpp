/*
 * Carries a request through the chain to the network and its answer back. Each step changes the
 * shared request on the way in, or the response on the way out, around its co_await of
 * InvokeNextAsync. The innermost step creates the response with only its message; the parse step
 * fills it and turns bad statuses into exceptions, which the outer steps repeat, translate or log.
 * Because the retry step lies outside caching, parsing and sending, each of those runs anew for
 * every try. Log texts are masked by the helpers at the top.
 */
#include "quarrow/backend_client/middleware/Middleware.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/base/TypeName.h"
#include "engine/net/Encoding.h"
#include "engine/tasks/TaskLoop.h"
#include "quarrow/backend_client/base/ApiResponseException.h"
#include "quarrow/backend_client/base/VMRUtil.h"
#include "quarrow/backend_client/middleware/Diagnostics.h"

namespace Velmora::Services::Middleware {
namespace {

using Exceptions::ApiResponseException;
using Requests::Http::HttpRequestMessage;

constexpr std::string_view Mask = "***";

// The address without what identifies the device or opens an account.
std::string MaskedUri(const std::string& uri) {
    // Rebuilds the query pair by pair: "/a?token=x&b=1" becomes "/a?token=***&b=1". A new
    // parameter that must stay out of the log has to be added to the names below.
    size_t question = uri.find('?');
    if (question == std::string::npos) return uri;
    std::string masked = uri.substr(0, question + 1);
    std::string_view rest = std::string_view(uri).substr(question + 1);
    while (!rest.empty()) {
        std::string_view pair = rest.substr(0, rest.find('&'));
        // A pair without "=" counts as a name as a whole.
        std::string_view name = pair.substr(0, pair.find('='));
        bool secret = name == "device_id" || name == "deviceId" || name == "idfa" || name == "token" ||
                      name == "serviceId";
        masked += secret ? fmt::format("{}={}", name, Mask) : std::string(pair);
        // The last pair has no "&" after it, so the step is limited to what is left; removing more
        // than that is undefined.
        rest.remove_prefix(std::min(pair.size() + 1, rest.size()));
        if (!rest.empty()) masked += '&';
    }
    return masked;
}

std::string DescribeHeaders(const Engine::HttpHeaders& headers) {
    std::string text;
    for (const Engine::HttpHeader& header : headers) {
        // Header names are compared without case, as HTTP treats them.
        bool secret = Engine::EqualWithoutCase(header.name, "Authorization") ||
                      Engine::EqualWithoutCase(header.name, "X-Serverkey");
        if (!text.empty()) text += ", ";
        text += fmt::format("[{}, {}]", header.name, secret ? Mask : std::string_view(header.value));
    }
    return text;
}

// Returns a view of the body it was given, so the body must outlive the result.
std::string_view LoggedBody(const Call& call, std::string_view body) {
    return call.description->holdsCredentials ? Mask : body;
}

// Logs the exception that is being handled. A refusal may repeat what it refuses.
void LogException(Logging::ILogger& logger, const Call& call) {
    // Call this only inside a catch block: with no exception being handled, the bare throw ends
    // the program. The rethrow serves to find the type. The masked copy goes to the log alone, and
    // the caller's own throw still passes on the original.
    std::exception_ptr error = std::current_exception();
    try {
        throw;
    } catch (const ApiResponseException& refusal) {
        if (call.description->holdsCredentials) {
            error = std::make_exception_ptr(
                ApiResponseException(refusal.StatusCode(), refusal.Reason(), std::string(Mask)));
        }
    } catch (...) {
    }
    logger.LogException(error);
}

}  // namespace

Engine::Task<Response> GameServerErrorHandlingMiddleware::InvokeAsync(Call call) {
    try {
        co_return co_await InvokeNextAsync(call);
    } catch (const ApiResponseException& error) {
        LogException(Logger(), call);
        // The session is optional; without one the new error carries an empty token.
        const std::optional<Session>& session = call.request->session;
        // Callers log what they catch, too.
        throw GameServer::ApiResponseException(error.StatusCode(),
                                               std::string(LoggedBody(call, error.Contents())), -1,
                                               session ? session->authToken : "");
    } catch (...) {
        // Everything else keeps its type, including the RetryExceededException of a request with
        // retry settings.
        LogException(Logger(), call);
        throw;
    }
}

Engine::Task<Response> ValidationMiddleware::InvokeAsync(Call call) {
    // This step lies outside the retry step, so a request that fails here is neither sent nor
    // tried again.
    if (!call.request->serverInfo) {
        throw Exceptions::ArgumentNullException("ServerInfo", "ServerInfo is not set in request!");
    }
    call.description->Validate(*call.request);
    co_return co_await InvokeNextAsync(call);
}

Engine::Task<Response> RetryMiddleware::InvokeAsync(Call call) {
    auto retry = call.request->retrySettings;
    if (!retry) co_return co_await InvokeNextAsync(call);

    std::vector<std::exception_ptr> errors;
    while (true) {
        try {
            co_return co_await InvokeNextAsync(call);
        } catch (...) {
            // Only stored here, because a coroutine may not co_await inside a catch block; the
            // wait follows below.
            errors.push_back(std::current_exception());
        }
        // Checked after a try, so at least one is made. Four attempts mean three waits, and even a
        // single failed try ends as RetryExceededException.
        if (static_cast<int>(errors.size()) >= retry->AttemptCount()) break;
        // The interval is in milliseconds: 500 waits half a second. Asking for it also advances
        // the settings to the next, longer delay.
        co_await Engine::UnscaledSeconds(static_cast<float>(retry->GetNextRetryInterval()) / 1000);
    }
    Exceptions::RetryExceededException exceeded(std::move(errors));
    // The long text may repeat what the server answered, so a call with credentials logs only the
    // short one.
    Logger().LogError(call.description->holdsCredentials ? exceeded.what() : exceeded.ToString());
    throw exceeded;
}

Engine::Task<Response> StaticCachingMiddleware::InvokeAsync(Call call) {
    if (!call.description->staticCache) co_return co_await InvokeNextAsync(call);

    // The request's address is the cache key, for the tag as well as the content.
    std::string key = Requests::Http::HttpRequestParser::GetRequestUri(*call.request, *call.description);
    std::string known = cache_->GetETag(key);
    // An earlier try may have left its tag in the same request, so it is removed before the
    // current one is added.
    std::erase_if(call.request->customHeaders,
                  [](const auto& header) { return header.name == "If-None-Match"; });
    if (!known.empty()) call.request->customHeaders.push_back({"If-None-Match", known});

    Response response = co_await InvokeNextAsync(call);
    std::string tag = VMRUtil::GetETag(response->message);
    // 304 carries no body: the server confirms the tag that was sent, and the kept content is read
    // in its place. Without a sent tag there is nothing to read, hence the error.
    if (response->message.status == 304) {
        if (known.empty()) throw Exceptions::VMRException("Nothing has changed, but no answer is kept.");
        response->FillFromJSON(cache_->GetCachedValue(key), call.request->jsonSerializerSettings);
    } else if (!tag.empty()) {
        // Error statuses have already been thrown by the parse step, so they never replace a kept
        // answer.
        cache_->SaveToCache(key, tag, response->content);
    } else {
        // Without a tag the answer is still returned, just not kept. The log names its type.
        const Responses::HttpResponseBase<>& answer = *response;
        Logger().LogError(fmt::format("{}: No ETag", Engine::ShortTypeName(typeid(answer))));
    }
    co_return response;
}

Engine::Task<Response> HashMiddleware::InvokeAsync(Call call) {
    Response response = co_await InvokeNextAsync(call);
    // Works on the way back, since the hash needs the answer that the parse step has read.
    response->CalculateHash();
    co_return response;
}

Engine::Task<Response> ResponseParseMiddleware::InvokeAsync(Call call) {
    Response response = co_await InvokeNextAsync(call);
    // A failure to read is held back so that the status is judged first. A 500 with a body that is
    // not JSON is then reported as a 500, not as a parse error.
    std::exception_ptr unreadable;
    try {
        response->DeconstructMessage(call.request->jsonSerializerSettings);
    } catch (...) {
        unreadable = std::current_exception();
    }
    const Engine::HttpResponse& message = response->message;
    const std::string& id = call.request->requestId;
    if (!Logger().IsSilent()) {
        std::string status(Engine::ReasonPhrase(message.status));
        // A status without a known phrase is logged as its number.
        if (status.empty()) status = std::to_string(message.status);
        Logger().LogDebug(
            fmt::format("{{{}}} RECEIVED MESSAGE: ({}) {}", id, status, LoggedBody(call, response->content)));
    }
    VMRDiagnostics::Instance().RegisterHttpResponse(id, message.status, response->content);
    // 304 passes because the caching step outside handles it; 299 is still a success, 300 an
    // error.
    if ((message.status < 200 || message.status > 299) && message.status != 304) {
        auto error =
            std::make_exception_ptr(ApiResponseException(message.status, message.reason, response->content));
        VMRDiagnostics::Instance().RegisterHttpError(id, error);
        std::rethrow_exception(error);
    }
    // The status was good but the body could not be read, so the held error goes out now.
    if (unreadable) std::rethrow_exception(unreadable);
    co_return response;
}

Engine::Task<Response> WebApiSendMiddleware::InvokeAsync(Call call) {
    HttpRequestMessage message =
        Requests::Http::HttpRequestParser::ParseRequest(*call.request, *call.description);
    if (!Logger().IsSilent()) {
        Logger().LogDebug(fmt::format("{{{}}} SENDING MESSAGE: {} {}\n{}\nHeaders: {}",
                                      call.request->requestId, message.method, MaskedUri(message.requestUri),
                                      message.body ? LoggedBody(call, *message.body) : "No body",
                                      DescribeHeaders(message.headers)));
    }
    // Must come before the moves below, which empty the message. Handlers see the body before it
    // is compressed.
    VMRDiagnostics::Instance().RegisterHttpRequest(call.request->requestId, message);

    Engine::HttpRequest request;
    request.method = std::move(message.method);
    request.url = std::move(message.requestUri);
    request.timeoutSeconds = call.request->timeoutSeconds;
    // This assignment replaces the whole list, so the message's own headers are appended after it.
    request.headers = {{"Accept", "application/json"}, {"Accept-Encoding", "gzip, deflate"}};
    std::move(message.headers.begin(), message.headers.end(), std::back_inserter(request.headers));
    // Body and Content-Encoding go together: the server needs the header to unpack it. A request
    // without a body gets neither.
    if (message.body) {
        request.body = Engine::GzipCompress(*message.body);
        request.headers.push_back({"Content-Encoding", "gzip"});
    }
    // The description makes the concrete response type; the outer steps handle it through its
    // base.
    Response response = call.description->makeResponse();
    response->message = co_await network_.SendAsync(std::move(request), call.request->cancellationToken);
    co_return response;
}

bool SessionRefreshMiddleware::IsSessionRefreshRequired(const std::optional<Session>& session) {
    // Asks whether the session will have ended 300 seconds from now: at 12:00, one that ends at
    // 12:04 is due. Without a refresh token it cannot be renewed, so the answer is no.
    return session && !session->refreshToken.empty() &&
           session->WillExpire(Engine::SystemClock().UtcNow().AddSeconds(300));
}

Engine::Task<Response> SessionRefreshMiddleware::InvokeAsync(Call call) {
    Requests::Http::RequestSettings& request = *call.request;
    if (request.sessionRefreshProvider && IsSessionRefreshRequired(request.session)) {
        // Awaited before the next step, because the message is built from this request further in.
        // If the renewal throws, the request is not sent.
        co_await request.sessionRefreshProvider->Refresh(*request.session);
    }
    co_return co_await InvokeNextAsync(call);
}

Engine::Task<Response> ErrorHandlingMiddleware::InvokeAsync(Call call) {
    try {
        co_return co_await InvokeNextAsync(call);
    } catch (...) {
        // Unlike the game server's step, this one translates nothing; the same exception goes on
        // to the caller.
        LogException(Logger(), call);
        throw;
    }
}

}  // namespace Velmora::Services::Middleware
