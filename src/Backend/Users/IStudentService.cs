namespace Pawnhollow.Backend;

/// <summary>Knows pupils.</summary>
public interface IStudentService : IUserService<UserStudentInfo>
{
    /// <summary>Gives the pupil with this id the name that stands there.</summary>
    Task<UserStudentInfo> UpdateStudent(UserStudentInfo profile, CancellationToken token = default);

    Task<UserStudentInfo> GetStudent(string id, CancellationToken token = default);
}
