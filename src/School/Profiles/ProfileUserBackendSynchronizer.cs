using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Keeps the name and the classes of a pupil in line with what the school knows. A name that was changed here goes there first, and is not
/// forgotten before it has arrived.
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
        // From now on a new name is noticed, also after the next start.
        if (profile.Find<SchoolName>() is null) Known = profile.Nickname;
    }

    private string Known
    {
        get => profile.Find<SchoolName>()!.Name;
        set => profile.Keep(new SchoolName { Name = value });
    }

    public override string ToString() => $"{base.ToString()}({profile.Id})";

    /// <summary>Its classes come from the school, and are nothing that could be lost here.</summary>
    protected override Task<bool> HasSentAll() => Task.FromResult(profile.Nickname == Known);

    protected override async Task SynchronizeState(SynchronizationState state)
    {
        try
        {
            var here = profile.Nickname;
            // A teacher has given that name, and a pupil may not.
            if (here != Known && userTypes.UserType != UserType.Student) await Push(here);
            await Pull(here);
        }
        catch (ServiceException exception)
        {
            throw new SynchronizationException(state, exception);
        }
    }

    /// <summary>Without an answer the school may have taken the name or not. Then whatever the child is called here next is sent again.</summary>
    private async Task Push(string here)
    {
        var before = Known;
        Known = "";
        try
        {
            await token.Ask(() => students.UpdateStudent(new UserStudentInfo { Id = profile.Id, UserName = here }));
            Known = here;
        }
        catch (ServiceException exception) when (exception is not BackendNetworkException)
        {
            Known = before;
            throw;
        }
    }

    /// <summary>A pupil who has signed in is told about itself only, no matter who else is on this device.</summary>
    private async Task Pull(string here)
    {
        var isPupil = userTypes.UserType == UserType.Student;
        if (isPupil && login.CurrentUser?.Id != profile.Id) return;
        var classes = await token.Ask(() => groups.GetGroupsInfo());
        var own = classes.Where(one => isPupil || one.Profiles.Any(pupil => pupil.Id == profile.Id));
        // What the school has told in part takes no class from anybody.
        if (!classes.IsComplete || classes.Any(one => !one.Profiles.IsComplete)) own = own.UnionBy(profile.Groups, one => one.Id);
        // Who else is in a class is nothing that has to be kept with each of its pupils.
        profile.Groups = [.. own.Select(one => one with { Profiles = [] })];
        // Of a pupil who has left all classes a teacher hears nothing more.
        var name = (await (isPupil ? students.GetUserInfo() : students.GetStudent(profile.Id))).UserName;
        // A name that was given meanwhile is sent the next time.
        if (profile.Nickname == here && here == Known) profile.Nickname = Known = name;
    }
}
