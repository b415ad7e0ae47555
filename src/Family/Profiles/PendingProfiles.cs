namespace Pawnhollow.Family;

/// <summary>
/// Adds profiles to the account. If the parent does not wait, the request stays in an outbox until the account has confirmed it, however
/// often the game is restarted.
/// </summary>
public sealed class PendingProfiles(IProfileManager children, ISyncProfileManager sync, ProfileCreator creator, FamilyProfileEditor editor,
    AnonymousAccount account, FamilyLoginAccessController login, BackendSettings backend, Screens screens, Game game,
    RoutineScope routineScope) : IStartable
{
    private const string Late = "late-child";

    /// <summary>Interval between two attempts, in seconds.</summary>
    private const double RetryInterval = 10;

    private Outbox<PendingProfile> outbox = null!;

    /// <summary>Name of the last profile that was requested, until the server confirms it.</summary>
    private string lastUnconfirmed = "";

    /// <summary>Raised when the pending profiles may have changed.</summary>
    public event Action? Changed;

    /// <summary>Pending profiles of this account for which no parent waits.</summary>
    public IReadOnlyList<PendingProfile> All => [.. outbox.Waiting.Where(one => !outbox.IsAwaited(one) && !one.IsCancelled && IsOwn(one)
        // Skip profiles that are in the list already, although their request was not answered yet.
        && !children.Any(child => Matches(one, child)))];

    public void Start()
    {
        outbox = new Outbox<PendingProfile>($"{backend.KeyOf("expectedChildren")}.json", Send, game, routineScope, IsDue);
        outbox.Refused += one =>
        {
            if (!one.IsCancelled) screens.Notices.Add(Late, NameValidator.Shorten(one.Name), one.Account);
        };
        outbox.Changed += () => Changed.Raise();
        login.AccountGone += gone =>
            outbox.Change(one => one.Account == gone.Account, one => (one.Account, one.IsFromDeletedAccount) = (gone.MergedInto, gone.WasNamed));
        login.CurrentUserChanged += _ =>
        {
            // Those without an account belong to the parent who logs in, even if they can't be sent now. The next family would get them otherwise.
            if (login.HasNamedAccount) outbox.Change(one => one.Account.Length == 0, one => one.Account = login.CurrentUserId);
            Retry();
        };
        outbox.Send();
    }

    public void Retry()
    {
        outbox.Send();
        Changed.Raise();
    }

    /// <summary>
    /// Tries again every few seconds. Screens that show pending profiles run this, so that these arrive soon after the connection is back.
    /// </summary>
    public async Task RetryWhileShown()
    {
        while (true)
        {
            Retry();
            await RealSeconds(RetryInterval);
        }
    }

    /// <summary>Sends all pending profiles before a logout. Throws if the account does not take one in for which it has room.</summary>
    public Task Flush(CancellationToken token) => outbox.Flush(token);

    /// <summary>Adds a profile. If that fails while the parent waits, it throws, and no profile was added.</summary>
    /// <param name="pendingOperation">The operation that the parent waits for.</param>
    public async Task<IProfile> Add(ProfileInput input, PendingOperation? pendingOperation = null)
    {
        var token = pendingOperation?.Token ?? default;
        var one = new PendingProfile { Name = input.Name, Face = input.Face, Birthday = [.. editor.BirthdayOf(input.Age)] };
        try
        {
            // Wait for the previous profile, which may still be sent in the background.
            if (outbox.IsDelivering) await Until(() => !outbox.IsDelivering, token);
            await account.Ensure(token);
        }
        catch when (game.IsEnding)
        {
            // Closing the window does not cancel the request, so keep it for the next launch.
            one.Account = login.CurrentUserId;
            outbox.Add(one);
            throw;
        }
        // The account may add the profile even if its response gets lost, so the request can't be cancelled any more.
        pendingOperation?.Commit();
        var isWantedAgain = outbox.Waiting.Any(IsCancelledRequest);
        if (isWantedAgain) outbox.Forget(IsCancelledRequest);
        (one.Account, one.MayExist) = (login.CurrentUserId, isWantedAgain || lastUnconfirmed == input.Name);
        lastUnconfirmed = input.Name;
        await outbox.Deliver(one, pendingOperation);
        lastUnconfirmed = "";
        return one.Created ?? throw new OperationCanceledException($"{one.Name} is added later.");

        bool IsCancelledRequest(PendingProfile other) => other.IsCancelled && other.Name == input.Name && IsOwn(other);
    }

    /// <summary>Cancels a pending profile.</summary>
    public void Forget(PendingProfile profile)
    {
        outbox.Change(one => one == profile, one => one.IsCancelled = true);
        outbox.Send();
    }

    /// <summary>Removes the entry of a profile that is about to be deleted. The account may not have confirmed it yet.</summary>
    public void Forget(IProfile child) => outbox.Forget(one => Matches(one, child));

    /// <summary>Applies a parent's change to the entry of a profile that is in the list before the account has confirmed it.</summary>
    public void Change(IProfile child, ProfileInput input) => outbox.Change(one => Matches(one, child), one =>
    {
        one.Name = input.Name;
        if (input.Age != editor.AgeOf(child)) one.Birthday = [.. editor.BirthdayOf(input.Age)];
    });

    private static bool Matches(PendingProfile one, IProfile child) => one.Name == child.Nickname && one.Account == child.Account;

    private bool IsOwn(PendingProfile one) => one.Account.Length == 0 || one.Account == login.CurrentUserId;

    private bool IsDue(PendingProfile one) => login.LoggedIn && IsOwn(one) && !(one.IsFromDeletedAccount && login.CurrentUserIsStubUser)
        && (one.IsCancelled || children.Count < children.Capacity);

    /// <summary>
    /// Returns the profile that the account has added for a cancelled request whose response was lost. It has no avatar, because that is sent
    /// after the response. One with an avatar was added in another game, where the child may play.
    /// </summary>
    private async Task<IProfile?> FindCancelled(PendingProfile one) =>
        await creator.FindUnused(one.Name) is { } found && found.Family.EmoteId.Length == 0 ? found : null;

    private async Task Send(PendingProfile one)
    {
        // An earlier request may have succeeded although its answer was lost. Then the account has a profile of this name already.
        var wasAsked = one.MayExist;
        if (wasAsked) await creator.RefreshProfiles(outbox.IsAwaited(one));
        one.MayExist = true;
        // A cancelled profile that was played meanwhile is not found. It stays until a parent deletes it like any other.
        one.Created = one.IsCancelled ? await FindCancelled(one) : await creator.CreateProfile(one.Name, one.Face, one.Birthday, wasAsked);
        // The profile is there: remove the notice of an earlier failure. If the parent has cancelled it, delete it unless it was played.
        if (!one.IsCancelled) screens.Notices.Forget(Late, NameValidator.Shorten(one.Name), one.Account);
        else if (one.Created is { } made && outbox.Waiting.Contains(one) && !await creator.HasProgressAnywhere(made))
            await sync.SynchronizedDelete(made);
    }
}
