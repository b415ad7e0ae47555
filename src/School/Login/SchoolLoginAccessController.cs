using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Signs users in and out on a shared computer. Their pupils are added to the list and removed with them.</summary>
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
            throw new LoginAccessException($"{connection.Endpoint} can't be reached: there is no internet connection.",
                new BackendNetworkException("No internet connection", failure));
        }
        if (IsPupil) teacherMode.Active = false;
        var user = await login.Login(token);
        pupils.SwitchTo(user);
        if (!IsPupil) teacherMode.Active = true;
        return user;
    }

    /// <summary>
    /// Signs the user out after all data of the pupils was sent; if that fails, throws and changes nothing. With
    /// <paramref name="forceLogout"/>, unsent data stays on this device until the pupils are back. If the game is closed meanwhile, the
    /// user is still signed in after the next start, but the teacher tools are locked.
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
            return await SignOut();
        }
        // Pause the game, so that the progress does not change while it is sent.
        var playSession = sessions.Current?.PlaySession;
        playSession?.Pause();
        try
        {
            await classes.Flush(token);
            await pupils.RemoveAllSynced(token);
            import.Forget();
        }
        catch
        {
            // Reopen the teacher tools, unless a refused login has signed the user out meanwhile.
            if (!game.IsEnding && login.LoggedIn) teacherMode.Active = hasTools;
            playSession?.Resume();
            throw;
        }
        return await SignOut();
    }

    /// <summary>
    /// Signs the user out and opens the login scene. Runs in the scope of this service, because the calling screen may be destroyed before
    /// the logout ends.
    /// </summary>
    private async Task<IUserInfo> SignOut() => await routineScope.Run(async () =>
    {
        var user = login.LoggedIn ? await login.Logout() : throw new LoginAccessException("Can't sign out: no user is signed in.");
        await playSessions.Value.Quit();
        return user;
    });
}
