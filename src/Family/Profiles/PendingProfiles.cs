namespace Pawnhollow.Family;

/// <summary>
/// Adds children to the account as a parent wants them. Whom he does not wait for is on its way until the account has taken it in, however often
/// the game begins anew meanwhile.
/// </summary>
public sealed class PendingProfiles(IProfileManager children, ISyncProfileManager sync, ProfileCreator creator, ExistingProfileFinder existingProfileFinder, FamilyProfileEditor editor, AnonymousAccount account,
    FamilyLoginAccessController login, BackendSettings backend, Screens screens, Game game, RoutineScope routineScope) : IStartable
{
    private const string Late = "late-child";

    /// <summary>In seconds.</summary>
    private const double BetweenTries = 10;

    private Outbox<PendingProfile> outbox = null!;

    /// <summary>Whom a parent wanted to add last, as long as the server has not said that it has worked.</summary>
    private string lastUnconfirmed = "";

    /// <summary>Another one is on its way, or one less.</summary>
    public event Action? Changed;

    /// <summary>Those who are on their way, for whom nobody waits.</summary>
    public IReadOnlyList<PendingProfile> All => [.. outbox.Waiting.Where(one => !outbox.IsAwaited(one) && !one.IsCancelled && IsOwn(one)
        // The list may have brought the child before the account has answered.
        && !children.Any(child => Matches(one, child)))];

    /// <summary>All who are seen in the lists: those who are here, and those who are on their way.</summary>
    public IReadOnlyList<ProfileListItem> Listed => [.. children.Select(child => child.ToListed()), .. All.Select(profile => profile.ToListed())];

    /// <summary>Whether they leave no room for another one.</summary>
    public bool IsFull => Listed.Count >= children.Capacity;

    public void Start()
    {
        outbox = new Outbox<PendingProfile>($"{backend.KeyOf("expectedChildren")}.json", Send, game, routineScope,
            one => login.LoggedIn && IsOwn(one) && (one.IsCancelled || children.Count < children.Capacity));
        outbox.Refused += one =>
        {
            if (!one.IsCancelled) screens.News.Add(Late, NameValidator.Shorten(one.Name), one.Account);
        };
        outbox.Changed += () => Changed.Raise();
        login.AccountGone += gone => outbox.Change(one => one.Account == gone.Account, one => one.Account = gone.MergedInto);
        login.CurrentUserChanged += _ => Retry();
        outbox.Send();
    }

    public void Retry()
    {
        outbox.Send();
        Changed.Raise();
    }

    /// <summary>Asks again every few seconds. Whoever shows them does that, so that they come soon after the line is back.</summary>
    public async Task RetryWhileShown()
    {
        while (true)
        {
            Retry();
            await RealSeconds(BetweenTries);
        }
    }

    /// <summary>The same for a parent who is about to leave. Fails when the account does not take in somebody for whom it has a place.</summary>
    public Task Flush(CancellationToken token) => outbox.Flush(token);

    /// <summary>Adds a child. It fails when the account can't take it while the parent waits; then no child was added.</summary>
    /// <param name="input">What it is like.</param>
    /// <param name="pendingOperation">In which the parent waits for it.</param>
    public async Task<IProfile> Add(ProfileInput input, PendingOperation? pendingOperation = null)
    {
        var token = pendingOperation?.Token ?? default;
        var one = new PendingProfile { Name = input.Name, Face = input.Face, Birthday = [.. editor.BirthdayOf(input.Age)] };
        try
        {
            // The one before, for which a parent has not waited, may still be on its way.
            if (outbox.IsDelivering) await Until(() => !outbox.IsDelivering, token);
            await account.Ensure(token);
        }
        catch when (game.IsEnding)
        {
            // Who closes the window has not changed his mind.
            one.Account = login.CurrentUserId;
            outbox.Add(one);
            throw;
        }
        // From here on the account may have the child.
        pendingOperation?.Commit();
        var isWantedAgain = outbox.Waiting.Any(IsUnwanted);
        if (isWantedAgain) outbox.Forget(IsUnwanted);
        (one.Account, one.MayExist) = (login.CurrentUserId, isWantedAgain || lastUnconfirmed == input.Name);
        lastUnconfirmed = input.Name;
        await outbox.Deliver(one, pendingOperation);
        lastUnconfirmed = "";
        return one.Created ?? throw new OperationCanceledException($"{one.Name} is added later.");

        bool IsUnwanted(PendingProfile other) => other.IsCancelled && other.Name == input.Name && IsOwn(other);
    }

    /// <summary>A parent does not want this child any more.</summary>
    public void Forget(PendingProfile profile)
    {
        outbox.Change(one => one == profile, one => one.IsCancelled = true);
        outbox.Send();
    }

    /// <summary>Whoever is about to be deleted is not wanted any more, though the account may still have to answer that it has taken the child in.</summary>
    public void Forget(IProfile child) => outbox.Forget(one => Matches(one, child));

    /// <summary>A parent changes a child that the list has brought before the account has answered.</summary>
    public void Change(IProfile child, ProfileInput input) => outbox.Change(one => Matches(one, child), one =>
    {
        one.Name = input.Name;
        if (input.Age != child.AgeOn(game.Calendar.Today)) one.Birthday = [.. editor.BirthdayOf(input.Age)];
    });

    private static bool Matches(PendingProfile one, IProfile child) => one.Name == child.Nickname && one.Account == child.Account;

    private bool IsOwn(PendingProfile one) => one.Account.Length == 0 || one.Account == login.CurrentUserId;

    private async Task Send(PendingProfile one)
    {
        // An earlier request may have worked though its answer was lost. Then the account has a child of this name already.
        var wasAsked = one.MayExist;
        if (wasAsked) await existingProfileFinder.RefreshProfiles(outbox.IsAwaited(one));
        one.MayExist = true;
        // An unwanted child that has begun to play is not found. It stays until a parent deletes it as any other.
        one.Created = one.IsCancelled ? await existingProfileFinder.FindUnused(one.Name) : await creator.CreateProfile(one.Name, one.Face, one.Birthday, wasAsked);
        // The parent may have changed his mind meanwhile.
        if (!one.IsCancelled) screens.News.Forget(Late, NameValidator.Shorten(one.Name), one.Account);
        else if (one.Created is { } made && outbox.Waiting.Contains(one) && !await existingProfileFinder.HasProgressAnywhere(made)) await sync.SynchronizedDelete(made);
    }
}
