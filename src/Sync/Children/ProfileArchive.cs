namespace Pawnhollow.Sync;

/// <summary>
/// The archive of profiles that have left the list without being deleted. It stores their name and details, such as the avatar and the
/// account. Their files stay on the disk, so a profile that comes back continues where it was.
/// </summary>
public sealed class ProfileArchive : IDisposable
{
    public const string DefaultKey = "profilesLeft";

    /// <summary>Days after which a profile that its account no longer names is deleted for good. The server may have lost it by mistake.</summary>
    private const int GraceDays = 30;

    private readonly IProfileManager profiles;
    private readonly IAppDataStorage storage;
    private readonly TimeProvider calendar;
    private readonly string key;

    /// <param name="profiles">The profile list.</param>
    /// <param name="storage">The storage of the archive, the same as that of the list.</param>
    public ProfileArchive(IProfileManager profiles, IAppDataStorage storage, TimeProvider calendar, string key = DefaultKey)
    {
        (this.profiles, this.storage, this.calendar, this.key) = (profiles, storage, calendar, key);
        profiles.Added += OnAdded;
    }

    /// <summary>All archived profiles, with the name and the details that they had when they were archived.</summary>
    public List<Profile> All => storage.HasKey(key) ? storage.GetSafe<ProfileManagerState>(key).Profiles : [];

    private int Today => DateOnly.FromDateTime(calendar.Today).DayNumber;

    public void Dispose() => profiles.Added -= OnAdded;

    /// <summary>Moves a profile from the list to the archive. Its files stay.</summary>
    public void Archive(IProfile profile)
    {
        Remember(profile);
        profiles.Remove(profile);
    }

    /// <summary>Archives a profile that its account no longer names. It comes back only if the account names it again.</summary>
    public void ArchiveMissing(IProfile profile)
    {
        profile.Keep(new MissingFromAccount { Day = Today });
        Archive(profile);
    }

    /// <summary>Returns whether a profile was archived by <see cref="ArchiveMissing"/> thirty days ago or earlier.</summary>
    public bool IsExpired(IProfile profile) => profile.Find<MissingFromAccount>() is { } missing && Today - missing.Day >= GraceDays;

    /// <summary>
    /// Adds a profile to the archive without changing the list, so that it can come back if it is removed in another way.
    /// </summary>
    public void Remember(IProfile profile) => Change(archived =>
    {
        archived.RemoveAll(profile.Equals);
        archived.Add(Profile.CopyOf(profile));
    });

    /// <summary>The archived profile with this id, or null.</summary>
    public Profile? Find(string id) => All.Find(profile => profile.Id == id);

    /// <summary>Moves the profiles of an account back to the list, except those that the account no longer names.</summary>
    public void Restore(string account)
    {
        var returning = All.FindAll(profile => profile.Account == account && profile.Find<MissingFromAccount>() is null
            && profiles.Get(profile.Id) is null);
        profiles.MakeRoomFor(profiles.Count + returning.Count);
        foreach (var profile in returning) profiles.Add(profile);
    }

    /// <summary>Removes a profile from the archive, because it was deleted for good or is back in the list.</summary>
    public void Forget(IProfile profile)
    {
        if (Find(profile.Id) is not null) Change(archived => archived.RemoveAll(profile.Equals));
    }

    private void OnAdded(IProfile profile)
    {
        profile.Forget<MissingFromAccount>();
        Forget(profile);
    }

    private void Change(Action<List<Profile>> change)
    {
        var state = storage.GetOrCreateSafe<ProfileManagerState>(key);
        change(state.Profiles);
        storage.Set(key, state);
    }
}
