using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Signs people in and out on a computer that many share. Their pupils come and go with them.</summary>
public sealed class SchoolLoginAccessController(LoginAccessController login, UserTypeManager userTypes, ConnectionChecker connection,
    TeacherMode teacherMode, DataStorageManager storages, PupilRoster pupils, PupilImport import, ClassJoiner classes, IProfileSessionManager sessions,
    Lazy<UserPlaySessionManager> playSessions, Game game, RoutineScope routineScope) : ILoginAccessController
{
    public event Action<IUserInfo?> CurrentUserChanged
    {
        add => login.CurrentUserChanged += value;
        remove => login.CurrentUserChanged -= value;
    }

    public IUserInfo? CurrentUser => login.CurrentUser;

    public bool LoggedIn => login.LoggedIn;

    public bool LoggingIn => login.LoggingIn;

    public bool TokenExpired => login.TokenExpired;

    private bool IsPupil => userTypes.UserType == UserType.Student;

    public void LoadLogin() => login.LoadLogin();

    public Task<IUserInfo> RefreshToken(CancellationToken token = default) => login.RefreshToken(token);

    public async Task<IUserInfo> Login(CancellationToken token = default)
    {
        game.Log.Info($"===> Logging in: {userTypes.UserType}");
        if (await connection.Ping(token) is { } failure)
        {
            throw new LoginAccessException($"Ping to {connection.Endpoint} failed: No internet connection",
                new BackendNetworkException("No internet connection", failure));
        }
        if (IsPupil) teacherMode.Active = false;
        var user = await login.Login(token);
        pupils.SwitchTo(user);
        if (!IsPupil) teacherMode.Active = true;
        return user;
    }

    /// <summary>
    /// Fails, and leaves everybody where he is, when something of the children could not be sent. By force, that stays on this computer until
    /// they come back. Who closes the window meanwhile is still signed in the next day, but whoever comes first finds his tools closed.
    /// </summary>
    public async Task<IUserInfo> Logout(CancellationToken token = default, bool forceLogout = false)
    {
        game.Log.Info($"===> Logging out{(forceLogout ? " by force" : "")}: {userTypes.UserType} {login.CurrentUser?.Id}");
        var hasTools = teacherMode.Active;
        teacherMode.Active = false;
        storages.PersistChanges();
        if (forceLogout)
        {
            pupils.ArchiveAll();
            return await Leave();
        }
        // The child does not play on while what it has is on its way.
        var playing = sessions.Current?.PlaySession;
        playing?.Pause();
        try
        {
            await classes.Flush(token);
            await pupils.RemoveAllSynced(token);
            import.Forget();
        }
        catch
        {
            // A refused login may have signed him out meanwhile.
            if (!game.IsEnding && login.LoggedIn) teacherMode.Active = hasTools;
            playing?.Resume();
            throw;
        }
        return await Leave();
    }

    /// <summary>The screen that has asked may be gone before it is done.</summary>
    private async Task<IUserInfo> Leave() => await routineScope.Run(async () =>
    {
        var user = login.LoggedIn ? await login.Logout() : throw new LoginAccessException("No user to sign out");
        await playSessions.Value.Quit();
        return user;
    });
}
