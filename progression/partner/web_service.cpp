/*
 * Turns calls into JSON posts and their answers into one of two callbacks. The log-in sends the
 * app's token with the client's origin and id; the other calls go through Send, which needs the
 * client's token. The caller has to hand that token over with SetClientToken after a log-in, as
 * nothing here stores it. RequestRoutine fills in the common settings, gets the answer from the
 * house partner or the web, and reads it.
 */
#include "progression/partner/web_service.h"

#include "platform/data/json.h"
#include "platform/game.h"
#include "progression/partner/hamster_service_data.h"

namespace game
{
namespace
{

/// Nothing for what is no such record: a proxy or a page for maintenance may have answered.
template <class Record>
std::optional<Record> Read(const std::string& body)
{
    try
    {
        return FromJson<Record>(body);
    }
    catch (const JsonError&)
    {
        return std::nullopt;
    }
}

/// Sixteen random bytes as two numbers.
std::string CreateEventId(Random& random)
{
    std::string id = random.Id();
    // Of 32 characters, the dash would come after the sixteenth.
    return id.insert(id.size() / 2, "-");
}

} // namespace

WebService::WebService(Component& host, const HamsterServiceData& data)
    : _host(host), _data(data), _housePartner(host.game(), data)
{
}

void WebService::Login(OnSuccess<ResponseLoginSuccess> onSuccess, OnError onError)
{
    // Fails at once, within the caller's own call, until SetClientOrigin and SetClientId have both
    // given a text.
    if (_clientOrigin.empty() || _clientId.empty())
        return onError(ParametersError());
    WebRequest request{.address = _data.url() + _data.methodLogin,
                       .body = ToJson(RequestLogin{_data.token(), _clientOrigin, _clientId})};
    _host.StartRoutine(RequestRoutine(std::move(request), std::move(onSuccess), std::move(onError)));
}

void WebService::RegisterEvent(OnSuccess<ResponseRegisterEventSuccess> onSuccess, OnError onError)
{
    const RequestRegisterEvent event{_data.promoId, CreateEventId(_host.game().random()), DefaultEventOrigin};
    Send(_data.methodRegisterEvent, ToJson(event), std::move(onSuccess), std::move(onError));
}

void WebService::CreateCode(OnSuccess<ResponseCreateCodeSuccess> onSuccess, OnError onError)
{
    Send(_data.methodCreateCode, ToJson(RequestCreateCode{_data.promoId}), std::move(onSuccess), std::move(onError));
}

template <class Answer>
void WebService::Send(const std::string& method, std::string body, OnSuccess<Answer> onSuccess, OnError onError)
{
    if (_clientToken.empty())
        return onError(AuthError());
    WebRequest request{.address = _data.url() + method, .body = std::move(body)};
    AuthorizeRequest(request);
    _host.StartRoutine(RequestRoutine(std::move(request), std::move(onSuccess), std::move(onError)));
}

void WebService::AuthorizeRequest(WebRequest& request) const
{
    request.headers.emplace_back(HeaderAuthKey, std::string(HeaderAuthType) + " " + _clientToken);
}

void WebService::ConfigureRequest(WebRequest& request) const
{
    request.contentType = MimeJson;
    request.timeout = float(_data.timeoutSeconds);
    request.redirectLimit = _data.redirectLimit;
}

// Takes its arguments by value, since the coroutine goes on after its caller has returned.
template <class Answer>
Routine WebService::RequestRoutine(WebRequest request, OnSuccess<Answer> onSuccess, OnError onError)
{
    ConfigureRequest(request);
    // The house partner answers without waiting, so this pause is what keeps its callbacks out of
    // the caller's call.
    co_await NextFrame();
    std::optional<WebAnswer> answer;
    if (HousePartner::Serves(request.address))
        answer = _housePartner.Answer(request);
    else
        answer = co_await _web.Post(std::move(request));
    // Only a readable body leads to the early return; all else reaches the one onError below, so
    // no request calls both.
    if (answer && answer->status == SuccessCode)
    {
        if (const std::optional<Answer> success = Read<Answer>(answer->body))
        {
            onSuccess(*success);
            co_return;
        }
    }
    onError(ErrorOf(answer));
}

// No answer counts as status 0 and is unknown, like a 500 or a 200 with an unreadable body. A 400
// passes on the service's own error code if the body holds one.
ApiError WebService::ErrorOf(const std::optional<WebAnswer>& answer)
{
    switch (answer ? answer->status : 0)
    {
    case BadRequestCode:
        if (const std::optional<ResponseError> error = Read<ResponseError>(answer->body))
            return {ApiErrorType::Parameters, *error};
        return ParametersError();
    case AuthErrorCode: return AuthError();
    case InvalidParametersRequestCode: return ParametersError();
    default: return UnknownError();
    }
}

REFLECT_FIELDS(RequestLogin, appToken, clientOrigin, clientId)
REFLECT_FIELDS(RequestRegisterEvent, promoId, eventId, eventOrigin)
REFLECT_FIELDS(RequestCreateCode, promoId)
REFLECT_FIELDS(ResponseLoginSuccess, clientToken)
REFLECT_FIELDS(ResponseRegisterEventSuccess, hasCode)
REFLECT_FIELDS(ResponseCreateCodeSuccess, promoCode)
REFLECT_FIELDS(ResponseError, error_code)

} // namespace game
