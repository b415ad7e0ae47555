namespace Pawnhollow.Sync;

/// <summary>
/// Puts children aside who leave the list of this device without being deleted: their face, their name and whose they are. Their files stay
/// where they are, and they go on with them when they come back.
/// </summary>
public sealed class ProfileArchive : IDisposable
{
    public const string UsualKey = "profilesLeft";

    /// <summary>
    /// How many days an account has to leave a child out before the child is deleted for good. A server may have forgotten it by mistake.
    /// </summary>
    private const int GraceDays = 30;

    /// <summary>
    /// How many days count at most between two answers of the server. Where more seem to have passed, a clock may have been put right.
    /// </summary>
    private const int MaxDaysPerCheck = 7;

    private readonly IProfileManager children;
    private readonly IFullDataStorage storage;
    private readonly TimeProvider calendar;
    private readonly string key;

    /// <param name="children">The list.</param>
    /// <param name="storage">Where this is remembered: beside the list.</param>
    /// <param name="calendar">Says what day it is.</param>
    /// <param name="key">Under which key.</param>
    public ProfileArchive(IProfileManager children, IFullDataStorage storage, TimeProvider calendar, string key = UsualKey)
    {
        (this.children, this.storage, this.calendar, this.key) = (children, storage, calendar, key);
        children.Added += Return;
    }

    /// <summary>Says which children do not come back with their account: those whom it has yet to delete.</summary>
    internal Predicate<IProfile> IsExcluded { get; set; } = _ => false;

    /// <summary>All who wait here, as they were when they left.</summary>
    public List<Profile> All => storage.HasKey(key) ? storage.GetSafe<ProfileManagerState>(key).Profiles : [];

    private int Today => DateOnly.FromDateTime(calendar.Today).DayNumber;

    public void Dispose() => children.Added -= Return;

    /// <summary>Whether an account has named some of its children until today, and no longer does. Perhaps they are back in a minute.</summary>
    public bool WentMissingToday(string account) => All.Exists(child => child.Account == account && child.Find<MissingFromAccount>() is { Days: 0 });

    /// <summary>Takes a child out of the list and remembers it. All that it has stays.</summary>
    public void Archive(IProfile child)
    {
        Remember(child);
        children.Remove(child);
    }

    /// <summary>Remembers a child that leaves the list in another way, so that it can come back.</summary>
    public void Remember(IProfile child) => Change(left =>
    {
        left.RemoveAll(child.Equals);
        left.Add(Profile.CopyOf(child));
    });

    /// <summary>The child of this id as it was when it left; null when it has not left anything.</summary>
    public Profile? Find(string id) => All.Find(child => child.Id == id);

    /// <summary>Puts the children of an account into the list again, apart from those whom it has not named since they left.</summary>
    public void Restore(string account)
    {
        var back = All.FindAll(child => child.Account == account && child.Find<MissingFromAccount>() is null && children.Get(child.Id) is null
            && !IsExcluded(child));
        children.MakeRoomFor(children.Count + back.Count);
        foreach (var child in back) children.Add(child);
    }

    /// <summary>
    /// Puts all children of an account into the list again, since it is gone for ever: what it has last said of them no longer counts.
    /// </summary>
    public void RestoreAllOf(string account)
    {
        if (!All.Exists(child => child.Account == account)) return;
        Change(left =>
        {
            foreach (var child in left.Where(child => child.Account == account)) child.Forget<MissingFromAccount>();
        });
        Restore(account);
    }

    /// <summary>
    /// Takes note of the children whom an account has named. Gives those to delete for good: it has not named them for thirty days, and
    /// still does not.
    /// </summary>
    public IReadOnlyList<Profile> UpdateMissing(string account, ReceivedList<IProfile> named)
    {
        var today = Today;
        if (All.Exists(child => IsMissing(child) && child.Find<MissingFromAccount>()?.Day != today))
        {
            Change(left =>
            {
                foreach (var child in left.Where(IsMissing)) child.Keep(new MissingFromAccount { Day = today, Days = DaysOf(child) });
            });
        }
        return All.FindAll(child => IsMissing(child) && DaysOf(child) >= GraceDays);

        bool IsMissing(Profile child) => child.Account == account && named.IsKnownToLack(child);

        int DaysOf(Profile child) => child.Find<MissingFromAccount>() is { } since ? since.Days + Math.Clamp(today - since.Day, 0, MaxDaysPerCheck) : 0;
    }

    /// <summary>Forgets a child that is deleted for good, or here again.</summary>
    public void Forget(IProfile child)
    {
        if (Find(child.Id) is not null) Change(left => left.RemoveAll(child.Equals));
    }

    private void Return(IProfile child)
    {
        child.Forget<MissingFromAccount>();
        Forget(child);
    }

    private void Change(Action<List<Profile>> change)
    {
        var state = storage.GetOrCreateSafe<ProfileManagerState>(key);
        change(state.Profiles);
        storage.Set(key, state);
    }
}
