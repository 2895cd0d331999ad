#pragma once

#include "platform/services/web.h"
#include "progression/partner/house_partner.h"

#include <functional>

namespace game
{

// What the partner's service is asked and answers. The fields are its own, in its order.

struct RequestLogin
{
    REFLECTED(RequestLogin)
    std::string appToken;
    std::string clientOrigin;
    std::string clientId;
};

struct RequestRegisterEvent
{
    REFLECTED(RequestRegisterEvent)
    std::string promoId;
    /// New for each event.
    std::string eventId;
    std::string eventOrigin;
};

struct RequestCreateCode
{
    REFLECTED(RequestCreateCode)
    std::string promoId;
};

struct ResponseLoginSuccess
{
    REFLECTED(ResponseLoginSuccess)
    std::string clientToken;
};

struct ResponseRegisterEventSuccess
{
    REFLECTED(ResponseRegisterEventSuccess)
    bool hasCode = false;
};

struct ResponseCreateCodeSuccess
{
    REFLECTED(ResponseCreateCodeSuccess)
    /// Empty when there is none.
    std::string promoCode;
};

struct ResponseError
{
    REFLECTED(ResponseError)
    std::string error_code;
};

enum class ApiErrorType
{
    Unknown = 0,
    Auth = 1,
    Parameters = 2,
};

struct ApiError
{
    ApiErrorType Type = ApiErrorType::Unknown;
    ResponseError Error;
};

/// Asks the partner's service of the web. Each call ends in exactly one of its two callbacks, on a later frame unless
/// it lacks what it would have to send.
class WebService
{
public:
    static constexpr const char* UnknownErrorMessage = "unknown";
    static constexpr const char* AuthErrorMessage = "auth_error";
    static constexpr const char* ParametersErrorMessage = "invalid_parameters";
    static constexpr int SuccessCode = 200;
    static constexpr int BadRequestCode = 400;
    static constexpr int AuthErrorCode = 401;
    static constexpr int InvalidParametersRequestCode = 422;
    static constexpr const char* MimeJson = "application/json";
    static constexpr const char* DefaultEventOrigin = "undefined";
    static constexpr const char* HeaderAuthKey = "Authorization";
    static constexpr const char* HeaderAuthType = "Bearer";

    template <class Answer>
    using OnSuccess = std::function<void(const Answer&)>;
    using OnError = std::function<void(const ApiError&)>;

    /// The host runs the requests, and ends them.
    WebService(Component& host, const HamsterServiceData& data);

    void Login(OnSuccess<ResponseLoginSuccess> onSuccess, OnError onError);
    void RegisterEvent(OnSuccess<ResponseRegisterEventSuccess> onSuccess, OnError onError);
    void CreateCode(OnSuccess<ResponseCreateCodeSuccess> onSuccess, OnError onError);

    /// Of a log-in. Kept in memory only.
    void SetClientToken(const std::string& token) { _clientToken = token; }
    void SetClientId(const std::string& id) { _clientId = id; }
    void SetClientOrigin(const std::string& origin) { _clientOrigin = origin; }

    static ApiError UnknownError() { return {ApiErrorType::Unknown, {UnknownErrorMessage}}; }
    static ApiError AuthError() { return {ApiErrorType::Auth, {AuthErrorMessage}}; }
    static ApiError ParametersError() { return {ApiErrorType::Parameters, {ParametersErrorMessage}}; }

private:
    void AuthorizeRequest(WebRequest& request) const;
    void ConfigureRequest(WebRequest& request) const;
    /// With the client's token.
    template <class Answer>
    void Send(const std::string& method, std::string body, OnSuccess<Answer> onSuccess, OnError onError);
    template <class Answer>
    Routine RequestRoutine(WebRequest request, OnSuccess<Answer> onSuccess, OnError onError);
    /// What is no success.
    static ApiError ErrorOf(const std::optional<WebAnswer>& answer);

    Component& _host;
    const HamsterServiceData& _data;
    HousePartner _housePartner;
    Web _web;
    std::string _clientToken;
    std::string _clientId;
    std::string _clientOrigin;
};

} // namespace game
