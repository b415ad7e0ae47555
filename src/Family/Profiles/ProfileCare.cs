namespace Pawnhollow.Family;

/// <summary>
/// What parents and children change about a child of the family. It holds here at once, and the account hears of it as soon as it can; only
/// who is deleted has to be deleted there first.
/// </summary>
public sealed class ProfileCare(IProfileManager children, ISyncProfileManager sync, ProfileSynchronizerManager synchronizers,
    ProfileFiles files, FamilyLoginAccessController login,
    BackendSettings backend, Func<IProfile, IProfileStateManager> createStateManager, Routines routines, Clock clock, TimeProvider calendar, Log log,
    LaunchSettings? settings = null, IAnalytics? analytics = null)
{
    private readonly double patience = (settings ?? new LaunchSettings()).Patience;

    /// <summary>Who plays, or played last. Was it deleted elsewhere, it is the first one from now on. None where nobody is.</summary>
    public IProfile? Current
    {
        get
        {
            if (children.Current is null && children.FirstOrDefault() is { } first) children.Current = first;
            return children.Current;
        }
    }

    /// <summary>Whether a newer game has saved something for a child that this one can't read.</summary>
    public bool IsOutdated => children.Any(child =>
        SynchronizationException.CauseOf<OutdatedClientSynchronizationException>(synchronizers.GetOrCreate(child).Fault) is not null);

    /// <summary>The birthday of a child who is so old today.</summary>
    public IReadOnlyList<int> BirthdayOf(int age) => ProfileExtensions.BirthdayOf(age, calendar.Today);

    /// <summary>Changes what a child is called and how old it is. Its birthday stays as long as its age does.</summary>
    public Task Change(IProfile child, ChildWish wish)
    {
        var isRenamed = child.Nickname != wish.Name;
        child.Nickname = wish.Name;
        return Describe(child, wish.Age == child.AgeOn(calendar.Today) ? child.Family
            : child.Family with { Birthday = BirthdayOf(wish.Age) }, isRenamed);
    }

    /// <summary>Gives it another face. Nobody waits for a server to see it.</summary>
    public void SetAvatar(IProfile child, string face)
    {
        if (child.Family.EmoteId != face) _ = routines.Run(() => Describe(child, child.Family with { EmoteId = face }));
    }

    /// <summary>Keeps what is known of a child, and sends it when that works.</summary>
    public async Task Describe(IProfile child, ProfileMetadata known, bool isRenamed = false)
    {
        child.Family = known;
        // A new name that is still unsent goes along with whatever is changed next.
        child.Keep(new UnsentChange { KeepsName = !isRenamed && child.Find<UnsentChange>() is not { KeepsName: false } });
        await Try(child, () => sync.SynchronizedUpdate(child));
        // By its face it finds its game again, even when the disk has lost the list and no account knows of it.
        if (child.Account.Length == 0 && children.Contains(child)) files.Use(child, file => file.Face = known.EmoteId);
    }

    /// <summary>
    /// Takes away all that a child has found in this game, and nothing else. What it has reached elsewhere is fetched before, so that none of
    /// it comes back later.
    /// </summary>
    public async Task BeginAnew(IProfile child, CancellationToken token)
    {
        analytics?.LogEvent("Click Reset Progression", new Dictionary<string, object> { ["app"] = Tracking.AppName });
        using (var end = CancellationTokenSource.CreateLinkedTokenSource(token))
        {
            var start = clock.RealTime;
            var work = routines.Run(() => Try(child, () => sync.Synchronize(child, end.Token)));
            await Until(() => !work.IsRunning || clock.RealTime - start > patience, token);
            end.Cancel();
            await work.EvenIfStopped();
        }
        files.Use(child, file => file.Progress.Reset());
        _ = routines.Run(() => Try(child, () => sync.Synchronize(child)));
    }

    /// <summary>Deletes a child for good, with all that it has, on all devices. It fails when the account can't be asked; then nothing has changed.</summary>
    public async Task Delete(IProfile child, CancellationToken token = default)
    {
        if (child.Account.Length > 0 || backend.IsOffline)
        {
            await sync.SynchronizedDelete(child, token);
            return;
        }
        // No server has ever heard of it.
        using (var states = createStateManager(child)) await states.SetState(null);
        children.Remove(child);
    }

    /// <summary>Looks who was added, changed or deleted elsewhere. Nobody waits for it.</summary>
    public void LookForNews()
    {
        if (login.LoggedIn && !backend.IsOffline) _ = routines.Run(() => Try(null, () => sync.Synchronize(catchException: (_, _) => true)));
    }

    /// <summary>What can't be done now is done the next time. Whoever asks for the same child anew goes first.</summary>
    private async Task Try(IProfile? child, Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (Exception exception) when (exception is ServiceException or OperationCanceledException and not RoutineStoppedException)
        {
            log.Info($"{child?.ToString() ?? "The list of children"} is brought in line later: {exception.GetBaseException().Message}");
        }
    }
}
