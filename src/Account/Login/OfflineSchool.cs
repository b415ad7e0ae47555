/*
 * Builds a backend stub with a few people and one class, anew on each call. The class refers to
 * its members by id, so an id must be changed in both places. Pupil-1 is in no class.
 */
using Pawnhollow.Backend;

namespace Pawnhollow.Account;

/// <summary>Who there is when a school plays without any service.</summary>
internal static class OfflineSchool
{
    public static BackendStub Create() => new()
    {
        Students =
        [
            new() { Id = "pupil-1", UserName = "Mia" },
            new() { Id = "pupil-2", UserName = "Noah" },
            new() { Id = "pupil-3", UserName = "Leo" },
        ],
        Teachers = [new() { Id = "teacher-1", FirstName = "Ada", LastName = "Berg", Email = "ada@school.test" }],
        Groups = [new() { Id = "class-1", Name = "1 A", Code = "CRAB1", Teachers = ["teacher-1"], Students = ["pupil-2", "pupil-3"] }],
    };
}
