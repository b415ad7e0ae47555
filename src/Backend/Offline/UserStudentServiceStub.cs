using System.Net;

namespace Pawnhollow.Backend;

/// <summary>Knows the pupils of the school in memory. Only their teachers may ask for them.</summary>
public sealed class UserStudentServiceStub(BackendStub backend, NetworkStub network)
    : UserServiceStub<UserStudentInfo>(backend, network), IStudentService
{
    public async Task<UserStudentInfo> GetStudent(string id, CancellationToken token = default)
    {
        await GetUser<UserTeacherInfo>(token);
        return Backend.Students[Find(id)];
    }

    public async Task<UserStudentInfo> UpdateStudent(UserStudentInfo profile, CancellationToken token = default)
    {
        await GetUser<UserTeacherInfo>(token);
        var place = Find(profile.Id);
        return Backend.Students[place] = Backend.Students[place] with { UserName = profile.UserName };
    }

    private int Find(string id) => Backend.Students.FindIndex(student => student.Id == id) is >= 0 and var place
        ? place
        : throw Refuse(HttpStatusCode.NotFound, $"user {id} not found");
}
