using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Syncs the name and the classes of a pupil with the school. A name that was changed here is sent first, and stays pending until the
/// school has accepted it.
/// </summary>
public sealed class ProfileUserBackendSynchronizer : SynchronizerBase
{
    private readonly IProfile profile;
    private readonly IStudentService students;
    private readonly IGroupService groups;
    private readonly ILoginAccessController login;
    private readonly LoginToken token;
    private readonly UserTypeManager userTypes;

    public ProfileUserBackendSynchronizer(IProfile profile, IStudentService students, IGroupService groups, ILoginAccessController login,
        LoginToken token, UserTypeManager userTypes, SynchronizerServices services, IEnumerable<ISynchronizationTrigger>? triggers = null)
        : base(services, triggers)
    {
        (this.profile, this.students, this.groups, this.login, this.token, this.userTypes) = (profile, students, groups, login, token, userTypes);
        // Store the current name as that of the school, so that later changes are detected, also after a restart.
        if (profile.Find<SchoolName>() is null) KnownName = profile.Nickname;
    }

    private string KnownName
    {
        get => profile.Find<SchoolName>()!.Name;
        set => profile.Keep(new SchoolName { Name = value });
    }

    public override string ToString() => $"{base.ToString()}({profile.Id})";

    /// <summary>Only the name can be unsent: classes always come from the school.</summary>
    protected override Task<bool> HasSentAll() => Task.FromResult(profile.Nickname == KnownName);

    protected override async Task SynchronizeState(SynchronizationState state)
    {
        var localName = profile.Nickname;
        // The name was changed on this device. Only adults may rename a pupil, so don't send it with the login of a pupil.
        if (localName != KnownName && userTypes.UserType != UserType.Student) await Push(localName);
        await Pull(localName);
    }

    /// <summary>
    /// Sends the name. If it may have arrived without an answer, <see cref="KnownName"/> stays empty, so that the name is sent again, or the
    /// old one if the teacher gives up.
    /// </summary>
    private async Task Push(string localName)
    {
        var before = KnownName;
        KnownName = "";
        try
        {
            await token.Ask(() => students.UpdateStudent(new UserStudentInfo { Id = profile.Id, UserName = localName }));
            KnownName = localName;
        }
        catch (ServiceException exception) when (exception is not BackendNetworkException || ServiceFaults.Of(exception) == ServiceFault.NoConnection)
        {
            KnownName = before;
            throw;
        }
    }

    /// <summary>Fetches the name and the classes. A signed-in pupil may only read its own data, so other profiles are skipped.</summary>
    private async Task Pull(string localName)
    {
        var isPupil = userTypes.UserType == UserType.Student;
        if (isPupil && login.CurrentUser?.Id != profile.Id) return;
        var classes = await token.Ask(() => groups.GetGroupsInfo());
        var own = classes.Where(one => isPupil || one.Profiles.Any(pupil => pupil.Id == profile.Id));
        // The response is incomplete: keep the known classes, since the missing ones may still exist.
        if (!classes.IsComplete || classes.Any(one => !one.Profiles.IsComplete)) own = own.UnionBy(profile.Groups, one => one.Id);
        // Don't store the other members of a class with each of its pupils.
        profile.Groups = [.. own.Select(one => one with { Profiles = [] })];
        // Fails for a teacher if the pupil has left all classes. So the classes are stored before.
        var name = (await (isPupil ? students.GetUserInfo() : students.GetStudent(profile.Id))).UserName;
        // Keep a name that was changed during the request; the next sync sends it.
        if (profile.Nickname == localName && localName == KnownName) profile.Nickname = KnownName = name;
    }
}
