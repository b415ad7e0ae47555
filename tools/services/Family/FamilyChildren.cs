using System.Text.Json.Nodes;
using OpenIddict.Abstractions;

namespace Pawnhollow.LocalServices;

/// <summary>The children of each family account, with the reports and records that the family games share.</summary>
internal sealed class FamilyChildren(TestUserStore testUserStore, Received received, FaultInjection faultInjection) : IServiceModule
{
    public void Map(IEndpointRouteBuilder routes)
    {
        var family = routes.MapGroup("families/{user}/family").RequireAuthorization().AddEndpointFilter(async (call, next) =>
            call.HttpContext.User.GetClaim(OpenIddictConstants.Claims.Subject) == (string?)call.HttpContext.GetRouteValue("user")
                ? await next(call)
                : Results.Forbid());
        family.MapGet("", (string user) =>
            new
            {
                profiles = testUserStore.Read(all => all.Children.Where(child => !faultInjection.HidesChildren && child.Parent == user).Select(Describe)
                .ToArray())
            });
        family.MapPost("", (string user, JsonObject changes) => testUserStore.Change(all =>
        {
            var child = new Child { Id = $"child-{Guid.NewGuid():N}", Parent = user, Nickname = "" };
            ApplyChanges(child, changes);
            all.Children.Add(child);
            return Describe(child);
        }));
        family.MapGet("{id}", (string user, string id) => WithChild(user, id, Describe));
        family.MapPut("{id}", (string user, string id, JsonObject changes) => WithChild(user, id, child =>
        {
            ApplyChanges(child, changes);
            return Describe(child);
        }));
        family.MapDelete("{id}", (string user, string id) => WithChild(user, id, child => testUserStore.Read(all => all.Children.Remove(child))));
        family.MapPost("{id}/report/{app}", (string user, string id, string app, JsonObject report) => WithChild(user, id, child =>
        {
            received.Add("Report", $"{child.Nickname}, {app}: {report.ToJsonString()}");
            return new { lastUpdated = TimeProvider.System.GetUtcNow().ToUnixTimeMilliseconds() };
        }));
        family.MapGet("{id}/storage/{app}/{kind}", (string user, string id, string app, string kind) =>
            WithChild(user, id, child => child.Records.GetValueOrDefault($"{app}/{kind}")));
        family.MapPut("{id}/storage/{app}", (string user, string id, string app, JsonObject record) =>
            WithChild(user, id, child => child.Records[$"{app}/{record["type"]}"] = record));
    }

    /// <summary>Responds with 404 if the child does not exist or belongs to another family.</summary>
    private IResult WithChild(string user, string id, Func<Child, object?> answer) => testUserStore.Change(all =>
        all.Children.Find(child => !faultInjection.HidesChildren && child.Id == id && child.Parent == user) is { } found && answer(found) is { } result
            ? Results.Ok(result)
            : Results.NotFound());

    private static void ApplyChanges(Child child, JsonObject changes)
    {
        child.Nickname = (string?)changes["nickname"] ?? child.Nickname;
        child.Birthday = changes["birthday"]?.AsArray().GetValues<int>().ToArray() ?? child.Birthday;
        child.Face = (string?)changes["avatar"]?["emoteId"] ?? child.Face;
    }

    private static object Describe(Child child) => new
    {
        id = child.Id,
        nickname = child.Nickname,
        avatar = child.Face is null ? null : new { emoteId = child.Face },
        birthday = child.Birthday,
    };
}
