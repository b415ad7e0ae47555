using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Second part of the login flow for pupils, up to the game. Asks for the avatar and, after each login, for a missing class. A pupil that is
/// still signed in is greeted.
/// </summary>
public sealed class PupilLoginFlow() : Group("Pupil login")
{
    /// <summary>Timeout for refreshing a pupil's data before it plays, in seconds. The next start tries again.</summary>
    private const double Timeout = 5;

    /// <summary>
    /// Timeout for sending a pupil's progress before its logout, in seconds. Unsent progress stays on this device and is sent after the
    /// pupil's next login here.
    /// </summary>
    private const double SendTimeout = 10;

    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly LoginToken token = null!;
    [Inject] private readonly LoginRefreshController refresh = null!;
    [Inject] private readonly UserPlaySessionManager playSessions = null!;
    [Inject] private readonly NextPlayMode next = null!;
    [Inject] private readonly ISyncProfileManager sync = null!;
    [Inject] private readonly Func<IProfile, IProfileStateManager> createStateManager = null!;
    [Inject] private readonly PupilRoster pupils = null!;
    [Inject] private readonly PupilEditor editor = null!;
    [Inject] private readonly ClassJoiner classes = null!;
    [Inject] private readonly WaitIndicator indicator = null!;
    [Inject] private readonly AppVersionManager versions = null!;
    [Inject] private readonly Screens screens = null!;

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
            // Ask at the same time, so that a slow school costs the pupil no more time.
            var answer = classes.NeedsClass(Timeout);
            // No timeout, unlike Refresh: there may be much to fetch.
            await sync.TrySynchronize(pupil);
            needsClass = await answer;
        });
        if (await AskForMissingData(pupil))
        {
            // An earlier pupil may have chosen a match and gone back. A login leads to the story.
            next.IsMatch = false;
            await playSessions.Start();
            return;
        }
        // The pupil went back instead of choosing an avatar: perhaps it is signed in as another pupil.
        var menu = new WelcomeBackMenu(pupil);
        Add(menu);
        menu.Open();
        await Welcome(pupil, menu);
    }

    /// <summary>Greets a pupil that is still signed in.</summary>
    public async Task ContinueAfterStart(IUserInfo user)
    {
        var pupil = pupils.AddSignedIn(user);
        var menu = new WelcomeBackMenu(pupil);
        Add(menu);
        _ = Run(async () =>
        {
            await Refresh(pupil);
            if (await refresh.LogOutIfRefusedAgain()) return;
            // Without an avatar, the game has ended during the pupil's first login, perhaps before it was asked for its class.
            needsClass = pupil.Avatar.Length == 0 && await classes.NeedsClass(Timeout);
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
                if (await SignOutForOther(pupil)) return;
                continue;
            }
            if (!await AskForMissingData(pupil, menu)) continue;
            await playSessions.Start();
            return;
        }
    });

    /// <summary>
    /// Signs the pupil out so that another child can sign in. First sends its latest progress, which it may need on another computer. Many
    /// children can't type their password again, so asks first, and changes nothing while no other child could sign in.
    /// </summary>
    private async Task<bool> SignOutForOther(IProfile pupil)
    {
        // Check again after the answer, because the question may have been open for long.
        if (!await CheckLogin(pupil) || !await AskAboutLogout(pupil) || !await CheckLogin(pupil)) return false;
        await indicator.RunToEnd(() => SendAll(pupil));
        await login.ForceLogout();
        return true;
    }

    private Task<bool> AskAboutLogout(IProfile pupil) => screens.Ask(new Question("WelcomeBackMenu.LogOut", pupil.Nickname)
    {
        Yes = "Pebblecap.Yes",
        No = "Pebblecap.No",
        IsDestructive = true,
        Face = pupil.Avatar,
        FaceName = pupil.Nickname,
    });

    /// <summary>Returns whether another child could sign in now. If not, says that only this pupil can play.</summary>
    private async Task<bool> CheckLogin(IProfile pupil)
    {
        var canLogIn = false;
        if (!await indicator.Run(async operation => canLogIn = !mode.IsOffline && !versions.IsOutdated && await IsLoginAnswered(operation)))
            return false;
        if (!canLogIn)
        {
            await screens.Ask(new Question("WelcomeBackMenu.OnlyOne", pupil.Nickname)
            {
                // Tells the teacher, whom the pupil has to ask, why nobody can log in.
                Title = versions.IsOutdated ? "Pebblecap.OutdatedApp.Title" : null,
                Face = pupil.Avatar,
                FaceName = pupil.Nickname,
            });
        }
        return canLogIn;
    }

    /// <summary>
    /// Returns whether the login server itself responds to the login of this pupil, even with a refusal. Web pages prove nothing: a network
    /// that needs a login of its own answers every request with its login page.
    /// </summary>
    private async Task<bool> IsLoginAnswered(CancellationToken cancellation)
    {
        try
        {
            await token.RefreshToken(cancellation);
            return true;
        }
        catch (ServiceException exception)
        {
            return exception is LoginAccessException { IsRefused: true };
        }
    }

    /// <summary>Sends the unsent progress and details of a pupil, with a timeout. Does not wait if there are none.</summary>
    private async Task SendAll(IProfile pupil)
    {
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(SendTimeout), Game.Calendar);
        try
        {
            using var states = createStateManager(pupil);
            if (pupil.Find<ProfileEditTime>() is { IsSent: true } && await states.IsFullyUploaded()) return;
            // Asks the cloud even in the pause after an error, because the pupil may go on at another computer.
            await editor.Update(pupil, hasNewAvatar: false, timeout.Token);
        }
        catch (Exception exception) when (exception is not RoutineStoppedException)
        {
            Game.Log.Info($"Not all data of the pupil {pupil.Id} was sent; the rest stays on this device: {exception.GetBaseException().Message}");
        }
    }

    /// <summary>Asks for missing data: the class, which the pupil may skip, and the avatar. Returns false if the pupil goes back.</summary>
    /// <param name="pupil">The pupil.</param>
    /// <param name="greeting">The screen to hide if there is anything to ask.</param>
    private async Task<bool> AskForMissingData(IProfile pupil, WelcomeBackMenu? greeting = null)
    {
        greeting?.GameObject.Active = !needsClass && pupil.Avatar.Length > 0;
        if (needsClass) await new JoinClassMenu(pupil, canSkip: true).PlayIn(this);
        needsClass = false;
        if (pupil.Avatar.Length > 0) return true;
        if (await new AvatarSelectionMenu(pupil).PlayIn(this) is not { Length: > 0 } face) return false;
        pupil.Avatar = face;
        editor.Send(pupil);
        return true;
    }

    /// <summary>Refreshes the login if it has expired, and fetches the latest progress, with a timeout.</summary>
    private async Task Refresh(IProfile pupil)
    {
        using var timeout = new CancellationTokenSource(TimeSpan.FromSeconds(Timeout), Game.Calendar);
        try
        {
            if (login.TokenExpired) await token.RefreshToken(timeout.Token);
            await sync.Synchronize(pupil, timeout.Token);
        }
        catch (Exception exception) when (exception is not RoutineStoppedException)
        {
            Game.Log.Info($"The data could not be refreshed; the pupil plays with what is on this device: {exception.GetBaseException().Message}");
        }
    }
}
