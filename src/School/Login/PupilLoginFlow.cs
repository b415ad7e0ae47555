using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>The way of a pupil from its login to its game: the first time by its class and its face, later by a greeting.</summary>
public sealed class PupilLoginFlow() : Group("Way of pupils")
{
    /// <summary>So many seconds a child waits for what it has elsewhere. What comes later comes the next time.</summary>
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
    [Inject] private readonly TeacherMode tools = null!;

    /// <summary>Whether it is still to be asked for its class.</summary>
    private bool needsClass;

    /// <summary>
    /// Receives a pupil who has just signed in. If no service answers, it plays all the same. If the game ends before it plays, it is greeted the
    /// next time and goes on from there.
    /// </summary>
    public async Task ContinueAfterLogin(IUserInfo user)
    {
        var pupil = pupils.AddSignedIn(user);
        await indicator.RunToEnd(async () =>
        {
            await Fetch(pupil);
            needsClass = await NeedsClass(pupil);
        });
        if (await AskForMissing(pupil))
        {
            await playSessions.Start();
            return;
        }
        // It has left the choice of its face or the code of its class: perhaps it was signed in as somebody else, or does not know the
        // code.
        var menu = new WelcomeBackMenu(pupil);
        Add(menu);
        menu.Open();
        await Welcome(pupil, menu);
    }

    /// <summary>Greets a pupil who is still signed in. A teacher who has helped it may have left his tools open.</summary>
    public async Task ContinueAfterStart(IUserInfo user)
    {
        tools.Active = false;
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
    /// Greets a pupil until it plays, or says that it is another one. Whoever goes back on the way to its game is greeted again.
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
            if (!await AskForMissing(pupil)) continue;
            await playSessions.Start();
            return;
        }
    });

    /// <summary>
    /// Signs a pupil out for another one. Without a connection the other could not sign in, and nobody would get in any more: then it stays.
    /// </summary>
    private async Task<bool> SignOutForOther()
    {
        Exception? failure = null;
        if (!await indicator.Run(async end => failure = await connection.Ping(end))) return false;
        if (failure is null) await login.ForceLogout();
        else await screens.Ask(new Question(LoginDialogs.MessageOf(failure)));
        return failure is null;
    }

    /// <summary>Asks a pupil for what it lacks: its class, but only once, and its face. False when it goes back.</summary>
    private async Task<bool> AskForMissing(IProfile pupil)
    {
        var asksForClass = needsClass;
        needsClass = false;
        if (asksForClass && !await new JoinClassMenu(pupil, mayLeave: true).PlayIn(this)) return false;
        var isWhole = pupil.Avatar.Length > 0 && pupil.CultureName.Length > 0;
        if (pupil.Avatar.Length == 0)
        {
            if (await new AvatarSelectionMenu(pupil).PlayIn(this) is not { Length: > 0 } face) return false;
            pupil.Avatar = face;
        }
        // Wherever it signs in next, it is spoken to as it is here.
        if (pupil.CultureName.Length == 0) pupil.CultureName = locales.CurrentLocaleUI.CultureName;
        if (!isWhole) editor.Send(pupil);
        return true;
    }

    /// <summary>Fetches all that a new child has elsewhere. It may take longer than for one that was here before.</summary>
    private async Task Fetch(IProfile pupil)
    {
        try
        {
            await sync.Synchronize(pupil);
        }
        catch (SynchronizationException exception)
        {
            Game.Log.Info($"The pupil {pupil.Id} plays with what is here: {exception.GetBaseException().Message}");
        }
    }

    /// <summary>
    /// Whether the school says that a newcomer is in no class. Who has played before, or may have done so elsewhere, is not held up: in August many
    /// are in none, and the way to one is in the menu.
    /// </summary>
    private async Task<bool> NeedsClass(IProfile pupil)
    {
        if (synchronizers.GetOrCreate(pupil).State != SynchronizationState.Synchronized) return false;
        if (pupil.Groups.Count > 0 || files.Use(pupil, file => !file.Progress.Status.IsFirstLaunch)) return false;
        using var end = new CancellationTokenSource(TimeSpan.FromSeconds(Timeout), Game.Calendar);
        try
        {
            return await groups.HasClass(token, Game.Log, end.Token) == false;
        }
        catch (OperationCanceledException) when (end.IsCancellationRequested)
        {
            return false;
        }
    }

    /// <summary>Fetches what a child has reached elsewhere, if that is quick. True when its login is worth nothing any more.</summary>
    private async Task<bool> Refresh(IProfile pupil)
    {
        using var end = new CancellationTokenSource(TimeSpan.FromSeconds(Timeout), Game.Calendar);
        try
        {
            await login.CheckOrRefreshToken(end.Token);
            await sync.Synchronize(pupil, end.Token);
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            return true;
        }
        catch (Exception exception) when (exception is not RoutineStoppedException)
        {
            Game.Log.Info($"Cannot synchronize after checkOrRefresh session, launch anyways. {exception.GetBaseException().Message}");
        }
        return false;
    }
}
