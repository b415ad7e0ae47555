/*
 * Serves pupils from the Students list of the shared backend, so a rename is visible to later
 * reads. Both methods ask for a signed-in teacher before they touch the list.
 */
using System.Net;

namespace Pawnhollow.Backend;

/// <summary>Reads and renames the pupils of the in-memory school. Only teachers are allowed to.</summary>
public sealed class UserStudentServiceStub(BackendStub backend, NetworkStub network)
    : UserServiceStub<UserStudentInfo>(backend, network), IStudentService
{
    public async Task<UserStudentInfo> GetStudent(string id, CancellationToken token = default)
    {
        // The result is not needed: awaiting the call lets its exception end the method before a
        // pupil is read.
        await GetUser<UserTeacherInfo>(token);
        return Backend.Students[FindIndexOf(id)];
    }

    public async Task<UserStudentInfo> UpdateStudent(UserStudentInfo profile, CancellationToken token = default)
    {
        await GetUser<UserTeacherInfo>(token);
        var index = FindIndexOf(profile.Id);
        // Copies the name alone; the id stays that of the stored record.
        return Backend.Students[index] = Backend.Students[index] with { UserName = profile.UserName };
    }

    private int FindIndexOf(string id) => Backend.Students.FindIndex(student => student.Id == id) is >= 0 and var index
        ? index
        : throw Refuse(HttpStatusCode.NotFound, $"user {id} not found");
}
