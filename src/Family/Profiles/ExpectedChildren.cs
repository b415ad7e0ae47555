namespace Pawnhollow.Family;

/// <summary>
/// Adds children to the account as a parent wants them. Whom he does not wait for is on its way until the account has taken it in, however often
/// the game begins anew meanwhile.
/// </summary>
public sealed class ExpectedChildren(IProfileManager children, ISyncProfileManager sync, ChildMaker maker, Twins twins, ProfileCare care, NamelessAccount account,
    FamilyLoginAccessController login, BackendSettings backend, Screens screens, Game game, Routines routines) : IStarted
{
    private const string Late = "late-child";

    /// <summary>In seconds.</summary>
    private const double BetweenTries = 10;

    private Outbox<ExpectedChild> outbox = null!;

    /// <summary>Whom a parent wanted to add last, as long as the server has not said that it has worked.</summary>
    private string unanswered = "";

    /// <summary>Another one is on its way, or one less.</summary>
    public event Action? Changed;

    /// <summary>Those who are on their way, for whom nobody waits.</summary>
    public IReadOnlyList<ExpectedChild> All => [.. outbox.Waiting.Where(one => !outbox.IsAwaited(one) && !one.IsUnwanted && IsOwn(one)
        // The list may have brought the child before the account has answered.
        && !children.Any(child => IsMeant(one, child)))];

    /// <summary>All who are seen in the lists: those who are here, and those who are on their way.</summary>
    public IReadOnlyList<ListedChild> Listed => [.. children.Select(child => child.ToListed()), .. All.Select(child => child.ToListed())];

    /// <summary>Whether they leave no room for another one.</summary>
    public bool IsFull => Listed.Count >= children.Capacity;

    public void Started()
    {
        outbox = new Outbox<ExpectedChild>($"{backend.KeyOf("expectedChildren")}.json", Send, game, routines,
            one => login.LoggedIn && IsOwn(one) && (one.IsUnwanted || children.Count < children.Capacity));
        outbox.Refused += one =>
        {
            if (!one.IsUnwanted) screens.News.Add(Late, NameRule.Shorten(one.Name), one.Account);
        };
        outbox.Changed += () => Changed.Raise();
        login.AccountGone += gone => outbox.Change(one => one.Account == gone.Account, one => one.Account = gone.Heir);
        login.CurrentUserChanged += _ => SendAgain();
        outbox.Send();
    }

    public void SendAgain()
    {
        outbox.Send();
        Changed.Raise();
    }

    /// <summary>Asks again every few seconds. Whoever shows them does that, so that they come soon after the line is back.</summary>
    public async Task Pursue()
    {
        while (true)
        {
            SendAgain();
            await RealSeconds(BetweenTries);
        }
    }

    /// <summary>The same for a parent who is about to leave. Fails when the account does not take in somebody for whom it has a place.</summary>
    public Task SendNow(CancellationToken token) => outbox.SendNow(token);

    /// <summary>Adds a child. It fails when the account can't take it while the parent waits; then no child was added.</summary>
    /// <param name="wish">What it is like.</param>
    /// <param name="attempt">In which the parent waits for it.</param>
    public async Task<IProfile> Add(ChildWish wish, Attempt? attempt = null)
    {
        var token = attempt?.Token ?? default;
        var one = new ExpectedChild { Name = wish.Name, Face = wish.Face, Birthday = [.. care.BirthdayOf(wish.Age)] };
        try
        {
            // The one before, for which a parent has not waited, may still be on its way.
            if (outbox.IsDelivering) await Until(() => !outbox.IsDelivering, token);
            await account.Expect(token);
        }
        catch when (game.IsEnding)
        {
            // Who closes the window has not changed his mind.
            one.Account = login.CurrentUserId;
            outbox.Add(one);
            throw;
        }
        // From here on the account may have the child.
        attempt?.Commit();
        var isWantedAgain = outbox.Waiting.Any(IsUnwanted);
        if (isWantedAgain) outbox.Forget(IsUnwanted);
        (one.Account, one.WasAsked) = (login.CurrentUserId, isWantedAgain || unanswered == wish.Name);
        unanswered = wish.Name;
        await outbox.Deliver(one, attempt);
        unanswered = "";
        return one.Made ?? throw new OperationCanceledException($"{one.Name} is added later.");

        bool IsUnwanted(ExpectedChild other) => other.IsUnwanted && other.Name == wish.Name && IsOwn(other);
    }

    /// <summary>A parent does not want this child any more.</summary>
    public void Forget(ExpectedChild child)
    {
        outbox.Change(one => one == child, one => one.IsUnwanted = true);
        outbox.Send();
    }

    /// <summary>Whoever is about to be deleted is not wanted any more, though the account may still have to answer that it has taken the child in.</summary>
    public void Forget(IProfile child) => outbox.Forget(one => IsMeant(one, child));

    /// <summary>A parent changes a child that the list has brought before the account has answered.</summary>
    public void Change(IProfile child, ChildWish wish) => outbox.Change(one => IsMeant(one, child), one =>
    {
        one.Name = wish.Name;
        if (wish.Age != child.AgeOn(game.Calendar.Today)) one.Birthday = [.. care.BirthdayOf(wish.Age)];
    });

    private static bool IsMeant(ExpectedChild one, IProfile child) => one.Name == child.Nickname && one.Account == child.Account;

    private bool IsOwn(ExpectedChild one) => one.Account.Length == 0 || one.Account == login.CurrentUserId;

    private async Task Send(ExpectedChild one)
    {
        // An earlier request may have worked though its answer was lost. Then the account has a child of this name already.
        var wasAsked = one.WasAsked;
        if (wasAsked) await twins.Expect(outbox.IsAwaited(one));
        one.WasAsked = true;
        // An unwanted child that has begun to play is not found. It stays until a parent deletes it as any other.
        one.Made = one.IsUnwanted ? await twins.Find(one.Name) : await maker.CreateProfile(one.Name, one.Face, one.Birthday, wasAsked);
        // The parent may have changed his mind meanwhile.
        if (!one.IsUnwanted) screens.News.Forget(Late, NameRule.Shorten(one.Name), one.Account);
        else if (one.Made is { } made && outbox.Waiting.Contains(one) && !await twins.HasBegunAnywhere(made)) await sync.SynchronizedDelete(made);
    }
}
