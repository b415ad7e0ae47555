/*
 * Shows either the three answers for who is coming or a greeting, depending on the current user
 * that the login controller names. Show makes that choice, at the start and whenever
 * OnCurrentUserChanged is raised, so the buttons never switch the view themselves. What they ask
 * of the services passes through Attempt, which turns the expected failures into the key of a
 * message, and Tell shows it. Signing in runs beside a waiting question, and two cancellation
 * sources let whichever ends first stop the other.
 */
using System.Net;
using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;

namespace Pawnhollow.Account;

/// <summary>Asks who comes, and greets whoever is signed in. Whatever a service does, there is always a way on.</summary>
public sealed class LoginDesk : Group
{
    private readonly Row people = new(90, "People");
    private readonly Column greeting = new(30, "Greeting") { new Image("frame-message") { Solid = true, IsFree = true }.Fill() };
    private readonly Label hello = new(fontSize: 44, name: "hello");
    private readonly Label classes = new(fontSize: 28, name: "classes") { FontName = "HollowRound-Medium" };

    /// <summary>
    /// Injection fills these in after construction, so the constructor must not use them; its click
    /// handlers read them only when somebody clicks.
    /// </summary>
    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly IUserTypeManager userTypes = null!;
    [Inject] private readonly IConnectionChecker connection = null!;
    [Inject] private readonly LoginAccessMode mode = null!;
    [Inject] private readonly IGroupService groups = null!;
    [Inject] private readonly Screens screens = null!;

    public LoginDesk() : base("Desk")
    {
        foreach (var (type, piece) in new[] { (UserType.Teacher, "queen"), (UserType.Student, "pawn"), (UserType.Parent, "king") })
        {
            var answer = new Button("answer-word", text: "", clicked: () => _ = Run(() => LogIn(type)), name: type.ToString());
            people.Add(new Column(26) { new Friend(piece, 1.15f), answer.Says($"Pebblecap.UserType.{type}") });
        }
        greeting.Padded(70, 60).Holding(hello, classes, new Row(24)
        {
            new Button("answer-gold", text: "", clicked: () => _ = Run(JoinClass), name: "join").Says("Pebblecap.StatusMenu.ClassCode"),
            new Button("answer-word", text: "", clicked: () => _ = Run(Refresh), name: "refresh").Says("Pebblecap.TryAgain"),
            new Button("answer-word", text: "", clicked: () => _ = Run(LogOut), name: "log out").Says("Pebblecap.Login.LogOut"),
        });
        this.Holding(people.At(Anchor.Bottom, 0, 70), greeting.At(Anchor.Middle, 0, -70));
    }

    protected override void Started()
    {
        foreach (var friend in people.Thing.AllBelow<Friend>()) friend.Appear();
        // The event tells only of changes, so somebody who is signed in already must be shown by
        // the call below.
        login.OnCurrentUserChanged += Show;
        Show(login.CurrentUser);
    }

    /// <summary>
    /// Otherwise the controller would keep this desk alive and call Show on it after its end.
    /// </summary>
    protected override void Destroyed() => login.OnCurrentUserChanged -= Show;

    private void Show(IUserInfo? user)
    {
        people.Thing.Active = user is null;
        greeting.Thing.Active = user is not null;
        if (user is null) return;
        hello.Says("Pebblecap.WelcomeBackMenu.WelcomeBackMessage", user.UserName);
        // Not awaited, so the greeting appears at once and the classes follow when the service
        // answers.
        _ = Run(ShowClasses);
    }

    private async Task ShowClasses()
    {
        try
        {
            // One line for each class, such as "1 A: CRAB1". The label changes only once the
            // answer is here.
            classes.Text = string.Join("\n", (await groups.GetGroupsInfo()).Select(one => $"{one.Name}: {one.Code}"));
        }
        catch (Exception exception) when (exception is BackendExceptionBase or UnreadableDataException or CannotAuthenticateException)
        {
            // The greeting is enough, and offline there is nothing else.
            Game.Log.Info($"The classes can't be shown now: {exception.Message}");
        }
    }

    /// <summary>While the page is open in the browser, or nobody answers, somebody can change his mind here.</summary>
    private async Task LogIn(UserType type)
    {
        userTypes.UserType = type;
        // The first stops the login when somebody gives up, the second closes the question when
        // the login has ended.
        using var givenUp = new CancellationTokenSource();
        using var answered = new CancellationTokenSource();
        // Started without awaiting it, because the question below has to be open while the login
        // still runs.
        var attempt = Run(async () =>
        {
            try
            {
                return await Attempt(() => ComeIn(givenUp.Token));
            }
            finally
            {
                // In a finally block, so that the question also closes after a failure that
                // Attempt doesn't catch.
                answered.Cancel();
            }
        });
        var waiting = new Question("Pebblecap.Login.LoggingIn.Message")
        {
            Title = "Pebblecap.Login.LoggingIn.Title",
            Yes = "Pebblecap.Login.LoggingIn.Cancel",
            IsWaiting = true,
        };
        try
        {
            await screens.Ask(waiting, answered.Token);
            // Reached only when the question was closed by hand; if the login ended first, Ask
            // throws and this is skipped.
            givenUp.Cancel();
        }
        catch (OperationCanceledException) when (answered.IsCancellationRequested)
        {
        }
        // Awaited after giving up too, so that both sources outlive the attempt. A cancelled
        // attempt gives null and so no message.
        if (await attempt is { } trouble) await Tell(trouble);
    }

    private async Task ComeIn(CancellationToken token)
    {
        // Offline there is nothing to ping. The type of the exception matters, as
        // IsConnectionFailure recognises it and the message then speaks of the connection.
        if (!mode.IsOffline && !await connection.Ping(token)) throw new BackendNetworkException("The services can't be reached.");
        await login.Login(token);
    }

    private async Task JoinClass()
    {
        // Null means that no code was given, and nothing is sent.
        if (await screens.Ask(new TextQuestion("Pebblecap.ClassCodeMenu.ClassCodeMessage")) is not { } code) return;
        await Try(() => groups.JoinGroup(code));
        await ShowClasses();
    }

    private async Task Refresh()
    {
        // Try reports a failure itself and returns normally, so the classes are asked for in
        // either case.
        await Try(() => login.RefreshSession());
        await ShowClasses();
    }

    private Task LogOut() => Try(() => login.Logout());

    private async Task Try(Func<Task> work)
    {
        if (await Attempt(work) is { } trouble) await Tell(trouble);
    }

    /// <summary>
    /// Gives the key of what stood in the way; null when nothing did, or when somebody has changed his mind. Only a login that is worth
    /// nothing any more signs anybody out.
    /// </summary>
    private async Task<string?> Attempt(Func<Task> work)
    {
        try
        {
            await work();
            return null;
        }
        catch (OperationCanceledException)
        {
            return null;
        }
        catch (LoginAccessException exception) when (exception.IsRefused)
        {
            // This catch must stay above the general one, which would also take a refused login
            // and show a message instead of signing out.
            if (login.LoggedIn) await login.Logout(forceLogout: true);
            return null;
        }
        catch (Exception exception) when
            (exception is LoginAccessException or BackendExceptionBase or CannotAuthenticateException or UnreadableDataException)
        {
            Game.Log.Info($"{exception.Message}: {exception.InnerException?.Message}");
            // The first match wins: a 404 gives the message about the class code before the causes
            // are searched for a lost connection.
            return exception switch
            {
                BackendException { StatusCode: HttpStatusCode.NotFound } => "Pebblecap.ErrorMessage.InvalidClassCode",
                _ when IsConnectionFailure(exception) => "Pebblecap.Dialog.NoConnection.Message",
                _ => "Pebblecap.Dialog.SomethingWrong.Message",
            };
        }
    }

    private Task Tell(string key) => screens.Ask(new Question(key));

    private static bool IsConnectionFailure(Exception? exception)
    {
        // Follows the inner exceptions, so a connection failure is found even when another
        // exception wraps it.
        for (; exception is not null; exception = exception.InnerException)
        {
            if (exception is BackendNetworkException or WebRequestException { Failure: WebFailure.Connection }) return true;
        }
        return false;
    }
}
