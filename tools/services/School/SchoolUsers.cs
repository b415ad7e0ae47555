/*
 * Answers the school API from the accounts in TestUserStore. Each route requires a login, and Me
 * turns the subject of the token into a person whose role and classes decide what is allowed.
 * Routes for one pupil go through WithPupil, and both ways into a class end in Join. Reads and
 * changes of the data run in callbacks of the store.
 */
using System.Security.Claims;
using System.Text.Json.Serialization;
using OpenIddict.Abstractions;

namespace Pawnhollow.LocalServices;

/// <summary>The API of the school games: teachers, parents, pupils and classes.</summary>
internal sealed class SchoolUsers(TestUserStore testUserStore, Keys keys) : IServiceModule
{
    /// <summary>Purpose of a sealed token that gives access to the storage of one pupil.</summary>
    public const string StoragePurpose = "storage";

    public void Map(IEndpointRouteBuilder routes)
    {
        var school = routes.MapGroup("school/api/v2").RequireAuthorization();
        // Adults and pupils have separate routes for their own data; each answers Forbid for the
        // other kind of account.
        school.MapGet("users/me", (ClaimsPrincipal principal) =>
            Me(principal) is { Role: not Role.Pupil } person ? Results.Ok(Adult(person)) : Results.Forbid());
        school.MapGet("profiles/me", (ClaimsPrincipal principal) =>
            Me(principal) is { Role: Role.Pupil } person ? Results.Ok(Pupil(person)) : Results.Forbid());
        school.MapGet("profiles/{id}", (ClaimsPrincipal principal, string id) => WithPupil(principal, id, pupil => Results.Ok(Pupil(pupil))));
        // The callback ignores its argument, because it changes the person that WithPupil has
        // already found.
        school.MapPut("profiles/{id}", (ClaimsPrincipal principal, string id, Renaming request) => WithPupil(principal, id, pupil => testUserStore.Change(_ =>
        {
            pupil.Name = request.Name;
            return Results.Ok(Pupil(pupil));
        })));
        // The token is the pupil's id, signed for the storage purpose. A teacher of the pupil can
        // get it too.
        school.MapGet("profiles/{id}/token", (ClaimsPrincipal principal, string id) =>
            WithPupil(principal, id, _ => Results.Text(keys.AddSignature(StoragePurpose, id))));
        school.MapGet("groups", (ClaimsPrincipal principal) =>
            testUserStore.Read(all => all.Classes.Where(one => IsMember(one, Me(principal).Id)).Select(one => Class(all, one)).ToArray()));
        // An unknown id gives NotFound before the rights are checked. Pupils see their classes in
        // the list above, but get Forbid here, because this route is for the teachers of the
        // class.
        school.MapGet("groups/{id}", (ClaimsPrincipal principal, string id) => testUserStore.Read(all => all.Classes.Find(one => one.Id == id) switch
        {
            null => Results.NotFound(),
            var found when !found.Teachers.Contains(Me(principal).Id) => Results.Forbid(),
            var found => Results.Ok(Class(all, found)),
        }));
        // Pupils can add only themselves, with the code of the class. An unknown code ends as
        // NotFound in Join.
        school.MapPost("groups/join", (ClaimsPrincipal principal, Joining request) => Me(principal).Role != Role.Pupil
            ? Results.Forbid()
            : Join(all => all.Classes.Find(one => one.Code == request.Code), Me(principal).Id));
        // The search covers only classes that the caller teaches, so another teacher's class gives
        // NotFound, not Forbid.
        school.MapPost("groups/{id}/profiles", (ClaimsPrincipal principal, string id, Adding request) =>
            testUserStore.Find(request.Pupil) is { Role: Role.Pupil }
                ? Join(all => all.Classes.Find(one => one.Id == id && one.Teachers.Contains(Me(principal).Id)), request.Pupil)
                : Results.NotFound());
    }

    /// <summary>
    /// Search and addition run in one Change call. Joining a class again adds no second entry and
    /// returns the class as usual.
    /// </summary>
    private IResult Join(Func<TestUserData, SchoolClass?> find, string pupil) => testUserStore.Change(all =>
    {
        if (find(all) is not { } found) return Results.NotFound();
        if (!found.Pupils.Contains(pupil)) found.Pupils.Add(pupil);
        return Results.Ok(Class(all, found));
    });

    /// <summary>Only the pupil and the teachers of the pupil's classes may read or change the profile.</summary>
    private IResult WithPupil(ClaimsPrincipal principal, string id, Func<Person, IResult> answer)
    {
        // The id of a teacher or parent gets the same answer as an unknown id.
        if (testUserStore.Find(id) is not { Role: Role.Pupil } pupil) return Results.NotFound();
        var me = Me(principal).Id;
        var isAllowed = me == id || testUserStore.Read(all => all.Classes.Exists(one => one.Teachers.Contains(me) && one.Pupils.Contains(id)));
        return isAllowed ? answer(pupil) : Results.Forbid();
    }

    /// <summary>
    /// Expects that the subject of the token is an existing account; the result is not checked for
    /// null here.
    /// </summary>
    private Person Me(ClaimsPrincipal principal) => testUserStore.Find(principal.GetClaim(OpenIddictConstants.Claims.Subject))!;

    private static bool IsMember(SchoolClass one, string id) => one.Teachers.Contains(id) || one.Pupils.Contains(id);

    private static object Adult(Person person) =>
        new { id = person.Id, first_name = person.FirstName, last_name = person.LastName, email = person.Email };

    private static object Pupil(Person person) => new { id = person.Id, identifier = person.Name };

    /// <summary>
    /// Profiles come in the order of the accounts, not in the order in which pupils joined.
    /// </summary>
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
