using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>The way of a pupil from its login to its game: the first time by its class and its face, later by a greeting.</summary>
public sealed class PupilWay() : Group("Way of pupils")
{
    /// <summary>So many seconds a child waits for what it has elsewhere. What comes later comes the next time.</summary>
    private const double Patience = 5;

    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly ILoginAccessForceLogoutController forceLogout = null!;
    [Inject] private readonly IUserPlaySessionManager playSessions = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ISyncProfileManager sync = null!;
    [Inject] private readonly LeftChildren left = null!;
    [Inject] private readonly IGroupService groups = null!;
    [Inject] private readonly LoginToken token = null!;
    [Inject] private readonly PupilCare care = null!;
    [Inject] private readonly WaitingSign waiting = null!;

    /// <summary>Receives a pupil who has just signed in. If no service answers, it plays all the same, and is asked for its class when it comes back.</summary>
    public async Task Receive(IUserInfo user)
    {
        var pupil = children.Get(user.Id) ?? left.Find(user.Id) ?? new Profile(user.Id, user.UserName);
        // Those who live on this computer alone may have taken all places.
        children.MakeRoomFor(children.Count + 1);
        var needsClass = false;
        await waiting.For(async end =>
        {
            await Fetch(pupil, end);
            needsClass = await IsInNoClass(pupil, end);
        });
        if (!children.Contains(pupil)) children.Add(pupil);
        children.Current = pupil;
        if (needsClass && !await new JoinClassMenu(pupil, mayLeave: true).PlayIn(this))
        {
            // The pupil may have signed in as another one.
            await forceLogout.ForceLogout();
            return;
        }
        var hasFace = pupil.Avatar.Length > 0;
        if (!hasFace) pupil.Avatar = await new AvatarSelectionMenu(pupil).PlayIn(this);
        if (care.Complete(pupil) || !hasFace) care.Send(pupil);
        await playSessions.Start();
    }

    /// <summary>Greets a pupil who was here before. It plays, or says that it is another one.</summary>
    public async Task Greet(IProfile pupil)
    {
        // A face that it has chosen elsewhere comes before one by chance.
        var isRefused = false;
        if (!pupil.IsComplete) await waiting.For(async end => isRefused = await Refresh(pupil, end));
        if (isRefused)
        {
            await forceLogout.ForceLogout();
            return;
        }
        if (care.Complete(pupil)) care.Send(pupil);
        var menu = new WelcomeBackMenu(pupil);
        Add(menu);
        var needsClass = false;
        _ = Run(async () =>
        {
            if (await Refresh(pupil, default))
            {
                await forceLogout.ForceLogout();
                return;
            }
            needsClass = await IsInNoClass(pupil, default);
            menu.Open();
        });
        await this.Insist(async () =>
        {
            while (await menu.Play())
            {
                // It is asked once. Without the code it comes back to the greeting, and plays all the same.
                if (needsClass)
                {
                    needsClass = menu.Thing.Active = false;
                    var hasJoined = await new JoinClassMenu(pupil, mayLeave: true).PlayIn(this);
                    menu.Thing.Active = true;
                    if (!hasJoined) continue;
                }
                await playSessions.Start();
                return;
            }
            await forceLogout.ForceLogout();
        });
    }

    /// <summary>Fetches all that a new child has elsewhere. It may take longer than for one that was here before.</summary>
    private async Task Fetch(IProfile pupil, CancellationToken end)
    {
        try
        {
            if (children.Contains(pupil)) await sync.Synchronize(pupil, end);
            else await sync.SynchronizedAdd(pupil, end);
        }
        catch (SynchronizationException exception)
        {
            Game.Log.Info($"The pupil {pupil.Id} plays with what is here: {exception.GetBaseException().Message}");
        }
    }

    /// <summary>True only when the school says so.</summary>
    private async Task<bool> IsInNoClass(IProfile pupil, CancellationToken givenUp)
    {
        if (pupil.Groups.Count > 0) return false;
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(Patience), Game.Calendar);
        using var end = CancellationTokenSource.CreateLinkedTokenSource(givenUp, patience.Token);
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
    private async Task<bool> Refresh(IProfile pupil, CancellationToken givenUp)
    {
        using var patience = new CancellationTokenSource(TimeSpan.FromSeconds(Patience), Game.Calendar);
        using var end = CancellationTokenSource.CreateLinkedTokenSource(givenUp, patience.Token);
        try
        {
            await login.CheckOrRefreshSession(end.Token);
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
