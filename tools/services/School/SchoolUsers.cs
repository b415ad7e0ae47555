using System.Security.Claims;
using System.Text.Json.Serialization;
using OpenIddict.Abstractions;

namespace Pawnhollow.LocalServices;

/// <summary>The API of the school games: teachers, parents, pupils and classes.</summary>
internal sealed class SchoolUsers(TestUserStore testUserStore, Keys keys) : IServiceModule
{
    /// <summary>Purpose of a sealed token that gives access to the storage of one pupil.</summary>
    public const string ForStorage = "storage";

    public void Map(IEndpointRouteBuilder routes)
    {
        routes.MapMethods("ping", ["GET", "HEAD"], () => Results.Ok());
        var school = routes.MapGroup("school/api/v2").RequireAuthorization();
        school.MapGet("users/me", (ClaimsPrincipal who) =>
            Me(who) is { Role: not Role.Pupil } person ? Results.Ok(GrownUp(person)) : Results.Forbid());
        school.MapGet("profiles/me", (ClaimsPrincipal who) =>
            Me(who) is { Role: Role.Pupil } person ? Results.Ok(Pupil(person)) : Results.Forbid());
        school.MapGet("profiles/{id}", (ClaimsPrincipal who, string id) => OfPupil(who, id, pupil => Results.Ok(Pupil(pupil))));
        school.MapPut("profiles/{id}", (ClaimsPrincipal who, string id, Renaming wish) => OfPupil(who, id, pupil => testUserStore.Change(_ =>
        {
            pupil.Name = wish.Name;
            return Results.Ok(Pupil(pupil));
        })));
        school.MapGet("profiles/{id}/token", (ClaimsPrincipal who, string id) =>
            OfPupil(who, id, _ => Results.Text(keys.Seal(ForStorage, id))));
        school.MapGet("groups", (ClaimsPrincipal who) =>
            testUserStore.Ask(all => all.Classes.Where(one => Knows(one, Me(who).Id)).Select(one => Class(all, one)).ToArray()));
        school.MapGet("groups/{id}", (ClaimsPrincipal who, string id) => testUserStore.Ask(all => all.Classes.Find(one => one.Id == id) switch
        {
            null => Results.NotFound(),
            var found when !found.Teachers.Contains(Me(who).Id) => Results.Forbid(),
            var found => Results.Ok(Class(all, found)),
        }));
        school.MapPost("groups/join", (ClaimsPrincipal who, Joining wish) => Me(who).Role != Role.Pupil
            ? Results.Forbid()
            : Join(all => all.Classes.Find(one => one.Code == wish.Code), Me(who).Id));
        school.MapPost("groups/{id}/profiles", (ClaimsPrincipal who, string id, Adding wish) =>
            testUserStore.Find(wish.Pupil) is { Role: Role.Pupil }
                ? Join(all => all.Classes.Find(one => one.Id == id && one.Teachers.Contains(Me(who).Id)), wish.Pupil)
                : Results.NotFound());
    }

    private IResult Join(Func<TestUserData, SchoolClass?> find, string pupil) => testUserStore.Change(all =>
    {
        if (find(all) is not { } found) return Results.NotFound();
        if (!found.Pupils.Contains(pupil)) found.Pupils.Add(pupil);
        return Results.Ok(Class(all, found));
    });

    /// <summary>Only the pupil and the teachers of the pupil's classes may read or change the profile.</summary>
    private IResult OfPupil(ClaimsPrincipal who, string id, Func<Person, IResult> answer)
    {
        if (testUserStore.Find(id) is not { Role: Role.Pupil } pupil) return Results.NotFound();
        var me = Me(who).Id;
        var may = me == id || testUserStore.Ask(all => all.Classes.Exists(one => one.Teachers.Contains(me) && one.Pupils.Contains(id)));
        return may ? answer(pupil) : Results.Forbid();
    }

    private Person Me(ClaimsPrincipal who) => testUserStore.Find(who.GetClaim(OpenIddictConstants.Claims.Subject))!;

    private static bool Knows(SchoolClass one, string id) => one.Teachers.Contains(id) || one.Pupils.Contains(id);

    private static object GrownUp(Person person) =>
        new { id = person.Id, first_name = person.FirstName, last_name = person.LastName, email = person.Email };

    private static object Pupil(Person person) => new { id = person.Id, identifier = person.Name };

    private static object Class(TestUserData all, SchoolClass one) => new
    {
        id = one.Id,
        name = one.Name,
        code = one.Code,
        profiles = all.People.Where(person => one.Pupils.Contains(person.Id)).Select(Pupil),
    };

    private sealed record Renaming([property: JsonPropertyName("identifier")] string Name);

    private sealed record Joining([property: JsonPropertyName("group_code")] string Code);

    private sealed record Adding([property: JsonPropertyName("profile_id")] string Pupil);
}
