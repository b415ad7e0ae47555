using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// The way of everybody who comes: a pupil who was here before is greeted and plays, a new one signs in, joins its class and chooses a face,
/// and whoever looks after them comes to the children. Without a connection nobody who was signed in is sent away.
/// </summary>
public sealed class TeacherStudentLoginFlowController() : Group("Flow")
{
    /// <summary>So long a child waits for what it has elsewhere. What comes later comes the next time.</summary>
    private const double Patience = 5;

    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly ILoginAccessForceLogoutController forceLogout = null!;
    [Inject] private readonly IUserTypeManager userTypes = null!;
    [Inject] private readonly IUserPlaySessionManager playSessions = null!;
    [Inject] private readonly TeacherMode teacherMode = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ISyncProfileManager sync = null!;
    [Inject] private readonly LeftChildren left = null!;
    [Inject] private readonly IGroupService groups = null!;
    [Inject] private readonly LocaleManager locales = null!;
    [Inject] private readonly LoginQuestions questions = null!;
    [Inject] private readonly SpinnerView spinner = null!;
    [Inject(Optional = true)] private readonly IAnalytics? analytics = null;

    protected override void Started()
    {
        base.Started();
        _ = Run(Play);
    }

    private async Task Play()
    {
        if (mode.IsOffline)
        {
            teacherMode.Active = true;
            await playSessions.Start();
        }
        else if (!login.LoggedIn)
        {
            await PlayUserTypeSelection();
        }
        else if (userTypes.UserType != UserType.Student)
        {
            await StartTeacherSession();
        }
        else if (children.Get(login.CurrentUser!.Id) is { } profile)
        {
            // If the game ended while it came in, somebody else played last.
            children.Current = profile;
            await PlayWelcomeBack(profile);
        }
        else
        {
            Game.Log.Warn("Somebody is signed in, but nobody knows which child that is. It signs in anew.");
            await PlayUserTypeSelection();
        }
    }

    private async Task PlayWelcomeBack(IProfile profile)
    {
        // A face that it has chosen elsewhere comes before one by chance.
        if (!profile.IsComplete && await WaitFor(Refresh(profile)))
        {
            await forceLogout.ForceLogout();
            return;
        }
        if (Complete(profile)) Send(profile);
        var menu = Show(new WelcomeBackMenu(profile));
        _ = Run(async () =>
        {
            var isRefused = await Refresh(profile);
            if (isRefused) await forceLogout.ForceLogout();
            else menu.Open();
        });
        await Insist(async () =>
        {
            if (await menu.Play()) await playSessions.Start();
            else await forceLogout.ForceLogout();
        });
    }

    /// <summary>Fetches what a child has reached elsewhere, if that is quick. True when its login is worth nothing any more.</summary>
    private async Task<bool> Refresh(IProfile profile)
    {
        using var end = new CancellationTokenSource(TimeSpan.FromSeconds(Patience));
        try
        {
            await login.CheckOrRefreshSession(end.Token);
            await sync.Synchronize(profile, end.Token);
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

    private async Task PlayUserTypeSelection()
    {
        var menu = Show<ScreenController<UserType>>(mode.IsTeacherOnly ? new TeacherLoginMenu() : new UserTypeSelectionMenu());
        await Insist(async () =>
        {
            menu.Thing.Active = true;
            var (type, user) = await LogIn(menu);
            if (type == UserType.Student) await ReceivePupil(user, menu);
            else await ReceiveTeacher(user, menu);
        });
    }

    /// <summary>Ends when somebody is signed in, whoever has tried before.</summary>
    private async Task<(UserType Type, IUserInfo User)> LogIn(ScreenController<UserType> menu)
    {
        while (true)
        {
            var type = await menu.Play();
            userTypes.UserType = type;
            Tell("Try Login", type);
            if (await questions.LogIn(login) is not { } user) continue;
            Tell("Finish Login", type);
            return (type, user);
        }
    }

    /// <summary>Whatever keeps somebody from the game, a screen that nobody hears any more is not what is left: he can try again.</summary>
    private async Task Insist(Func<Task> way)
    {
        while (true)
        {
            try
            {
                await way();
                return;
            }
            catch (Exception exception) when (exception is not RoutineStoppedException)
            {
                Game.Log.Fail(exception, "The way from the login to the game, which begins anew");
            }
        }
    }

    /// <summary>A pupil about whom nobody tells anything just now plays all the same. It is asked for its class another time.</summary>
    private async Task ReceivePupil(IUserInfo user, Element before)
    {
        var profile = children.Get(user.Id) ?? left.Find(user.Id) ?? new Profile(user.Id, user.UserName);
        var isKnown = true;
        // Those who live on this computer alone may have taken all places.
        children.MakeRoomFor(children.Count + 1);
        try
        {
            await WaitFor(children.Contains(profile) ? sync.Synchronize(profile) : sync.SynchronizedAdd(profile));
        }
        catch (SynchronizationException exception)
        {
            Game.Log.Info($"The pupil {profile.Id} plays with what is here: {exception.GetBaseException().Message}");
            isKnown = false;
            if (!children.Contains(profile)) children.Add(profile);
        }
        left.Forget(profile.Id);
        children.Current = profile;
        before.Thing.Active = false;
        if (isKnown && profile.Groups.Count == 0 && !await Ask(new JoinClassMenu(profile, mayLeave: true)))
        {
            // It may have signed in as somebody else.
            await forceLogout.ForceLogout();
            return;
        }
        var hasFace = profile.Avatar.Length > 0;
        if (!hasFace) profile.Avatar = await Ask(new AvatarSelectionMenu(profile));
        if (Complete(profile) || !hasFace) Send(profile);
        await playSessions.Start();
    }

    /// <summary>Whoever has signed in sees that it goes on, however slow a server is.</summary>
    private async Task<T> WaitFor<T>(Task<T> answer)
    {
        spinner.SetVisible(true, this);
        try
        {
            return await answer;
        }
        finally
        {
            spinner.SetVisible(false, this);
        }
    }

    private async Task ReceiveTeacher(IUserInfo user, Element before)
    {
        before.Thing.Active = false;
        // Where only they sign in, they also look after children who are in no class. Who can't be asked is not sent to make another one.
        if (!mode.IsTeacherOnly && await WaitFor(groups.HasClass(Game.Log)) == false && !await Ask(new UnconventionalOnboardingMenu(user.UserName)))
            await forceLogout.ForceLogout();
        else
            await StartTeacherSession();
    }

    private async Task StartTeacherSession()
    {
        foreach (var profile in children) Send(profile, isChanged: Complete(profile));
        await playSessions.Start();
    }

    /// <summary>Whoever has no face or no language yet gets them now. Tells whether that was needed.</summary>
    private bool Complete(IProfile profile) => profile.Complete(Game.Random, locales.DefaultLocaleUI.CultureName);

    /// <summary>It goes on when this scene is gone. What does not arrive is kept and sent later.</summary>
    private void Send(IProfile profile, bool isChanged = true) => _ = Game.Scenes.Home.Services.Get<Routines>().Run(async () =>
    {
        try
        {
            if (isChanged) await sync.SynchronizedUpdate(profile);
            else await sync.Synchronize(profile);
        }
        catch (Exception exception) when (exception is SynchronizationException or OperationCanceledException)
        {
            // The synchroniser remembers it as its fault, and tries again.
        }
    });

    private T Show<T>(T screen) where T : Element
    {
        Add(screen);
        return screen;
    }

    private async Task<T> Ask<T>(ScreenController<T> screen)
    {
        Show(screen);
        var answer = await screen.Play();
        screen.Thing.Destroy();
        return answer;
    }

    private void Tell(string happened, UserType type) =>
        analytics?.LogEvent(happened, new Dictionary<string, object> { ["user_type"] = type.ToString() });
}
