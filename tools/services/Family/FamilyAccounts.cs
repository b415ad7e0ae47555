using System.Net;
using System.Security.Claims;
using System.Web;
using OpenIddict.Abstractions;

namespace Pawnhollow.LocalServices;

/// <summary>Family accounts, including anonymous accounts that the game creates without a login.</summary>
internal sealed class FamilyAccounts(TestUserStore testUserStore, Keys keys, StorageOwners owners) : IServiceModule, IDisposable
{
    private const string StubName = "stub_user_";

    private readonly HttpClient self = new(new SocketsHttpHandler { AllowAutoRedirect = false });

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapPost("users/stub", (Delegate)CreateStub);
        routes.MapPost("users/stub/{id}/migrate", Migrate).RequireAuthorization();
        routes.MapGet("users/{id}/data", (ClaimsPrincipal principal, string id) =>
            IdOf(principal) != id ? Results.Forbid() : testUserStore.Find(id) is { } person ? Results.Ok(new { user = User(person) })
                : Results.NotFound()).RequireAuthorization();
        routes.MapGet("account", (ClaimsPrincipal principal) =>
            testUserStore.Find(IdOf(principal)) is { } person ? Results.Ok(new { user = User(person) }) : Results.NotFound()).RequireAuthorization();
        routes.MapGet("username-available", (HttpRequest request) => new
        {
            isUsernameAvailable = testUserStore.Read(all =>
                all.People.TrueForAll(person => NameOf(person) != request.Headers["X-Tivoro-User-Identifier"])),
        });
    }

    public void Dispose() => self.Dispose();

    /// <summary>Creates an anonymous account and returns its authorization code at once, without a login page.</summary>
    private async Task<IResult> CreateStub(HttpContext context)
    {
        var person = new Person { Id = StubName + Guid.NewGuid().ToString("N"), Role = Role.Anonymous, Name = "Nobody" };
        testUserStore.Change(all =>
        {
            all.People.Add(person);
            return person;
        });
        var root = $"{context.Request.Scheme}://{context.Request.Host}";
        var page = $"{root}/authorize{context.Request.QueryString}&stub={keys.AddSignature("stub", person.Id)}";
        using var answer = await self.GetAsync(new Uri(page));
        if (answer.StatusCode != HttpStatusCode.Redirect) return Results.Text(await answer.Content.ReadAsStringAsync(), statusCode: 400);
        var code = HttpUtility.ParseQueryString(answer.Headers.Location!.Query)["code"];
        return Results.Ok(new { access_token = code, expires = 0, user = User(person) });
    }

    /// <summary>Moves the children and their saved files to a parent account, then deletes the anonymous account.</summary>
    private async Task<IResult> Migrate(ClaimsPrincipal principal, string id, string destUserId)
    {
        if (IdOf(principal) != id) return Results.Forbid();
        // The token of an account that was merged before is still valid for a while.
        if (testUserStore.Find(id) is null || testUserStore.Find(destUserId) is not { Role: Role.Parent }) return Results.NotFound();
        await owners.TransferFiles(id, destUserId);
        testUserStore.Change(all =>
        {
            foreach (var child in all.Children.Where(child => child.Parent == id)) child.Parent = destUserId;
            return all.People.RemoveAll(person => person.Id == id);
        });
        return Results.NoContent();
    }

    private static string? IdOf(ClaimsPrincipal principal) => principal.GetClaim(OpenIddictConstants.Claims.Subject);

    private static string NameOf(Person person) =>
        person.Role == Role.Anonymous ? person.Id : person.Name.Replace(' ', '.').ToLowerInvariant();

    private static object User(Person person) => new
    {
        uuid = person.Id,
        name = person.Name,
        username = NameOf(person),
        countryCode = "NO",
        primaryUsage = "social",
        email = person.Role == Role.Anonymous ? "" : person.Email,
        avatar = new { type = "NONE", id = "", externalAvatarId = "", url = "", contentType = "", width = 0, height = 0 },
    };
}
