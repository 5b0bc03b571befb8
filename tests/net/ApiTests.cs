/*
 * Checks how REST requests become an address and a JSON body, and how strictly responses are read.
 * Requests are compared as whole strings without being sent, so a changed escape, member order or
 * number format fails. Responses go through RestJson.Deserialize, where some nulls are accepted
 * and others throw JsonException.
 */
using System.Text.Json;
using Mrvn.Rest;
using Mrvn.Rest.Contracts;

namespace Mrvn.Tests;

public class ApiTests
{
    /// <summary>
    /// Values are percent-encoded as UTF-8: "ü/1" becomes %C3%BC%2F1, so its slash can't start a
    /// new path segment, while the JSON body keeps the same text unescaped.
    /// </summary>
    public static TheoryData<RestRequestBase, string, string?> Requests => new()
    {
        { new RiruzAvavVersionRequest { PlatformId = 1, VersionName = "1.0 b/2", BuildNo = 7 },
            "GET /api/v1/client-releases?platformId=1&versionName=1.0%20b%2F2&buildNo=7", null },
        { new ClientTextMetaDatasRequest { LanguageId = 11 }, "GET /api/v1/client-texts/11", null },
        { new AnnouncementsRequest(), "GET /api/v1/announcements", null },
        { new AnnouncementsRequest { LanguageId = 11 }, "GET /api/v1/announcements?languageId=11", null },
        { new CreateGuestUserRequest(), "POST /api/v1/users", null },
        { new CreateFacebookUserRequest { FacebookAppId = "a b", FacebookUserId = "c/d" }, "PUT /api/v1/users/facebook/a%20b/c%2Fd", null },
        { new CreateSolvarineUserRequest { SolvarineUserId = "ü/1", SolvarinePrivateKey = "k" },
            "PUT /api/v1/users/solvarine/%C3%BC%2F1", """{"solvarineUserId":"ü/1","solvarinePrivateKey":"k"}""" },
        { new LoginRequest { UserId = "u", LanguageId = 11 }, "POST /api/v1/sessions", """{"userId":"u","languageId":11}""" },
    };

    [Theory, MemberData(nameof(Requests))]
    public void Each_request_has_the_expected_address_and_body(RestRequestBase request, string address, string? body)
    {
        var query = request.BuildQuery();
        // BuildQuery must return null rather than an empty string when no parameter is set, or the
        // address would end in a bare "?".
        Assert.Equal(address, $"{request.Method} {request.BuildPath()}{(query == null ? "" : "?" + query)}");
        Assert.Equal(body, request.BuildBody());
    }

    [Fact]
    public void Responses_may_omit_members_but_not_required_values()
    {
        var heroes = RestJson.Deserialize<UserHerosResponse>("""[{"heroId":"h","level":3,"name":null}]""");
        Assert.Equal("h", Assert.Single(heroes).HeroId);
        Assert.Null(RestJson.Deserialize<GameServersResponse>("""{"gameServers":null}""").GameServers);
        Assert.Throws<JsonException>(() => RestJson.Deserialize<LoginResponse>("""{"userType":null}"""));
        // JsonSerializer on its own returns null for this literal, so RestJson has to turn it into
        // an exception.
        Assert.Throws<JsonException>(() => RestJson.Deserialize<LoginResponse>("null"));
    }
}
