using Pawnhollow.Backend;

namespace Pawnhollow.School;

/// <summary>
/// School in memory, for testers without services. A login opens no web page, but signs in the first pupil or the first teacher. The pupil
/// is in no class yet, and can join one by its code, OWLS1 or FOXY2.
/// </summary>
public static class SampleSchool
{
    /// <summary>Codes that unlock the teacher tools.</summary>
    public static IReadOnlyList<int> TeacherCodes { get; } = [1234, 2345, 3456];

    public static BackendStub Make() => new()
    {
        Students =
        [
            .. new[] { "Mia", "Oskar", "Liv", "Emil", "Aino", "Jules", "Nora" }
                .Select((name, i) => new UserStudentInfo { Id = $"sample-{i + 1}", UserName = name }),
        ],
        Teachers = [new() { Id = "sample-ada", FirstName = "Ada", LastName = "Holm", Email = "ada@school.test" }],
        Groups =
        [
            new() { Id = "sample-owls", Name = "Owls", Code = "OWLS1", Teachers = ["sample-ada"], Students = ["sample-2", "sample-3", "sample-4"] },
            new() { Id = "sample-foxes", Name = "Foxes", Code = "FOXY2", Teachers = ["sample-ada"], Students = ["sample-5", "sample-6", "sample-7"] },
        ],
    };
}
