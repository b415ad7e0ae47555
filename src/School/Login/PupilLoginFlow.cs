using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Second part of the login flow for pupils, up to the game. The first time a pupil selects its class and avatar, later it is only greeted.
/// </summary>
public sealed class PupilLoginFlow() : Group("Way of pupils")
{
    /// <summary>Seconds that a pupil waits for its data from the cloud. What arrives too late is fetched the next time.</summary>
    private const double Timeout = 5;

    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly UserPlaySessionManager playSessions = null!;
    [Inject] private readonly ISyncProfileManager sync = null!;
    [Inject] private readonly PupilRoster pupils = null!;
    [Inject] private readonly IGroupService groups = null!;
    [Inject] private readonly LoginToken token = null!;
    [Inject] private readonly PupilEditor editor = null!;
    [Inject] private readonly LocaleManager locales = null!;
    [Inject] private readonly ProfileFiles files = null!;
    [Inject] private readonly ProfileSynchronizerManager synchronizers = null!;
    [Inject] private readonly WaitIndicator indicator = null!;
    [Inject] private readonly ConnectionChecker connection = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly TeacherMode teacherMode = null!;

    /// <summary>Whether the pupil still has to be asked for its class.</summary>
    private bool needsClass;

    /// <summary>
    /// Continues with a pupil that has just signed in. It can play even if no service answers. If the game ends before,
    /// <see cref="ContinueAfterStart"/> continues after the next start.
    /// </summary>
    public async Task ContinueAfterLogin(IUserInfo user)
    {
        var pupil = pupils.AddSignedIn(user);
        await indicator.RunToEnd(async () =>
        {
            await Fetch(pupil);
            needsClass = await NeedsClass(pupil);
        });
        if (await AskForMissingData(pupil))
        {
            await playSessions.Start();
            return;
        }
        // The pupil went back instead of choosing an avatar or a class: perhaps it is signed in as another pupil, or doesn't know the code.
        var menu = new WelcomeBackMenu(pupil);
        Add(menu);
        menu.Open();
        await Welcome(pupil, menu);
    }

    /// <summary>Greets a pupil that is still signed in. Locks the teacher tools, which a helping teacher may have left open.</summary>
    public async Task ContinueAfterStart(IUserInfo user)
    {
        teacherMode.Active = false;
        var pupil = pupils.AddSignedIn(user);
        var menu = new WelcomeBackMenu(pupil);
        Add(menu);
        _ = Run(async () =>
        {
            if (await Refresh(pupil))
            {
                await login.ForceLogout();
                return;
            }
            needsClass = await NeedsClass(pupil);
            menu.Open();
        });
        await Welcome(pupil, menu);
    }

    /// <summary>
    /// Shows the greeting until the pupil plays or signs out for another one. Going back from a later screen leads to the greeting.
    /// </summary>
    private Task Welcome(IProfile pupil, WelcomeBackMenu menu) => this.RepeatUntilDone(async () =>
    {
        while (true)
        {
            menu.GameObject.Active = true;
            if (!await menu.Play())
            {
                if (await SignOutForOther()) return;
                continue;
            }
            menu.GameObject.Active = !needsClass && pupil.Avatar.Length > 0;
            if (!await AskForMissingData(pupil)) continue;
            await playSessions.Start();
            return;
        }
    });

    /// <summary>
    /// Signs the pupil out so that another one can sign in. Without a connection the pupil stays signed in, because no other one could sign
    /// in then.
    /// </summary>
    private async Task<bool> SignOutForOther()
    {
        Exception? failure = null;
        if (!await indicator.Run(async pendingOperation => failure = await connection.Ping(pendingOperation))) return false;
        if (failure is null) await login.ForceLogout();
        else await screens.Ask(new Question(LoginDialogs.MessageOf(failure)));
        return failure is null;
    }

    /// <summary>Asks for missing data: the class, but only once, and the avatar. Returns false if the pupil goes back.</summary>
    private async Task<bool> AskForMissingData(IProfile pupil)
    {
        var asksForClass = needsClass;
        needsClass = false;
        if (asksForClass && !await new JoinClassMenu(pupil, mayLeave: true).PlayIn(this)) return false;
        var isComplete = pupil.Avatar.Length > 0 && pupil.CultureName.Length > 0;
        if (pupil.Avatar.Length == 0)
        {
            if (await new AvatarSelectionMenu(pupil).PlayIn(this) is not { Length: > 0 } face) return false;
            pupil.Avatar = face;
        }
        // Store the current language, so that the pupil has the same one on other devices.
        if (pupil.CultureName.Length == 0) pupil.CultureName = locales.CurrentLocaleUI.CultureName;
        if (!isComplete) editor.Send(pupil);
        return true;
    }

    /// <summary>
    /// Fetches the data of a pupil that has just signed in. There may be much to fetch, so it has no timeout, unlike <see cref="Refresh"/>.
    /// </summary>
    private async Task Fetch(IProfile pupil)
    {
        try
        {
            await sync.Synchronize(pupil);
        }
        catch (SynchronizationException exception)
        {
            Game.Log.Info($"Syncing the pupil {pupil.Id} failed; it plays with the data on this device: {exception.GetBaseException().Message}");
        }
    }

    /// <summary>
    /// Whether to ask for the class: only if the school says that the pupil has none. Pupils that have played before, or may have done so
    /// elsewhere, are not asked: in August many have no class, and they can join one in the menu.
    /// </summary>
    private async Task<bool> NeedsClass(IProfile pupil)
    {
        if (synchronizers.GetOrCreate(pupil).State != SynchronizationState.Synchronized) return false;
        if (pupil.Groups.Count > 0 || files.Use(pupil, file => !file.Progress.Status.IsFirstLaunch)) return false;
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(Timeout), Game.Calendar);
        try
        {
            return await groups.HasClass(token, Game.Log, timeout.Token) == false;
        }
        catch (OperationCanceledException) when (timeout.IsCancellationRequested)
        {
            return false;
        }
    }

    /// <summary>
    /// Fetches the latest progress, with a timeout. Returns true if the login was refused and the pupil has to sign in again.
    /// </summary>
    private async Task<bool> Refresh(IProfile pupil)
    {
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(Timeout), Game.Calendar);
        try
        {
            await login.CheckOrRefreshToken(timeout.Token);
            await sync.Synchronize(pupil, timeout.Token);
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            return true;
        }
        catch (Exception exception) when (exception is not RoutineStoppedException)
        {
            Game.Log.Info($"The data could not be refreshed; the pupil plays with what is on this device: {exception.GetBaseException().Message}");
        }
        return false;
    }
}
