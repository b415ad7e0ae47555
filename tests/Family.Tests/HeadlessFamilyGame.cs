using Pawnhollow.Backend;
using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Engine;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A game of the family that shows nothing: all that happens with accounts and children is as in the real one.</summary>
internal sealed class HeadlessFamilyGame : IDisposable
{
    private readonly IFamilyBackend backend;
    private readonly NetworkHome home;
    private readonly string accounts;

    /// <param name="backend">The servers.</param>
    /// <param name="home">Where it keeps what lasts.</param>
    /// <param name="accounts">Where the games of its computer share their accounts.</param>
    /// <param name="kind">Which game it is.</param>
    public HeadlessFamilyGame(IFamilyBackend backend, NetworkHome home, string accounts, FamilyGameKind kind)
    {
        (this.backend, this.home, this.accounts, Kind) = (backend, home, accounts, kind);
        SwitchOn();
    }

    public FamilyGameKind Kind { get; }

    /// <summary>What it takes for the date and the hour.</summary>
    public TestTimeProvider TestTimeProvider { get; } = new();

    public TestGame Game { get; private set; } = null!;

    public Container Services => Game.Game.Services;

    public IProfileManager Children => Services.Get<IProfileManager>();

    public FamilyLoginAccessController Login => Services.Get<FamilyLoginAccessController>();

    /// <summary>Whose progress a child has, and how many crowns that one has found. Nobody, when it has not begun.</summary>
    public (string Who, int Crowns) Read(IProfile child) => Services.Get<ProfileFiles>().Use(child, file => (Of(file.Progress.Status), file.Progress.Status.Crowns));

    /// <summary>The child finds crowns. Gives how many it has then, once that is safe on the disk, or just before the game ends.</summary>
    public (string Who, int Crowns) Earn(IProfile child, int crowns, string name, bool isLast = false)
    {
        // As on each way into play.
        Game.RunToEnd(() => Services.Get<ProfileFiles>().WaitFor(child));
        Game.RunOnMainThread(() => Services.Get<ProfileFiles>().Use(child, file => file.Progress.Change(status =>
        {
            if (Of(status).Length == 0) (status.Crowns, status.Save) = (0, new Save());
            if (Of(status).Length == 0) status.Save!.SetSaveEntityData("beach/1", name);
            status.Crowns += crowns;
            status.PlayTime++;
        })));
        if (!isLast) Save();
        return Read(child);
    }

    /// <summary>Whether what happens in this visit is there at the next start. Else the game says so.</summary>
    public bool Remembers => Game.Game.Data.IsPersistent;

    public void Save()
    {
        Game.RunOnMainThread(Services.Get<DataStorageManager>().PersistChanges);
        Assert.True(Game.Game.Data.Flush());
    }

    /// <summary>The folder is away for a moment, in which something happens.</summary>
    public void LoseFolder(Action meanwhile)
    {
        home.GoAway();
        // On a busy machine the pool would bring it back too late.
        var back = new Thread(() =>
        {
            Thread.Sleep(30);
            home.Return();
        });
        back.Start();
        meanwhile();
        back.Join();
    }

    public void Restart()
    {
        Game.Dispose();
        SwitchOn();
    }

    /// <summary>The game ends while its folder is away, with something that it has yet to save, and begins while it is away again.</summary>
    public void RestartWithoutFolder(Action last)
    {
        LoseFolder(() =>
        {
            last();
            Game.Dispose();
        });
        LoseFolder(SwitchOn);
    }

    /// <summary>A parent adds a child, which is called as most are.</summary>
    public void AddChild() => Try(async () =>
    {
        if (Login.LoggedIn && Children.Count < Children.Capacity)
            await Services.Get<PendingProfiles>().Add(new ProfileInput(Services.Get<NewProfileFactory>().Name, 6, ""));
    });

    /// <summary>The children of the parent who is signed in, whose account has a name.</summary>
    public IProfile[] Own => Login.LoggedIn && !Login.CurrentUserIsStubUser ? [.. Children.Where(child => child.Account == Login.CurrentUserId)] : [];

    /// <summary>A parent adds a child and touches "Don't wait".</summary>
    public void AddLater(string name)
    {
        Leave(pendingOperation => Services.Get<PendingProfiles>().Add(new ProfileInput(name, 6, ""), pendingOperation));
        Assert.Contains(Services.Get<PendingProfiles>().All, one => one.Name == name);
    }

    /// <summary>Lets the game do for a while what nobody waits for.</summary>
    public void FinishWishes()
    {
        var (profiles, deletions) = (Services.Get<PendingProfiles>(), Services.Get<PendingDeletions>());
        for (var frames = 0; frames < 600 && profiles.All.Count + deletions.Ids.Count > 0; frames++)
        {
            Thread.Sleep(1);
            Game.Step();
        }
    }

    /// <summary>A parent deletes a child and touches "Don't wait". From then on the game does not show it.</summary>
    public void DeleteLater(IProfile child)
    {
        Leave(pendingOperation => Services.Get<FamilyProfileEditor>().Delete(child, pendingOperation));
        Assert.DoesNotContain(child, Children);
    }

    public void LogIn(string parent, bool isTimeless = false) => Try(async () =>
    {
        await Login.Login(async token =>
        {
            var given = await backend.SignIn(Game.Game, parent, token);
            if (isTimeless) given.ExpiresIn = 0;
            return given;
        }, LoginMethod.Browser);
        await Services.Get<AccountProfiles>().Fetch();
    });

    /// <summary>Something happens to each child who is here already, just when another one comes into the list. Who has begun to play leaves at the end.</summary>
    public void Disturb(Action work, Action<IProfile> happen)
    {
        Children.Added += Happen;
        work();
        Children.Added -= Happen;
        foreach (var session in Services.Get<IProfileSessionManager>().Sessions.Where(session => session.IsPlaying).ToArray()) Game.RunToEnd(session.Quit);

        void Happen(IProfile added)
        {
            foreach (var child in Children.Where(child => !child.Equals(added)).ToArray()) happen(child);
        }
    }

    public void BeginToPlay(IProfile child) => _ = Services.Get<IProfileSessionManager>().GetOrCreate(child).Start();

    /// <summary>A parent gives a child another name, whether the account hears of it or not.</summary>
    public void Rename(IProfile child, string name) => Game.RunToEnd(() =>
    {
        var input = new ProfileInput(name, child.AgeOn(Game.TestTimeProvider.Today), "");
        Services.Get<PendingProfiles>().Change(child, input);
        return Services.Get<FamilyProfileEditor>().Change(child, input);
    });

    public void ChooseFace(IProfile child, string face) => Services.Get<FamilyProfileEditor>().SetAvatar(child, face);

    /// <summary>As a parent does it who insists when not all can be sent.</summary>
    public void LogOut() => Try(async () =>
    {
        // Nobody could come back to an account without a name.
        if (!Login.LoggedIn || Login.CurrentUserIsStubUser) return;
        var (account, sync) = (Login.CurrentUserId, Services.Get<ISyncProfileManager>());
        var own = Children.Where(child => child.Account == account).ToArray();
        try
        {
            foreach (var child in own) await sync.Synchronize(child);
            foreach (var child in own) await sync.SynchronizedRemove(child);
        }
        catch (SynchronizationException)
        {
            foreach (var child in own.Where(Children.Contains)) Services.Get<ProfileArchive>().Archive(child);
        }
        if (Login.LoggedIn) await Login.Logout();
        await Services.Get<ProfileCreator>().FindWhoPlays();
    });

    public void LookForNews() => Try(() => Services.Get<AccountProfiles>().Fetch());

    public void Dispose() => Game.Dispose();

    private static string Of(IReadOnlyProfileStatus status) =>
        status.Save is { } save && save.ContainsSaveEntity("beach/1") ? save.GetSaveEntityData("beach/1") : "";

    /// <summary>Nobody waits for it. It fails behind the game when no service answers.</summary>
    private void Leave(Func<PendingOperation, Task> work)
    {
        PendingOperation pendingOperation = null!;
        Game.RunOnMainThread(() =>
        {
            pendingOperation = Services.Get<Screens>().Begin(work);
            pendingOperation.StopWaiting();
        });
        Game.WaitForExternal(() => !pendingOperation.IsRunning);
    }

    /// <summary>Whoever is told that something did not work tries it another time.</summary>
    private void Try(Func<Task> work) => Game.RunToEnd(async () =>
    {
        try
        {
            await work();
        }
        catch (Exception exception) when (exception is ServiceException or OperationCanceledException)
        {
            // Nothing may be lost by it.
        }
    });

    private void SwitchOn()
    {
        Game = new TestGame(Path.Combine(home.Path, "game"), [], [.. backend.Before, AllContent.Install, game =>
        {
            game.Services.Bind(Kind);
            game.Services.Bind(new SharedLoginSettings(accounts));
            game.Services.Bind(new LaunchSettings { Timeout = 3600, ChildTimeout = 3600 });
            game.Services.Bind(new CloudStorageSynchronizerSettings { TooManyRequestsPauseDuration = 20, BackendIssuePauseDuration = 20 });
        }, game => new FamilyInstaller().Install(game.Services), .. backend.After], TestTimeProvider);
        Game.Step();
        Game.RunToEnd(() => Services.Get<LaunchSteps>().Run(_ => { }));
        Game.RunToEnd(() => Services.Get<ProfileCreator>().FindWhoPlays());
    }
}
