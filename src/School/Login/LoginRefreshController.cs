using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Refreshes an expired login when the game resumes and when a scene for adults is loaded. Signs the user out if the login server refuses
/// the same login twice, but never during a game. Without a connection nothing changes.
/// </summary>
public sealed class LoginRefreshController(ILoginAccessController login, LoginToken token, WaitIndicator indicator,
    IApplicationEventManager events, SceneList scenes, SceneSystem loading, RoutineScope routineScope, Log log, LoginRefreshControllerSettings settings)
    : IApplicationResumeHandler, IStartable, IDisposable
{
    /// <summary>Maximum time for which the waiting indicator is shown, in seconds. Then the refresh continues in the background.</summary>
    private const double MaxIndicatorTime = 5;

    private Routine? check;

    /// <summary>Whether a profile plays, also while its play session is paused to load a better save.</summary>
    private bool IsPlaying => scenes.Find(nameof(ProfileContext)) is not null;

    /// <summary>Whether the login server has refused the current login before.</summary>
    private bool IsRefused => settings.SimulateExpired ? login.LoggedIn : token.IsRefused;

    public void Start()
    {
        events.Add(this);
        scenes.SceneLoaded += OnSceneLoaded;
        token.Refused += OnRefused;
    }

    public void Dispose()
    {
        events.Remove(this);
        scenes.SceneLoaded -= OnSceneLoaded;
        token.Refused -= OnRefused;
    }

    public void OnApplicationResume(TimeSpan inactivity)
    {
        if (inactivity.TotalSeconds > settings.OnResumeIntervalSeconds) StartCheck(0);
    }

    /// <summary>
    /// Signs the user out if the login server refuses the same login once more. Waits until no scene is loading. While a profile plays, does
    /// nothing: the screen after the game checks the login again. Returns whether the user was signed out.
    /// </summary>
    public async Task<bool> LogOutIfRefusedAgain()
    {
        while (true)
        {
            await Until(() => loading.LoadingQueue.Count == 0);
            if (IsPlaying || !IsRefused || !await IsRefusedNow()) return false;
            // A child may have begun to play during the request.
            if (loading.LoadingQueue.Count > 0 || IsPlaying) continue;
            Debug($"The login of the user {login.CurrentUser?.Id} was refused twice; signing out.");
            await login.ForceLogout();
            return true;
        }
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
        if (login.LoggedIn && check is not { IsRunning: true }) check = routineScope.Run(() => RefreshOrLogOut(logoutDelay));
    }

    private async Task RefreshOrLogOut(double logoutDelay)
    {
        // Show no indicator during a play session, which needs no login.
        var indicatorRoutine = (login.TokenExpired || settings.SimulateExpired) && !IsPlaying ? routineScope.Run(ShowIndicator) : null;
        try
        {
            if (!IsRefused && (!login.TokenExpired || !await IsRefusedNow())) return;
            await RealSeconds(logoutDelay);
            await LogOutIfRefusedAgain();
        }
        finally
        {
            indicatorRoutine?.Stop();
        }
    }

    /// <summary>Asks the login server for a new token. Returns true only if the server has refused that now.</summary>
    private async Task<bool> IsRefusedNow()
    {
        if (settings.SimulateExpired)
        {
            await RealSeconds(settings.SimulateExpiredDelay);
            return login.LoggedIn;
        }
        try
        {
            await token.RefreshToken();
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            return true;
        }
        catch (ServiceException exception)
        {
            Debug($"Refreshing the login failed; the user stays signed in: {exception.GetBaseException().Message}");
        }
        return false;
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

    private void Debug(string message)
    {
        if (settings.DebugLog) log.Info(message);
    }
}
