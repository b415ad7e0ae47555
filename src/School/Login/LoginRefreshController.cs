using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Refreshes the login when the game resumes, when a scene for adults is loaded, and when the login is refused there. Only a refused login
/// signs the user out: without a connection nothing changes.
/// </summary>
public sealed class LoginRefreshController(Lazy<ILoginAccessController> login, Lazy<LoginToken> token, IProfileSessionManager sessions, WaitIndicator indicator,
    IApplicationEventManager events, SceneList scenes, RoutineScope routineScope, Log log, LoginRefreshControllerSettings settings)
    : IApplicationResumeHandler, IStartable, IDisposable
{
    /// <summary>Maximum time for which the waiting indicator is shown, in seconds. Then the refresh continues in the background.</summary>
    private const double MaxIndicatorTime = 5;

    private Routine? check;

    public void Start()
    {
        events.Add(this);
        scenes.SceneLoaded += OnSceneLoaded;
        token.Value.Refused += OnRefused;
    }

    public void Dispose()
    {
        events.Remove(this);
        scenes.SceneLoaded -= OnSceneLoaded;
        token.Value.Refused -= OnRefused;
    }

    public void OnApplicationResume(TimeSpan inactivity)
    {
        if (inactivity.TotalSeconds > settings.OnResumeIntervalSeconds) StartCheck(0);
    }

    private void OnRefused()
    {
        if (scenes.Active is { } scene) OnSceneLoaded(scene);
    }

    private void OnSceneLoaded(Scene scene)
    {
        if (settings.RefreshLoginScenes.Contains(scene.Name)) StartCheck(settings.RefreshLoginSceneLogoutDelay);
    }

    private void StartCheck(double logoutDelay)
    {
        if (login.Value.LoggedIn && check is not { IsRunning: true }) check = routineScope.Run(() => RefreshOrLogOut(logoutDelay));
    }

    private async Task RefreshOrLogOut(double logoutDelay)
    {
        // Show no indicator during a play session, which needs no login.
        var indicatorRoutine = (login.Value.TokenExpired || settings.SimulateExpired) && sessions.Current is null ? routineScope.Run(ShowIndicator) : null;
        try
        {
            if (settings.SimulateExpired) await SimulateRefusal();
            // A login may be refused before it expires. Then ask the login server again, which decides whether the user has to sign in.
            await (token.Value.IsRefused ? login.Value.RefreshToken() : login.Value.CheckOrRefreshToken());
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            log.Info($"The login of the user {login.Value.CurrentUser?.Id} was refused; signing out.");
            await RealSeconds(logoutDelay);
            // The user may have signed out during the delay.
            if (login.Value.LoggedIn) await login.Value.ForceLogout();
        }
        catch (ServiceException exception)
        {
            log.Info($"Refreshing the login failed; the user stays signed in: {exception.GetBaseException().Message}");
        }
        finally
        {
            indicatorRoutine?.Stop();
        }
    }

    private async Task SimulateRefusal()
    {
        await RealSeconds(settings.SimulateExpiredDelay);
        throw new LoginAccessException("The refusal of the login is simulated.") { IsRefused = true };
    }

    private async Task ShowIndicator()
    {
        indicator.View.SetVisible(true, this);
        try
        {
            await RealSeconds(MaxIndicatorTime);
        }
        finally
        {
            indicator.View.SetVisible(false, this);
        }
    }
}
