namespace Pawnhollow.Family;

/// <summary>
/// Answers which account is signed in, which profiles this device has, and in which state each of them is. Changes nothing.
/// </summary>
public sealed class AccountOverview(FamilyLoginAccessController login, IProfileManager children, ProfileArchive archive, PendingDeletions deletions,
    ProfileSynchronizerManager synchronizers, LoginStore store, Log log) : IStartable
{
    /// <summary>Whether a parent's account is signed in, not an anonymous one.</summary>
    public bool HasNamedAccount => login.HasNamedAccount;

    /// <summary>
    /// Whether a login has ended whose profiles are still on this device. They are archived if another parent has signed in since. After a
    /// logout, the parent knows where they are.
    /// </summary>
    public bool HasLoginEnded => children.Any(IsForeign) || !HasNamedAccount && HasArchivedForeign;

    /// <summary>Whether some profiles are hidden because their login has ended. They return when a parent signs in to their account again.</summary>
    public bool HasArchivedForeign => ArchivedForeign.Any();

    /// <summary>
    /// The hidden profiles by the name of their account, which is empty if an older version has ended the login. Includes one that is still in the list
    /// because its title is open.
    /// </summary>
    public ILookup<string, IProfile> HiddenProfiles =>
        ArchivedForeign.Concat(children.Where(IsForeign)).ToLookup(child => store.FindFormer(child.Account)?.Name ?? "");

    private IEnumerable<IProfile> ArchivedForeign =>
        archive.All.Where(child => StateOf(child) == ProfileState.Archived && IsForeign(child) && !store.HasDeclined(child.Account));

    /// <summary>Whether a newer version of the game has saved progress that this one can't read.</summary>
    public bool IsOutdated => children.Any(child =>
        SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(synchronizers.GetOrCreate(child).Fault) is not null);

    /// <summary>All profiles, for lists on the screen.</summary>
    public IReadOnlyList<ProfileListItem> ListItems => [.. children.Select(child => child.ToListItem())];

    /// <summary>Whether there is no room for another profile.</summary>
    public bool IsFull => children.Count >= children.Capacity;

    /// <summary>Logs the state after each change of the account, once the profiles have followed it.</summary>
    public void Start() => login.CurrentUserChanged += _ => log.Info(Describe());

    /// <summary>Returns whether the profile belongs to an account that is not signed in. Only that account can delete it.</summary>
    public bool IsForeign(IProfile child) => child.Account.Length > 0 && child.Account != login.CurrentUserId;

    /// <summary>Returns the state of a profile that is in the list or in the archive, or whose deletion is pending.</summary>
    public ProfileState StateOf(IProfile child) => deletions.IsPending(child) ? ProfileState.Deleting
        : children.Contains(child) ? child.Account.Length == 0 ? ProfileState.Local : IsForeign(child) ? ProfileState.Foreign : ProfileState.Own
        : archive.Find(child.Id)?.Find<MissingFromAccount>() is null ? ProfileState.Archived : ProfileState.Missing;

    /// <summary>Returns the names of all other profiles.</summary>
    public string[] GetOtherNames(IProfile? child) => [.. children.Where(other => !other.Equals(child)).Select(other => other.Nickname)];

    /// <summary>
    /// Returns the account and the state of each profile in one line, for logs and testers. It has ids in place of names, because logs may be
    /// sent to the developers.
    /// </summary>
    public string Describe()
    {
        var account = HasNamedAccount ? $"Account {login.CurrentUserId}" : login.LoggedIn ? $"Anonymous account {login.CurrentUserId}" : "No account";
        var deleted = deletions.Ids.Select(id => new Profile(id, "", new ProfileAccount { Id = login.CurrentUserId }));
        var profiles = children.Concat(archive.All).Concat(deleted).DistinctBy(child => child.IdInAccount).Select(child => $"{child.Id} {StateOf(child)}");
        return $"{account}. Profiles: {string.Join(", ", profiles)}";
    }
}
