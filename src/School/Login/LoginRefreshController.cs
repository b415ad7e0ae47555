using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Looks after the login when a user comes back to a game that was put away, and when grown-ups come to the children, or find out there that they
/// can do nothing more. Only a login that is refused signs anybody out: without a connection everything stays as it is.
/// </summary>
public sealed class LoginRefreshController(Lazy<ILoginAccessController> login, Lazy<LoginToken> token, IProfileSessionManager sessions, WaitIndicator indicator,
    IApplicationEventManager events, SceneList scenes, RoutineScope routineScope, Log log, LoginRefreshControllerSettings settings)
    : IApplicationResumeHandler, IStartable, IDisposable
{
    /// <summary>So many seconds a sign covers the screen at most while the login is refreshed. After that it goes on unseen.</summary>
    private const double Timeout = 5;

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
        if (inactivity.TotalSeconds > settings.OnResumeIntervalSeconds) Begin(0);
    }

    private void OnRefused()
    {
        if (scenes.Active is { } scene) OnSceneLoaded(scene);
    }

    private void OnSceneLoaded(Scene scene)
    {
        if (settings.RefreshLoginScenes.Contains(scene.Name)) Begin(settings.RefreshLoginSceneLogoutDelay);
    }

    private void Begin(double logoutDelay)
    {
        if (login.Value.LoggedIn && check is not { IsRunning: true }) check = routineScope.Run(() => CheckLogoutRefresh(logoutDelay));
    }

    private async Task CheckLogoutRefresh(double logoutDelay)
    {
        // A child who plays needs no login for that.
        var sign = (login.Value.TokenExpired || settings.SimulateExpired) && sessions.Current is null ? routineScope.Run(ShowSign) : null;
        try
        {
            if (settings.SimulateExpired) await Refuse();
            // A service may refuse a login before its time is over, and then only the login server knows whether that is the end.
            await (token.Value.IsRefused ? login.Value.RefreshToken() : login.Value.CheckOrRefreshToken());
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            log.Info($"===> Login session expired, logging out. User: {login.Value.CurrentUser?.Id}");
            await RealSeconds(logoutDelay);
            // The user may have gone by himself meanwhile.
            if (login.Value.LoggedIn) await login.Value.ForceLogout();
        }
        catch (ServiceException exception)
        {
            log.Info($"The login could not be refreshed and stays as it is: {exception.GetBaseException().Message}");
        }
        finally
        {
            sign?.Stop();
        }
    }

    private async Task Refuse()
    {
        await RealSeconds(settings.SimulateExpiredDelay);
        throw new LoginAccessException("simulated kick out") { IsRefused = true };
    }

    private async Task ShowSign()
    {
        indicator.View.SetVisible(true, this);
        try
        {
            await RealSeconds(Timeout);
        }
        finally
        {
            indicator.View.SetVisible(false, this);
        }
    }
}
