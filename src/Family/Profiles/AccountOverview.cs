namespace Pawnhollow.Family;

/// <summary>
/// Answers which profiles this device has, in which state each of them is, and whether there is room for another. Changes nothing.
/// </summary>
public sealed class AccountOverview(FamilyLoginAccessController login, IProfileManager children, ProfileArchive archive,
    ProfileSynchronizerManager synchronizers, LaunchSettings settings, Log log) : IStartable
{
    /// <summary>Whether no parent is signed in, but profiles of a parent's account are here. They are only saved here until it signs in again.</summary>
    public bool HasLoginEnded => !login.HasNamedAccount && children.Any(IsForeign);

    /// <summary>Whether a newer version of the game has saved progress that this one can't read.</summary>
    public bool IsOutdated => children.Any(child =>
        SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(synchronizers.GetOrCreate(child).Fault) is not null);

    /// <summary>Number of profiles without those of another parent's account.</summary>
    public int FamilySize => children.Count(child => !IsForeign(child));

    /// <summary>Whether there is no room for another profile.</summary>
    public bool IsFull => FamilySize >= settings.ProfileCapacity;

    /// <summary>Logs the state after each change of the account, once the profiles have followed it.</summary>
    public void Start() => login.CurrentUserChanged += _ => log.Info(Describe());

    /// <summary>Returns whether the profile belongs to a parent's account that is not signed in.</summary>
    public bool IsForeign(IProfile child) => child.HasParent && child.Account != login.CurrentUserId;

    /// <summary>Returns the state of a profile that is in the list or in the archive.</summary>
    public ProfileState StateOf(IProfile child) => children.Contains(child)
        ? IsForeign(child) ? ProfileState.Foreign : child.IsConfirmed && child.Account == login.CurrentUserId ? ProfileState.Own : ProfileState.Local
        : archive.Find(child.Id)?.Find<MissingFromAccount>() is null ? ProfileState.Archived : ProfileState.Missing;

    /// <summary>Returns the name under which lists show the profile: a second one of the same name has a number.</summary>
    public string NameOf(IProfile child) => children.Describe(child).Name;

    /// <summary>The names of all profiles. Follows changes while it is read.</summary>
    public IEnumerable<string> Names => children.Select(child => child.Nickname);

    /// <summary>Returns the names of all other profiles.</summary>
    public string[] GetOtherNames(IProfile child) => [.. children.Where(other => !other.Equals(child)).Select(other => other.Nickname)];

    /// <summary>
    /// Returns the account and the state of each profile in one line, for logs and testers. It has ids in place of names, because logs may be
    /// sent to the developers.
    /// </summary>
    public string Describe()
    {
        var account = login.HasNamedAccount ? $"Account {login.CurrentUserId}" : login.LoggedIn ? $"Anonymous account {login.CurrentUserId}" : "No account";
        var profiles = children.Concat(archive.All).Select(child => $"{child.Id} {StateOf(child)}");
        return $"{account}. Profiles: {string.Join(", ", profiles)}";
    }
}
