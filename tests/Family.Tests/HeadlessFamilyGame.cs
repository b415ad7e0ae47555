using Pawnhollow.Content;
using Pawnhollow.Core;
using Pawnhollow.Family;
using Pawnhollow.Framework;
using Pawnhollow.Sync;

namespace Pawnhollow.Tests;

/// <summary>A family game that draws nothing. Accounts and children work as in the real game.</summary>
internal sealed class HeadlessFamilyGame : IDisposable
{
    private const string RevokedToken = "worthless";

    private readonly IFamilyBackend backend;
    private readonly NetworkHome home;
    private readonly string accounts;

    /// <param name="backend">Servers to use.</param>
    /// <param name="home">Home directory with the game's data.</param>
    /// <param name="accounts">Folder in which the games of one computer share their accounts.</param>
    /// <param name="kind">Which of the publisher's games this is.</param>
    public HeadlessFamilyGame(IFamilyBackend backend, NetworkHome home, string accounts, FamilyGameKind kind)
    {
        (this.backend, this.home, this.accounts, Kind) = (backend, home, accounts, kind);
        SwitchOn();
    }

    public FamilyGameKind Kind { get; }

    /// <summary>Link that starts the game, from the next start on; null for a start without one.</summary>
    public string? Link { get; set; }

    /// <summary>Raised when an account has created a profile, before the game knows it.</summary>
    public event Action? Created;

    /// <summary>Delays requests for a new profile: first until the account gets them (false), then until the game gets the response (true).</summary>
    public Func<bool, ValueTask>? Delaying { get; set; }

    /// <summary>Date and time of this computer.</summary>
    public TestTimeProvider TestTimeProvider { get; } = new();

    public TestGame Game { get; private set; } = null!;

    public Container Services => Game.Game.Services;

    public IProfileManager Children => Services.Get<IProfileManager>();

    public FamilyLoginAccessController Login => Services.Get<FamilyLoginAccessController>();

    /// <summary>Returns the name in a child's save, and its crowns. The name is empty if the child has not begun to play.</summary>
    public (string Who, int Crowns) Read(IProfile child) => Services.Get<ProfileFiles>()
        .Use(child, file => (Of(file.Progress.Status), file.Progress.Status.Crowns));

    /// <summary>Returns the hash of a child's save.</summary>
    public string HashOf(IProfile child) => CloudSyncRecord.HashOf(Game.Game.Data.Read(StorageUtility.GetProfileSavePath(child.Id)) ?? []);

    /// <summary>
    /// Adds crowns to a child's save, and returns its name and total. Waits until the save is on the disk, unless `isLast`.
    /// </summary>
    public (string Who, int Crowns) Earn(IProfile child, int crowns, string name, bool isLast = false)
    {
        // Wait as the game does before a child plays.
        Game.RunToEnd(() => Services.Get<ProfileFiles>().WaitFor(child));
        Game.RunOnMainThread(() => Services.Get<ProfileConnector>().Claim(child));
        Game.RunOnMainThread(() => Services.Get<ProfileFiles>().Use(child, file => file.Progress.Change(status =>
        {
            if (Of(status).Length == 0) (status.Crowns, status.Save) = (0, new Save());
            if (Of(status).Length == 0) status.Save!.SetSaveEntityData("beach/1", name);
            status.Crowns += crowns;
            // Two computers never write the same file, even if the child finds the same on both.
            status.PlayTime += 1 + home.Path[^1] / 1000f;
        })));
        if (!isLast) Save();
        return Read(child);
    }

    /// <summary>Whether the progress of this session will be there at the next start. If not, the game reports a failure.</summary>
    public bool IsPersistent => Game.Game.Data.IsPersistent;

    public void Save()
    {
        Game.RunOnMainThread(Services.Get<DataStorageManager>().PersistChanges);
        Assert.True(Game.Game.Data.Flush());
    }

    /// <summary>Makes the home directory unavailable for a moment and calls `meanwhile`.</summary>
    public void RunWithoutFolder(Action meanwhile)
    {
        home.MakeUnavailable();
        // Not on the thread pool, which could start it too late on a busy machine.
        var back = new Thread(() =>
        {
            Thread.Sleep(30);
            home.MakeAvailable();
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

    /// <summary>Starts the game while another program holds the file of the login.</summary>
    public void RestartWithLockedLogin()
    {
        Game.Dispose();
        var locked = Directory.GetFiles(Path.Combine(home.Path, "game", "secrets"))
            .Select(file => new FileStream(file, FileMode.Open, FileAccess.Read, FileShare.None)).ToArray();
        SwitchOn();
        foreach (var file in locked) file.Dispose();
    }

    /// <summary>
    /// Starts `work`. Some frames later the power fails, so the next start finds only what was on the disk by then.
    /// </summary>
    /// <param name="answer">The button that the user taps before, if the work begins with a question.</param>
    public void LosePowerDuring(Func<Task> work, int frames, string? answer = null)
    {
        Save();
        _ = Game.Begin(() => IgnoreFailure(work));
        if (answer is not null)
        {
            Game.WaitForExternal(() => Game.Game.Input.Find(answer) is not null);
            Game.Wait(1);
            Game.Tap(answer);
        }
        Game.Step(frames);
        // Finish writing: most disks need less than a frame for it, and files that are being written can't be copied.
        Game.Game.Data.Flush();
        var (data, disk) = (Path.Combine(home.Path, "game"), Path.Combine(home.Path, "disk"));
        foreach (var file in Directory.GetFiles(data, "*", SearchOption.AllDirectories).Where(file => Path.GetFileName(file) != "in-use"))
        {
            var copy = Path.Combine(disk, Path.GetRelativePath(data, file));
            Directory.CreateDirectory(Path.GetDirectoryName(copy)!);
            File.Copy(file, copy);
        }
        // The game must not finish its requests.
        backend.SetFault(FamilyFault.Down);
        Game.Dispose();
        backend.SetFault(FamilyFault.None);
        Directory.Delete(data, true);
        Directory.Move(disk, data);
        SwitchOn();
    }

    /// <summary>
    /// Ends the game while its folder is unavailable and changes are unsaved, then starts it while the folder is unavailable again.
    /// </summary>
    public void RestartWithoutFolder(Action last)
    {
        RunWithoutFolder(() =>
        {
            last();
            Game.Dispose();
        });
        RunWithoutFolder(SwitchOn);
    }

    /// <summary>Adds a child with the default name, as most children have.</summary>
    public IProfile AddChild() => AddChild(Services.Get<UnnamedProfiles>().DefaultName, "");

    /// <summary>Adds a child, and tells the account if that answers.</summary>
    public IProfile AddChild(string name, string face = "", int age = 6)
    {
        IProfile child = null!;
        Game.RunOnMainThread(() => child = Services.Get<ProfileCreator>().Add(new ProfileInput(name, age, face)));
        FetchProfiles();
        return child;
    }

    /// <summary>Deletes the progress of a child in this game, as a parent does.</summary>
    public void BeginAgain(IProfile child)
    {
        Try(() => Services.Get<ProgressReset>().Reset(child, default));
        Save();
    }

    /// <summary>The children of the current account. Empty if it is anonymous.</summary>
    public IProfile[] OwnProfiles => Login.LoggedIn && !Login.CurrentUserIsStubUser ? [.. Children.Where(child => child.Account == Login.CurrentUserId)] : [];

    /// <summary>Deletes a child, if its account answers.</summary>
    public void Delete(IProfile child) => Try(() => Services.Get<FamilyProfileEditor>().Delete(child));

    /// <param name="parent">Name of the parent.</param>
    /// <param name="isTimeless">Whether the token server does not say how long the login is valid.</param>
    /// <param name="isVisitor">Whether the parent chooses none of the children who were here before.</param>
    public void LogIn(string parent, bool isTimeless = false, bool isVisitor = false) => Try(() => BeginLogin(parent, isTimeless, isVisitor));

    /// <summary>Logs in as the login menu does: fetches the profiles, asks about the other children, and uploads them.</summary>
    public async Task BeginLogin(string parent, bool isTimeless = false, bool isVisitor = false)
    {
        Chosen = ("", []);
        await Login.Login(async token =>
        {
            var given = await backend.SignIn(Game.Game, parent, token);
            if (isTimeless) given.ExpiresIn = 0;
            return given;
        }, LoginMethod.Browser);
        await Services.Get<AccountProfiles>().Fetch();
        Asked = [];
        await Services.Get<ChildrenOnlyHere>().Ask(question =>
        {
            Asked = ((Question)question).Profiles;
            if (!isVisitor)
            {
                Chosen = (Login.CurrentUserId, [.. Asked.Select(child => child.Id)]);
                ((Question)question).Chosen!.UnionWith(Chosen.Profiles);
            }
            return Task.FromResult<bool?>(true);
        });
        await Services.Get<AccountProfiles>().Fetch();
    }

    /// <summary>The children about whom the last login has asked.</summary>
    public IReadOnlyList<ProfileListItem> Asked { get; private set; } = [];

    /// <summary>The account of the last login, and the ids of the children whom the parent has added to it.</summary>
    public (string Account, string[] Profiles) Chosen { get; private set; } = ("", []);

    /// <summary>
    /// While `work` runs, calls `happen` for each existing child whenever the account creates one. Ends all play sessions afterwards.
    /// </summary>
    public void RunWithInterruptions(Action work, Action<IProfile> happen)
    {
        Created += Happen;
        work();
        Created -= Happen;
        foreach (var session in Services.Get<IProfileSessionManager>().Sessions.Where(session => session.IsPlaying).ToArray()) Game.RunToEnd(session.Quit);

        void Happen()
        {
            foreach (var child in Children.ToArray()) happen(child);
        }
    }

    public void BeginToPlay(IProfile child) => _ = Services.Get<IProfileSessionManager>().GetOrCreate(child).Start();

    /// <summary>Renames a child, even if the account can't be reached.</summary>
    public void Rename(IProfile child, string name) => Game.RunToEnd(() =>
        Services.Get<FamilyProfileEditor>().Change(child, new ProfileInput(name, child.AgeOn(Game.TestTimeProvider.Today), "")));

    public void ChooseAvatar(IProfile child, string face) => Services.Get<FamilyProfileEditor>().SetAvatar(child, face);

    /// <summary>
    /// Logs out like a parent who insists although not everything could be uploaded. Returns whether the parent was told that.
    /// </summary>
    /// <param name="leavesCopy">Whether the children also stay here.</param>
    public bool LogOut(bool leavesCopy = false)
    {
        // Stay logged in to an anonymous account: it can't be logged in to again.
        if (!Login.LoggedIn || Login.CurrentUserIsStubUser) return false;
        var isWarned = false;
        var menu = Game.Begin(Services.Get<LogoutMenu>().Open);
        Game.WaitForExternal(() =>
        {
            foreach (var answer in new[] { leavesCopy ? "Account.LeaveCopy" : "logout", "logout", "Pebblecap.Login.LogoutAnyways" })
            {
                if (Game.Game.Input.Find(answer) is not { } place) continue;
                isWarned |= answer == "Pebblecap.Login.LogoutAnyways";
                Game.Tap(place);
                break;
            }
            return menu.IsCompleted;
        });
        Game.RunToEnd(() => Services.Get<DefaultProfiles>().EnsureActiveProfile());
        return isWarned;
    }

    /// <summary>Makes the server refuse the stored login from now on.</summary>
    public void RevokeLogin() => Game.RunOnMainThread(() =>
    {
        if (Login.AuthorizationToken is not { } token) return;
        (token.RefreshToken, token.ExpiresIn, token.IssuedAt) = (RevokedToken, 1, TimeSpan.TicksPerDay);
        Services.Get<LoginStore>().Save();
    });

    public bool IsLoginRevoked => Login.AuthorizationToken?.RefreshToken == RevokedToken;

    public void FetchProfiles() => Try(() => Services.Get<AccountProfiles>().Fetch());

    /// <summary>Fetches the profiles, and calls <paramref name="meanwhile"/> while that runs.</summary>
    public void FetchProfiles(Action meanwhile)
    {
        var work = Game.Begin(() => IgnoreFailure(Services.Get<AccountProfiles>().Fetch));
        meanwhile();
        Game.WaitForExternal(() => work.IsCompleted);
    }

    /// <summary>Adds a child who plays at once.</summary>
    public IProfile AddPlayer(string name, int crowns)
    {
        var child = AddChild(name);
        Earn(child, crowns, name);
        return child;
    }

    public void Dispose() => Game.Dispose();

    private static string Of(IReadOnlyProfileStatus status) =>
        status.Save is { } save && save.ContainsSaveEntity("beach/1") ? save.GetSaveEntityData("beach/1") : "";

    private void Try(Func<Task> work) => Game.RunToEnd(() => IgnoreFailure(work));

    /// <summary>Ignores failures of services, as a user does who tries again later.</summary>
    private static async Task IgnoreFailure(Func<Task> work)
    {
        try
        {
            await work();
        }
        catch (Exception exception) when (exception is ServiceException or OperationCanceledException)
        {
            // A failure is allowed, but must not lose anything.
        }
    }

    private void SwitchOn()
    {
        Game = new TestGame(Path.Combine(home.Path, "game"), Link is null ? [] : [Link], [.. backend.Before, AllContent.Install, game =>
        {
            game.Services.Bind(Kind);
            game.Services.Bind(new SharedLoginSettings(accounts));
            game.Services.Bind(new LaunchSettings { Timeout = 3600, ChildTimeout = 3600 });
            game.Services.Bind(new CloudStorageSynchronizerSettings { TooManyRequestsPauseDuration = 20, BackendIssuePauseDuration = 20 });
        }, game => new FamilyInstaller().Install(game.Services), .. backend.After, game =>
        {
            var service = game.Services.Get<IProfileService>();
            game.Services.Unbind<IProfileService>();
            game.Services.Bind<IProfileService>().From(new ObservedProfileService(
                service, () => Created?.Invoke(), isDone => Delaying?.Invoke(isDone) ?? default));
        }], TestTimeProvider);
        FamilyApps.AddTo(Game.Game.Content);
        Game.Step();
        Game.RunToEnd(() => Services.Get<LaunchSteps>().Run(_ => { }));
        Game.RunToEnd(() => Services.Get<DefaultProfiles>().EnsureActiveProfile());
    }

    /// <summary>Reports when the account has created a profile, and can delay that.</summary>
    private sealed class ObservedProfileService(IProfileService service, Action created, Func<bool, ValueTask> delay) : IProfileService
    {
        public string Account => service.Account;

        public bool IsAnonymous => service.IsAnonymous;

        public async Task<IProfile> Create(string nickname, CancellationToken token = default)
        {
            await delay(false);
            var child = await service.Create(nickname, token);
            created();
            await delay(true);
            return child;
        }

        public Task<IProfile> Delete(IProfile profile, CancellationToken token = default) => service.Delete(profile, token);

        public Task<IProfile> Update(IProfile profile, CancellationToken token = default) => service.Update(profile, token);

        public Task<IProfile> Get(string id, CancellationToken token = default) => service.Get(id, token);

        public Task<ReceivedList<IProfile>> GetProfiles(CancellationToken token = default) => service.GetProfiles(token);
    }
}
