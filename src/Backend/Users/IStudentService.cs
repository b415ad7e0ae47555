namespace Pawnhollow.Backend;

/// <summary>Reads and renames pupils.</summary>
public interface IStudentService : IUserService<UserStudentInfo>
{
    /// <summary>Renames the pupil with the id of <paramref name="profile"/>.</summary>
    Task<UserStudentInfo> UpdateStudent(UserStudentInfo profile, CancellationToken token = default);

    Task<UserStudentInfo> GetStudent(string id, CancellationToken token = default);
}
