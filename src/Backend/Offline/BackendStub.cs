namespace Pawnhollow.Backend;

/// <summary>In-memory school for running without services. Its data is lost when the game closes.</summary>
public sealed class BackendStub
{
    public List<UserStudentInfo> Students { get; init; } = [];

    public List<UserTeacherInfo> Teachers { get; init; } = [];

    public List<BackendGroupStub> Groups { get; init; } = [];

    /// <summary>Whether activity reports fail, for tests of the error handling.</summary>
    public bool InternalServerError { get; set; }

    public IEnumerable<IUserInfo> Users => Students.Cast<IUserInfo>().Concat(Teachers);

    /// <summary>Returns a class as the real service does, with its pupils in the order of <see cref="Students"/>.</summary>
    public GroupInfo GetGroupFromStub(BackendGroupStub group) => new()
    {
        Id = group.Id,
        Name = group.Name,
        Code = group.Code,
        Profiles = [.. Students.Where(student => group.Students.Contains(student.Id))],
    };
}
