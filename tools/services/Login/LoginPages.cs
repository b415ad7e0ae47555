using System.Security.Claims;
using Microsoft.AspNetCore;
using Microsoft.AspNetCore.Authentication;
using OpenIddict.Abstractions;
using OpenIddict.Server.AspNetCore;
using static OpenIddict.Abstractions.OpenIddictConstants;

namespace Pawnhollow.LocalServices;

/// <summary>The login page, the token endpoint and the logout page.</summary>
internal sealed class LoginPages(TestUserStore testUserStore, Keys keys, FaultInjection faultInjection) : IServiceModule
{
    private const string Server = OpenIddictServerAspNetCoreDefaults.AuthenticationScheme;
    private const string PersonKey = "person";
    private const string DevicePurpose = "device";
    private const int WrongDeviceSecret = 214;

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapGet("authorize", Authorize);
        routes.MapPost("token", (Delegate)IssueToken);
        routes.MapGet("logout", SignOut);
    }

    private IResult Authorize(HttpContext context)
    {
        var request = context.GetOpenIddictServerRequest()!;
        if (request.HasParameter("cancel")) return Results.Forbid(OAuthError(Errors.AccessDenied, "Nobody has signed in."), [Server]);
        // Anonymous accounts skip the login page: the request has a sealed ID, created by FamilyAccounts.
        if (testUserStore.Find(keys.Open("stub", (string?)request["stub"])) is { } stub) return SignIn(stub, request);
        var candidates = Candidates(request);
        var remembered = (string?)request["prompt"] == "login" ? null : context.Request.Cookies[PersonKey];
        var chosen = (string?)request[PersonKey] ?? remembered;
        if (candidates.FirstOrDefault(person => person.Id == chosen) is not { } person)
        {
            return (string?)request["prompt"] == "none"
                ? Results.Forbid(OAuthError(Errors.LoginRequired, "Nobody is signed in, and no page may be shown."), [Server])
                : Html.Page("Who are you?", AccountList(context.Request, candidates));
        }
        context.Response.Cookies.Append(PersonKey, person.Id, new CookieOptions { HttpOnly = true, MaxAge = TimeSpan.FromDays(30) });
        return SignIn(person, request);
    }

    /// <summary>
    /// Returns the accounts to choose from. A school login asks for pupils or for adults; a family login accepts only parents.
    /// </summary>
    private Person[] Candidates(OpenIddictRequest request) => testUserStore.Read(all => all.People.Where(person => request.ClientId switch
    {
        AddressBook.FamilyClient => person.Role == Role.Parent,
        _ => person.Role != Role.Anonymous && (string?)request["user_type"] switch
        {
            "profile" => person.Role == Role.Pupil,
            "user" => person.Role != Role.Pupil,
            _ => true,
        },
    }).ToArray());

    private static string AccountList(HttpRequest request, IEnumerable<Person> candidates)
    {
        var address = Html.Text($"{request.Path}{request.QueryString}");
        var people = candidates.Select(person =>
            $"""<li><a href="{address}&amp;{PersonKey}={person.Id}">{Html.Text(person.Name)}</a> ({person.Role})</li>""");
        return $"""<ul>{string.Concat(people)}</ul><p><a href="{address}&amp;cancel=true">Nobody</a></p>""";
    }

    private async Task<IResult> IssueToken(HttpContext context)
    {
        var request = context.GetOpenIddictServerRequest()!;
        var known = (await context.AuthenticateAsync(Server)).Principal!;
        if (testUserStore.Find(known.GetClaim(Claims.Subject)) is not { } person)
            return Results.Forbid(OAuthError(Errors.InvalidGrant, "There is no such account any more."), [Server]);
        if (request.IsTokenExchangeGrantType())
        {
            var secret = context.Features.Get<OpenIddictServerAspNetCoreFeature>()!.Transaction!.Properties
                .GetValueOrDefault(LoginServer.DeviceSecret) as string;
            if (keys.Open(DevicePurpose, secret) != person.Id)
                return Results.Json(new { error = "The device secret is missing or wrong.", errorCode = WrongDeviceSecret },
                    statusCode: 400);
        }
        return SignIn(person, request, known.GetScopes());
    }

    private IResult SignIn(Person person, OpenIddictRequest request, IEnumerable<string>? scopes = null)
    {
        var identity = new ClaimsIdentity("people", Claims.Name, Claims.Role);
        identity.SetClaim(Claims.Subject, person.Id);
        identity.SetScopes((scopes ?? request.GetScopes()).Union([Scopes.OfflineAccess, Scopes.OpenId]));
        identity.SetDestinations(_ => [Destinations.AccessToken, Destinations.IdentityToken]);
        var month = TimeSpan.FromDays(30);
        identity.SetAccessTokenLifetime(request.ClientId == AddressBook.FamilyClient ? month : faultInjection.SchoolTokenLifetime);
        identity.SetIdentityTokenLifetime(month);
        var extras = new AuthenticationProperties();
        if (request.GrantType is not null)
            extras.SetParameter(LoginServer.DeviceSecret, new OpenIddictParameter(keys.AddSignature(DevicePurpose, person.Id)));
        return Results.SignIn(new ClaimsPrincipal(identity), extras, Server);
    }

    private static IResult SignOut(HttpContext context)
    {
        context.Response.Cookies.Delete(PersonKey);
        return Html.Page("Signed out", "<p>This browser has forgotten who you are.</p>");
    }

    private static AuthenticationProperties OAuthError(string error, string why) => new(new Dictionary<string, string?>
    {
        [OpenIddictServerAspNetCoreConstants.Properties.Error] = error,
        [OpenIddictServerAspNetCoreConstants.Properties.ErrorDescription] = why,
    });
}
