namespace Pawnhollow;

/// <summary>Owns the progress of a profile. Read it from <see cref="Status"/>, write it by <see cref="Change"/>.</summary>
/// <example><code>
/// progress.Change(status => status.AssistMode = true);
/// </code></example>
public sealed class ProfileStatusManager(ProfileDataStorage storage, IProfile profile, TimeProvider calendar) : IStateable<ProfileStatus>, IStartable
{
    public const string StorageKey = "Status";

    private ProfileStatus status = new();

    public IReadOnlyProfileStatus Status => status;

    private static string NewGameId => $"{Guid.NewGuid():N}";

    private int Today => DateOnly.FromDateTime(calendar.Today).DayNumber;

    /// <summary>Raised after each change, with the whole record.</summary>
    public event Action<IReadOnlyProfileStatus>? Changed;

    /// <summary>Changes the record and raises <see cref="Changed"/> at once. The file is written within a moment.</summary>
    public void Change(Action<ProfileStatus> change)
    {
        var crowns = status.Crowns;
        change(status);
        // A sibling may have continued the same beginning on another device. With one id, the better of their games would replace the other.
        // After a reset, the new id follows the old one, so that the game before it does not count as that of a sibling.
        if (crowns == 0 && status.Crowns > 0) status.GameId = status.Generation == 0 ? NewGameId : status.GameId + NewGameId;
        if (status is { Crowns: > 0, Save: not null } && (status.Crowns > crowns || status.Player == 0))
            status.Player = profile.Find<BegunAs>()?.Player ?? PlayerCode.Of(profile.Nickname);
        status.ChangedOn = Today;
        // An older version has not stored the days of its crowns.
        var days = status.CrownDays.Concat(Enumerable.Repeat(0, crowns)).Take(crowns).Concat(Enumerable.Repeat(Today, status.Crowns)).Take(status.Crowns);
        if (status.CrownDays.Count != status.Crowns) status.CrownDays = [.. days];
        SetState(status);
    }

    /// <summary>
    /// Deletes all progress, with its backups, and returns when that is on the disk. Other devices follow at their next sync, unless the child has
    /// found more there since than in the new game.
    /// </summary>
    public void Reset() => Reset(isEverywhere: true);

    /// <inheritdoc cref="Reset()"/>
    /// <param name="isEverywhere">Whether the reset also replaces the progress that other devices have.</param>
    public void Reset(bool isEverywhere)
    {
        storage.ForgetCopies();
        SetState(new ProfileStatus
        {
            Generation = status.Generation + (isEverywhere ? 1 : 0),
            Version = status.Version + (isEverywhere ? 1 : 0),
            BegunOn = isEverywhere ? Today : status.BegunOn,
            GameId = status.GameId,
            Player = PlayerCode.Of(profile.Nickname),
            DeletedCrowns = isEverywhere ? Math.Max(status.DeletedCrowns, status.Crowns) : status.DeletedCrowns,
            Crowns = 0,
            Save = new Save(),
            CurrentOutfit = "",
        });
        storage.Save();
    }

    public ProfileStatus GetState() => status;

    public void SetState(ProfileStatus state)
    {
        status = state;
        storage.Set(StorageKey, status);
        Changed.Raise(status);
    }

    /// <summary>
    /// Reads the record, or creates a new one that keeps the version. An unreadable record is kept under a key of its own,
    /// "Status.unreadable".
    /// </summary>
    public void Start() => status = storage.HasKey(StorageKey)
        ? storage.GetSafe<ProfileStatus>(StorageKey, (key, _) => storage.Set($"{key}.unreadable", storage.Get(key)))
        : new ProfileStatus { Version = status.Version, BegunOn = Today, GameId = NewGameId };
}
