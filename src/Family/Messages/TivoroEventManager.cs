namespace Pawnhollow.Family;

/// <summary>
/// Reports the milestones of children to the publisher's service. That needs the login of the child's own account: until it is signed in,
/// events wait in the outbox.
/// </summary>
public sealed class TivoroEventManager(BackendSettings backend, AccountRequests requests, FamilyLoginAccessController login, LoginStore store,
    IProfileManager children, ISyncProfileManager sync, AppInfo app, Game game, RoutineScope routineScope)
        : IMilestoneEvents, IStartable
{
    /// <summary>
    /// Time limit of a request, in seconds. Long, because giving up too early would send the same event twice, and no player waits for the
    /// answer.
    /// </summary>
    private const double Timeout = 120;

    private const string ChildId = "profile_id";

    private Outbox<TivoroUserEvent>? outbox;

    /// <summary>Oldest first.</summary>
    public IReadOnlyCollection<TivoroUserEvent> UnsentEvents => outbox?.Waiting ?? [];

    public void Start()
    {
        if (backend.IsOffline) return;
        outbox = new Outbox<TivoroUserEvent>($"{backend.KeyOf("queuedTivoroEvents")}.json", Send, game, routineScope, IsDue);
        // Send the waiting events on each login, because the first account may be created long after the first milestone.
        login.CurrentUserChanged += _ => outbox.Send();
        // An account may have got the child only now.
        children.Updated += _ => outbox.Send();
        // If the child comes back, it has the id that it has in the account.
        children.Removed += child => outbox.Change(one => IsOf(child, one), one => Address(one, child));
        sync.Deleted += child => outbox.Forget(one => IsOf(child, one));
        outbox.Send();
    }

    public void TriggerMilestoneEvent(string milestoneName)
    {
        if (children.Current is { } child) outbox?.Add(CreateUserEvent(milestoneName, child));
    }

    /// <summary>Returns whether an event is about this profile. Another account may have a profile with the same id.</summary>
    private static bool IsOf(IProfile child, TivoroUserEvent one) => one.EventProperties.GetValueOrDefault(ChildId) is { } id
        && (child.IsConfirmed && id == child.IdInAccount ? one.UserId == child.Account : id == child.Id);

    private TivoroUserEvent CreateUserEvent(string milestoneName, IProfile child) => new()
    {
        EventType = "Milestone Reached",
        UserId = child.Account.Length > 0 ? child.Account : store.Data.DefaultUserId,
        EventProperties = new()
        {
            [ChildId] = child.Id,
            ["app_name"] = app.BundleId,
            ["milestone_name"] = milestoneName,
            ["player_name"] = child.Nickname,
            ["app_version"] = app.Version,
        },
    };

    /// <summary>Until its account has confirmed that it has the child, the service does not know the child. One who has left is known.</summary>
    private bool IsDue(TivoroUserEvent one) => backend.Addresses.Milestones.Length > 0 && login.LoggedIn
        && (children.FirstOrDefault(child => IsOf(child, one)) is { } child
            ? child.IsConfirmed && child.Account == login.CurrentUserId
            : one.UserId == login.CurrentUserId);

    private Task Send(TivoroUserEvent one)
    {
        if (children.FirstOrDefault(child => IsOf(child, one)) is { } child) Address(one, child);
        return requests.Ask(HttpMethod.Post, backend.Addresses.Milestones, body: FieldJsonSerializer.Untyped.Serialize(one), timeout: Timeout);
    }

    private static void Address(TivoroUserEvent one, IProfile child) => (one.UserId, one.EventProperties[ChildId]) = (child.Account, child.IdInAccount);
}
