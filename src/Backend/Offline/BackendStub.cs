namespace Pawnhollow.Backend;

/// <summary>A school in memory, for when there is no service to ask. What happens in it is forgotten with the game.</summary>
public sealed class BackendStub
{
    public List<UserStudentInfo> Students { get; init; } = [];

    public List<UserTeacherInfo> Teachers { get; init; } = [];

    public List<BackendGroupStub> Groups { get; init; } = [];

    /// <summary>Whether it fails to take reports.</summary>
    public bool InternalServerError { get; set; }

    public IEnumerable<IUserInfo> Users => Students.Cast<IUserInfo>().Concat(Teachers);

    /// <summary>A class as the service would tell of it, with its pupils in the order of the school.</summary>
    public GroupInfo GetGroupFromStub(BackendGroupStub group) => new()
    {
        Id = group.Id,
        Name = group.Name,
        Code = group.Code,
        Profiles = [.. Students.Where(student => group.Students.Contains(student.Id))],
    };
}
