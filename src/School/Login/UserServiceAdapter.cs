using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Fetches the signed-in user from the service for pupils or from the one for adults, depending on the user type.</summary>
public sealed class UserServiceAdapter(
    UserTypeManager userTypeManager, IUserService<UserStudentInfo> students, IUserService<UserTeacherInfo> teachers)
    : IUserService<IUserInfo>
{
    public IAuthenticator? Authenticator
    {
        get => Current.Authenticator;
        set => Current.Authenticator = value;
    }

    private IAuthenticable Current => IsStudent ? students : teachers;

    private bool IsStudent => userTypeManager.UserType == UserType.Student;

    public async Task<IUserInfo> GetUserInfo(CancellationToken token = default) =>
        IsStudent ? await students.GetUserInfo(token) : await teachers.GetUserInfo(token);
}
