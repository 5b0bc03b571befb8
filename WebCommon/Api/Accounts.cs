/*
 * Defines the calls about accounts, each as a request class tied to the type of its answer. A
 * request passes its HTTP method, path, accepted status and two flags to AccountRequest, which
 * answers the base class from them. With hasBody the request object is itself the payload, so its
 * fields are what is sent; otherwise its data can only travel in the path. Where an id is in the
 * path, BuildPath inserts it escaped and BuildShownPath puts a mask in its place.
 */
using System.Text.Json.Serialization;

namespace Mrvn.Rest.Contracts;

/// <summary>A request about accounts. Bodies and answers contain credentials, so they never appear in a log.</summary>
public abstract class AccountRequest<TResult>(string method, string path, int accepted, bool hasBody = false, bool requiresToken = false)
    : RestRequestBase<TResult> where TResult : IRestMessage, new()
{
    public override RestServiceKind Service => RestServiceKind.Auth;
    public override string Method => method;
    public override string BuildPath() => path;
    /// <summary>
    /// Stays out of the JSON, since the object that has this property is also the one sent as the
    /// body.
    /// </summary>
    [JsonIgnore] public override int[] AcceptedStatusCodes => [accepted];
    public override bool RequiresAccessToken => requiresToken;
    /// <summary>
    /// Holds for all account requests, even the list of heroes, so a new subclass is covered
    /// without doing anything.
    /// </summary>
    public override bool CarriesCredentials => true;
    /// <summary>
    /// A field added to a request with hasBody becomes part of the payload; without hasBody it
    /// would go nowhere unless BuildPath uses it.
    /// </summary>
    protected override object RequestPayload => hasBody ? this : null;
}

/// <summary>The credentials that an account logs in with.</summary>
public abstract class CreateUserResponse : RestResponseBase
{
    public string UserId;
    public string UserSecret;
}

/// <summary>
/// Sends no body, id or token. The answer brings the UserId and UserSecret that LoginRequest has
/// fields for.
/// </summary>
public class CreateGuestUserRequest() : AccountRequest<CreateGuestUserResponse>("POST", "/api/v1/users", 201);

public class CreateGuestUserResponse : CreateUserResponse;

public class CreateGoogleUserRequest() : AccountRequest<CreateGoogleUserResponse>("PUT", "/api/v1/users/google/", 201)
{
    public string GoogleUserId;

    /// <summary>
    /// The fixed path ends with a slash and the id follows, so a raw slash inside the id would
    /// start another segment.
    /// </summary>
    public override string BuildPath() => base.BuildPath() + Escape(GoogleUserId);
    /// <summary>
    /// Starts from the base path, not from this class's BuildPath, which already contains the id.
    /// </summary>
    public override string BuildShownPath() => base.BuildPath() + Masked;
}

public class CreateGoogleUserResponse : CreateUserResponse;

public class CreateFacebookUserRequest() : AccountRequest<CreateFacebookUserResponse>("PUT", "/api/v1/users/facebook/", 201)
{
    public string FacebookAppId;
    public string FacebookUserId;

    /// <summary>
    /// App 12 and user 34 give /api/v1/users/facebook/12/34, so the order of the two ids matters.
    /// </summary>
    public override string BuildPath() => $"{base.BuildPath()}{Escape(FacebookAppId)}/{Escape(FacebookUserId)}";
    /// <summary>
    /// Only the user's id is masked; the app's id stays readable.
    /// </summary>
    public override string BuildShownPath() => $"{base.BuildPath()}{Escape(FacebookAppId)}/{Masked}";
}

public class CreateFacebookUserResponse : CreateUserResponse;

public class CreateSolvarineUserRequest()
    : AccountRequest<CreateSolvarineUserResponse>("PUT", "/api/v1/users/solvarine/", 201, hasBody: true)
{
    public string SolvarineUserId;
    public string SolvarinePrivateKey;

    /// <summary>
    /// The id goes into the path and, as a field of the payload, into the body too. The private key
    /// is only in the body.
    /// </summary>
    public override string BuildPath() => base.BuildPath() + Escape(SolvarineUserId);
    public override string BuildShownPath() => base.BuildPath() + Masked;
}

public class CreateSolvarineUserResponse : CreateUserResponse;

public class LoginRequest() : AccountRequest<LoginResponse>("POST", "/api/v1/sessions", 201, hasBody: true)
{
    public string UserId;
    public string UserSecret;
    public int LanguageId;
}

public class LoginResponse : RestResponseBase
{
    public int UserType;
    public string AccessToken;
    public int LastVirtualGameServerId1;
    public int LastVirtualGameServerId2;
    public SharingEventReceiveData SharingEventReceive;

    /// <summary>The sharing event that brought the account here.</summary>
    public class SharingEventReceiveData : RestMessageBase
    {
        public int EventId;
        public bool Rewarded;
    }
}

public class OfficialLoginRequest() : AccountRequest<OfficialLoginResponse>("POST", "/api/v1/sessions/official", 201, hasBody: true)
{
    public string Account;
    public string Secret;
}

/// <summary>
/// Contains no access token, unlike LoginResponse. UserId and UserSecret are what a LoginRequest
/// takes, and that login then yields the token.
/// </summary>
public class OfficialLoginResponse : RestResponseBase
{
    public string UserId;
    public string UserSecret;
    public int UserType;
    public bool Registered;
}

/// <summary>Gives the account that is logged in an official name and a password.</summary>
public class BindOfficialUserRequest()
    : AccountRequest<BindOfficialUserResponse>("POST", "/api/v1/sessions/official/bind", 200, hasBody: true, requiresToken: true)
{
    /// <summary>
    /// Success is status 200 here, while the other POST requests accept 201.
    /// </summary>
    public string Account;
    public string Secret;
}

public class BindOfficialUserResponse : RestResponseBase
{
    public string Account;
    public string UserId;
}

/// <summary>
/// Has no fields, and its path says "me", so only the access token can tell whose heroes are meant.
/// </summary>
public class UserHerosRequest() : AccountRequest<UserHerosResponse>("GET", "/api/v1/users/me/heroes", 200, requiresToken: true);

public class UserHerosResponse : RestListResponseBase<UserHerosResponse.UserHeroItem>
{
    public class UserHeroItem : RestMessageBase
    {
        public int VirtualGameServerId;
        public string HeroId;
        public string Name;
        public int ServerId;
    }
}

/// <summary>Reports whose link brought a hero, once the hero has reached the event's level.</summary>
public class SharingEventRewardRequest()
    : AccountRequest<SharingEventRewardResponse>("POST", "/api/v1/sharing-events/rewards", 201, hasBody: true, requiresToken: true)
{
    public int EventId;
    public string HeroId;
    public string SenderHeroId;
}

/// <summary>
/// Adds no fields, but AccountRequest still needs a type with a parameterless constructor for the
/// answer.
/// </summary>
public class SharingEventRewardResponse : RestResponseBase;

public class PurchaseRequest() : AccountRequest<PurchaseResponse>("POST", "/api/v1/purchases", 201, hasBody: true, requiresToken: true)
{
    /// <summary>
    /// Nothing is checked here: a string that the caller leaves unset is null in the payload.
    /// </summary>
    public int StoreType;
    public int VirtualGameServerId;
    public string HeroId;
    public string LogId;
    public string PurchaseData;
    public string Signature;
    public string Receipt;
}

public class PurchaseResponse : RestResponseBase;

/// <summary>
/// Has its own path and the fields of PurchaseRequest except LogId and Receipt.
/// </summary>
public class PurchaseExceptionalLogRequest()
    : AccountRequest<PurchaseExceptionalLogResponse>("POST", "/api/v1/purchase-exceptions", 201, hasBody: true, requiresToken: true)
{
    public int StoreType;
    public int VirtualGameServerId;
    public string HeroId;
    public string PurchaseData;
    public string Signature;
}

public class PurchaseExceptionalLogResponse : RestResponseBase;
