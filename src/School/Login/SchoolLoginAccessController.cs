using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Signs people in and out on a computer that many share. Whoever comes finds only his own children, and whoever goes takes his along: what
/// they have is deleted here only when it is safe in the cloud. Those who live on this device alone stay.
/// </summary>
public sealed class SchoolLoginAccessController(LoginAccessController login, IUserTypeManager userTypes, IConnectionChecker connection,
    TeacherMode teacherMode, DataStorageManager storages, IProfileManager children, ISyncProfileManager sync, IProfileSessionManager sessions,
    LeftChildren left, Lazy<IUserPlaySessionManager> playSessions, Routines routines, Log log)
    : ILoginAccessController, ILoginAccessForceLogoutController
{
    public event Action<IUserInfo?> OnCurrentUserChanged
    {
        add => login.OnCurrentUserChanged += value;
        remove => login.OnCurrentUserChanged -= value;
    }

    public IUserInfo? CurrentUser => login.CurrentUser;

    public bool LoggedIn => login.LoggedIn;

    public bool LoggingIn => login.LoggingIn;

    public bool SessionExpired => login.SessionExpired;

    private bool IsPupil => userTypes.UserType == UserType.Student;

    /// <summary>Those whom the school knows.</summary>
    private IProfile[] Pupils => [.. children.Where(child => child.IsOnline)];

    public void LoadSession() => login.LoadSession();

    public Task<IUserInfo> RefreshSession(CancellationToken token = default) => login.RefreshSession(token);

    public async Task<IUserInfo> Login(CancellationToken token = default)
    {
        log.Info($"===> Logging in: {userTypes.UserType}");
        if (!await connection.Ping(token))
        {
            throw new LoginAccessException($"Ping to {connection.Endpoint} failed: No internet connection",
                new BackendNetworkException("No internet connection"));
        }
        if (IsPupil) teacherMode.Active = false;
        var user = await login.Login(token);
        foreach (var child in Pupils)
        {
            if (child.Account != user.Id) SendAway(child);
        }
        var back = left.FindAllOf(user.Id);
        children.MakeRoomFor(children.Count + back.Count);
        foreach (var child in back)
        {
            if (!children.Contains(child)) children.Add(child);
            left.Forget(child.Id);
        }
        if (!IsPupil) teacherMode.Active = true;
        return user;
    }

    /// <summary>Fails, and leaves everybody where he is, when something of the children could not be sent.</summary>
    public async Task<IUserInfo> Logout(CancellationToken token = default, bool forceLogout = false)
    {
        if (forceLogout) return await ForceLogout();
        log.Info($"===> Logging out: {userTypes.UserType}");
        storages.PersistChanges();
        // Nobody plays on while what he has is on its way.
        var playing = sessions.Current?.PlaySession;
        playing?.Pause();
        try
        {
            await Synchronize(token);
        }
        catch
        {
            playing?.Resume();
            throw;
        }
        // From here on it is too late to change one's mind: half of the children would be gone.
        return await Leave(Remove);
    }

    public async Task<IUserInfo> ForceLogout()
    {
        log.Info($"===> Forcing logout for user {login.CurrentUser?.Id}");
        storages.PersistChanges();
        return await Leave(child =>
        {
            SendAway(child);
            return Task.CompletedTask;
        });
    }

    private async Task Synchronize(CancellationToken token)
    {
        var results = await Pupils.Select(child => sync.Synchronize(child, token)).WhenAllOrException();
        token.ThrowIfCancellationRequested();
        foreach (var result in results)
        {
            result.Match(_ => { }, failure =>
            {
                // The cloud has something better, which waits there for the child.
                if (SynchronizationException.CauseOf<ProfileStateSynchronizationException>(failure) is null)
                    throw new LoginAccessException("Some profile could not be synchronized", failure);
            });
        }
    }

    /// <summary>With a last look whether really all of it has arrived.</summary>
    private async Task Remove(IProfile child)
    {
        try
        {
            await sync.SynchronizedRemove(child);
        }
        catch (Exception exception) when (exception is not RoutineStoppedException)
        {
            log.Warn($"What {child.Id} has stays on this device: {exception.GetBaseException().Message}");
            SendAway(child);
        }
    }

    /// <summary>Its file stays, and all else that is known of it.</summary>
    private void SendAway(IProfile child)
    {
        left.Keep(child);
        children.Remove(child);
    }

    /// <summary>Whoever has asked may be gone with his scene before it is done.</summary>
    private async Task<IUserInfo> Leave(Func<IProfile, Task> remove) => await routines.Run(async () =>
    {
        foreach (var child in Pupils) await remove(child);
        teacherMode.Active = false;
        var user = login.LoggedIn ? await login.Logout() : throw new LoginAccessException("No user to sign out");
        await playSessions.Value.Quit();
        return user;
    });
}
