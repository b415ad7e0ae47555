using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Signs users in and out on a shared computer. A login brings back the pupils that this user had here before, and a logout removes all
/// pupils of the school from the list.
/// </summary>
public sealed class SchoolLoginAccessController(LoginAccessController login, UserTypeManager userTypes, ConnectionChecker connection,
    TeacherMode teacherMode, DataStorageManager storages, PupilRoster pupils, IProfileSessionManager sessions,
    UserPlaySessionManager playSessions, IAppDataStorage storage, Game game, RoutineScope routineScope) : ILoginAccessController
{
    /// <summary>Key in the data storage for the type of the user whose login was refused.</summary>
    private const string EndedLoginKey = "endedLogin";

    public event Action<IUserInfo?> CurrentUserChanged
    {
        add => login.CurrentUserChanged += value;
        remove => login.CurrentUserChanged -= value;
    }

    public IUserInfo? CurrentUser => login.CurrentUser;

    public bool LoggedIn => login.LoggedIn;

    public bool LoggingIn => login.LoggingIn;

    public bool TokenExpired => login.TokenExpired;

    /// <summary>
    /// Type of the user whose login the server has refused to refresh, so that it is signed out now or soon; null for none. Stored until a login
    /// or a refresh succeeds; if the user was an adult, until one of an adult does, because only that brings the pupils of a class back.
    /// </summary>
    public UserType? EndedLogin => Enum.TryParse<UserType>(storage.GetStringSafe(EndedLoginKey), out var type) ? type : null;

    public async Task<IUserInfo> RefreshToken(CancellationToken token = default)
    {
        try
        {
            var user = await login.RefreshToken(token);
            ForgetEndedLogin();
            return user;
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            if (EndedLogin is null || userTypes.UserType != UserType.Student) storage.SetString(EndedLoginKey, $"{userTypes.UserType}");
            throw;
        }
    }

    public async Task<IUserInfo> Login(CancellationToken token = default)
    {
        game.Log.Info($"===> Logging in: {userTypes.UserType}");
        if (await connection.Ping(token) is { } failure)
        {
            throw new LoginAccessException($"{connection.Endpoint} can't be reached: there is no internet connection.",
                new BackendNetworkException("No internet connection", failure));
        }
        var user = await login.Login(token);
        ForgetEndedLogin();
        pupils.SwitchTo(user);
        // Unlock the tools for a new teacher, who has to fill an empty list. If there are profiles, a child may use the computer next.
        teacherMode.Active = userTypes.UserType != UserType.Student && pupils.IsEmpty;
        return user;
    }

    /// <summary>
    /// Sends all data of the pupils, then signs the user out. If that fails, or the login server does not respond, throws and changes nothing.
    /// With <paramref name="forceLogout"/>, signs out all the same, and unsent data stays on this device until the pupils are back.
    /// </summary>
    public async Task<IUserInfo> Logout(CancellationToken token = default, bool forceLogout = false)
    {
        game.Log.Info($"===> Logging out{(forceLogout ? " by force" : "")}: {userTypes.UserType} {login.CurrentUser?.Id}");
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
            await RequireLoginServer(token);
            await pupils.RemoveAllSynced(token);
        }
        catch
        {
            playSession?.Resume();
            throw;
        }
        return await SignOut();
    }

    /// <summary>Throws if the login server does not respond. A refusal is a response, too.</summary>
    private async Task RequireLoginServer(CancellationToken token)
    {
        try
        {
            await login.RefreshToken(token);
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            // The server refuses only this login. It responds, so another pupil can log in.
        }
    }

    private void ForgetEndedLogin()
    {
        if (EndedLogin is { } type && (userTypes.UserType != UserType.Student || type == UserType.Student)) storage.DeleteKey(EndedLoginKey);
    }

    /// <summary>
    /// Signs the user out and opens the login scene. Runs in the scope of this service, because the calling screen may be destroyed before
    /// the logout ends.
    /// </summary>
    private async Task<IUserInfo> SignOut() => await routineScope.Run(async () =>
    {
        teacherMode.Active = false;
        var user = login.LoggedIn ? await login.Logout() : throw new LoginAccessException("Can't sign out: no user is signed in.");
        await playSessions.Quit();
        return user;
    });
}
