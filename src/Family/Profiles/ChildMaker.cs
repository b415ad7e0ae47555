using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>
/// Makes children, and makes sure that there is always one who can play. Without an account, or when nobody answers, it lives on this
/// computer alone; it joins the account later, with all that it has found.
/// </summary>
public sealed class ChildMaker(IProfileManager children, ISyncProfileManager sync, IProfileSessionManager sessions,
    FamilyLoginAccessController login, ProfileCare care, ProfileFiles files, BackendSettings backend, DataFolder folder,
    Func<IProfile, IProfileStateManager> createStateManager, Texts texts, RandomNumbers random, Clock clock, Routines routines, Log log,
    LaunchSettings? settings = null) : IStarted
{
    private readonly double patience = (settings ?? new LaunchSettings()).ChildPatience;

    /// <summary>Under these ids children have played who had no account.</summary>
    private static readonly string[] Placeholders = [Profile.FallbackId, "default_t_family_user"];

    /// <summary>Whom a parent wanted to add last, as long as nobody has said that it has worked.</summary>
    private string unanswered = "";

    private string DefaultName => texts.Get("default_child_profile_name");

    /// <summary>Whoever belonged to an account that is gone joins the next one.</summary>
    public void Started() => login.OnStubUserLost += account =>
    {
        foreach (var child in children.Where(child => child.Account == account).ToArray())
        {
            child.Forget<ProfileAccount>();
            children.Update(child);
        }
    };

    /// <summary>Adds a child to the account. It fails when that does not work; the rest is sent when it can be.</summary>
    public async Task<IProfile> CreateProfile(
        string nickname, string face, IReadOnlyList<int>? birthday = null, CancellationToken token = default)
    {
        var child = await FindTwin(nickname) ?? await sync.SynchronizedCreate(nickname, token);
        await care.Describe(child, new ProfileMetadata { EmoteId = face, Birthday = birthday ?? [] });
        return child;
    }

    /// <summary>Adds a child as a parent wants it. It fails when the account can't take it; then nobody was added.</summary>
    public async Task<IProfile> Create(ChildWish wish)
    {
        // Perhaps only the answer was lost.
        if (unanswered == wish.Name) await sync.Synchronize(catchException: (_, _) => true);
        unanswered = wish.Name;
        var child = await CreateProfile(wish.Name, wish.Face, care.BirthdayOf(wish.Age));
        unanswered = "";
        return child;
    }

    /// <summary>The child who plays from now on: whoever played last, or the first one there is, or a new one with a face by chance.</summary>
    public async Task<IProfile> FindWhoPlays()
    {
        var child = children.Current ?? children.FirstOrDefault() ?? await CreateDefaultProfile();
        children.Current = child;
        return child;
    }

    /// <summary>Children who have played before there was an account begin to belong to it. Nobody who plays just now is disturbed.</summary>
    public async Task JoinAccount(CancellationToken token = default)
    {
        foreach (var child in children.Where(child => child.Account.Length == 0 && !sessions.IsPlaying(child)).ToArray())
        {
            if (await IsStandIn(child)) await care.Delete(child);
            else await Join(child, token);
        }
    }

    /// <summary>
    /// Those of an older start, when nobody was in the list, and those whom the disk has taken out of it. Whoever is deleted has no file any
    /// more. Who played last comes first.
    /// </summary>
    public void FindForgotten()
    {
        var ids = Placeholders.Select(backend.KeyOf).Where(id => folder.Has(StorageUtility.GetProfileSavePath(id)));
        if (backend.IsOffline) ids = ids.Concat(OfflineChildren.FindIds(folder));
        var found = ids.Where(id => children.Get(id) is null).Select(MakeAlone).ToArray();
        children.MakeRoomFor(children.Count + found.Length);
        foreach (var child in found) children.Add(child);
        foreach (var child in found)
        {
            if (files.Use(child, file => file.Face) is { Length: > 0 } face) child.Family = child.Family with { EmoteId = face };
            children.Update(child);
        }
    }

    private async Task<IProfile> CreateDefaultProfile()
    {
        if ((backend.IsOffline || login.LoggedIn) && await CreateInTime() is { } made) return made;
        var alone = MakeAlone(backend.KeyOf(Profile.FallbackId));
        children.Add(alone);
        return alone;
    }

    private async Task<IProfile?> CreateInTime()
    {
        using var end = new CancellationTokenSource();
        var start = clock.RealTime;
        var work = routines.Run(async () =>
        {
            // The account may have children of whom nobody has heard here yet.
            await sync.Synchronize(end.Token, (_, _) => true);
            return children.FirstOrDefault() ?? await CreateProfile(DefaultName, Faces.Choose(random, []), token: end.Token);
        });
        try
        {
            await Until(() => !work.IsRunning || clock.RealTime - start > patience);
            end.Cancel();
            return await work;
        }
        catch (Exception exception) when (end.IsCancellationRequested)
        {
            if (IsNoAnswer(exception)) log.Info($"The first child begins without the server: {exception.Message}");
            else log.Fail(exception, "What the server knows of children, without which the first one begins");
            // It may have been added all the same, when only the last step has failed.
            return children.FirstOrDefault();
        }
    }

    private Profile MakeAlone(string id) => new(id, DefaultName,
        new ProfileMetadata { EmoteId = Faces.Choose(random, []) }, new UnsentChange());

    /// <summary>Somebody was needed while the children of the account could not be fetched, and nobody has played.</summary>
    private async Task<bool> IsStandIn(IProfile child)
    {
        if (child.Nickname != DefaultName || children.All(other => other.Account != login.CurrentUserId)) return false;
        using var states = createStateManager(child);
        return await states.GetState() is null;
    }

    /// <summary>What it has is safe under its new id before the old one goes.</summary>
    private async Task Join(IProfile child, CancellationToken token)
    {
        using var before = createStateManager(child);
        var state = await before.GetState();
        var twin = await FindTwin(child.Nickname, state);
        if (twin is null && children.Count >= children.Capacity)
        {
            log.Info($"{child} goes on alone until there is room for it");
            return;
        }
        var joined = twin ?? await sync.SynchronizedCreate(child.Nickname, token);
        try
        {
            before.ExpectRest();
        }
        catch (ProfileStateSynchronizationException)
        {
            // Somebody has begun to play meanwhile: then it goes on as it is, and the next time it finds its place in the account empty.
            children.Remove(joined);
            throw;
        }
        using (var after = createStateManager(joined))
        {
            if (state is not null) await after.SetState(state);
        }
        await Work(folder.Flush);
        // The disk takes its time, too.
        before.ExpectRest();
        if (child.Equals(children.Current)) children.Current = joined;
        await before.SetState(null);
        children.Remove(child);
        await care.Describe(joined, child.Family);
        log.Info($"===> {child} plays as {joined} from now on");
    }

    /// <summary>
    /// After an earlier try of which nobody has heard the end, the account has the child already: still empty, or with just what it has here.
    /// </summary>
    private async Task<IProfile?> FindTwin(string nickname, ICommit? here = null)
    {
        foreach (var other in children.Where(other => other.Account == login.CurrentUserId && other.Nickname == nickname).ToArray())
        {
            using var states = createStateManager(other);
            var there = await states.GetState();
            if ((there is null || (here is not null && there.Data.AsSpan().SequenceEqual(here.Data))) && !sessions.IsPlaying(other)) return other;
        }
        return null;
    }

    private static bool IsNoAnswer(Exception exception) =>
        exception is BackendExceptionBase or LoginAccessException or UnreadableDataException or ProfileException or OperationCanceledException;
}
