using Pawnhollow.Backend;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Leads a user through signing in and out, in schools and in families alike: with questions, a waiting sign and messages. The user can give up
/// waiting, and each message names the true cause.
/// </summary>
public sealed class LoginDialogs(Screens screens, WaitIndicator indicator, Texts texts, RoutineScope routineScope, Log log, IOAuthManager? oAuth = null,
    BackupStatus? status = null, LoginDialogsSettings? settings = null)
{
    private const string LogInTitle = "Pebblecap.Login.LogIn";
    private const string LogOutTitle = "Pebblecap.Login.LogOut";

    /// <summary>Those who sit on the frame while grown-ups are asked.</summary>
    private static readonly string[] Company = ["queen", "pawn"];

    /// <summary>The key of what to say about a failure.</summary>
    public static string MessageOf(Exception? failure) => ServiceFaults.Of(failure) switch
    {
        ServiceFault.NoConnection => "Pebblecap.Dialog.NoConnection.Message",
        ServiceFault.NoAnswer => "Pebblecap.Dialog.NoAnswer.Message",
        ServiceFault.Refused => "Pebblecap.Dialog.Refused.Message",
        _ => "Pebblecap.Dialog.SomethingWrong.Message",
    };

    /// <summary>Tells a user where the page is that he wanted to see, and that no browser has opened.</summary>
    public static Question NoPage(string address) => new("Pebblecap.Login.LoggingIn.Address", "") { Detail = address, Characters = Company };

    /// <summary>Says where a page is that no browser has opened by itself; nothing where one has.</summary>
    public string? HowToFind(string? address) => address is null ? null : texts.Get("Pebblecap.Login.LoggingIn.Address", address);

    /// <summary>Lets the user sign in on a page in the browser. Null when he gave up, or when it did not work and he has been told.</summary>
    public async Task<IUserInfo?> LogIn(ILoginAccessController login)
    {
        var waiting = new Question("Pebblecap.Login.LoggingIn.Message")
        {
            Title = "Pebblecap.Login.LoggingIn.Title",
            Yes = "Pebblecap.Login.LoggingIn.Cancel",
            IsWaiting = true,
            Correction = () => HowToFind(oAuth?.AddressToType),
        };
        var (user, failure) = await WaitFor(waiting, pendingOperation => login.Login(pendingOperation), () => oAuth?.Page is not null);
        if (failure is not null) await Tell(LogInTitle, failure);
        // Nobody waits until it is read.
        if (user is not null && settings is { ConfirmsLogin: true }) _ = routineScope.Run(() => Confirm(user));
        return user;
    }

    /// <summary>
    /// Asks whether the user wants to sign out, and does it. Where something could not be sent he can try again, or leave it on this device, once he
    /// has read what that means. Ends with whether he has gone.
    /// </summary>
    /// <param name="ask">Words the question. Its yes begins what it is given.</param>
    /// <param name="leave">Fails, and leaves everybody where he is, when something could not be sent.</param>
    /// <param name="leaveAnyway">Leaves that here.</param>
    public async Task<bool> LogOut(Func<Func<PendingOperation, Task>, Question> ask, Func<CancellationToken, Task> leave, Func<Task> leaveAnyway)
    {
        Exception? failure = null;
        if (!await screens.Ask(ask(TryToLeave))) return false;
        while (failure is not null)
        {
            log.Info($"Nobody was signed out: {failure.Message} {failure.GetBaseException().Message}");
            var isSafe = failure is not UnsentException && status?.OfLeaving == BackupState.Safe;
            var meaning = !isSafe ? "Pebblecap.Login.ForceLogoutWarning"
                : ServiceFaults.Of(failure) == ServiceFault.NoConnection ? "Pebblecap.Login.LogoutOffline" : "Pebblecap.Login.LogoutNoAnswer";
            var again = new Question(MessageOf(failure))
            {
                Title = isSafe ? LogOutTitle : "Pebblecap.Login.ForceLogoutTitle",
                MoreParagraphs = [(meaning, "")],
                Yes = "Pebblecap.TryAgain",
                No = "Pebblecap.Login.LogoutAnyways",
                HasCross = true,
                Characters = Company,
                Work = TryToLeave,
            };
            if (await screens.Ask(again)) continue;
            if (!again.IsDeclined) return false;
            await leaveAnyway();
            break;
        }
        return true;

        async Task TryToLeave(PendingOperation pendingOperation) => failure = await Try(() => leave(pendingOperation));
    }

    public Task Tell(string? title, Exception failure)
    {
        if (ServiceFaults.Of(failure) == ServiceFault.Other) log.Error(failure, "Something went wrong during logging");
        return screens.Ask(new Question(MessageOf(failure)) { Title = title, Characters = Company });
    }

    /// <summary>
    /// Shows a message while work goes on. Its one button gives the work up; then there is neither a result nor a failure. When the work can't turn
    /// back any more, or the user has come back from the page to which the message sends him, the waiting sign takes its place.
    /// </summary>
    /// <param name="message">What is said.</param>
    /// <param name="work">What is waited for.</param>
    /// <param name="isPageOpen">Whether the user has something to do outside the game just now; nothing where he never has.</param>
    public async Task<(T? Result, Exception? Failure)> WaitFor<T>(Question message, Func<PendingOperation, Task<T>> work, Func<bool>? isPageOpen = null) where T : class
    {
        var wasOpen = false;
        T? result = null;
        using var ended = new CancellationTokenSource();
        using var pendingOperation = screens.Begin(async pendingOperation => result = await work(pendingOperation));
        var asked = screens.Ask(message, ended.Token);
        await Until(() => asked.IsCompleted || !pendingOperation.IsRunning || pendingOperation.IsCommitted || IsBack());
        if (asked.IsCompleted && !pendingOperation.IsCommitted) pendingOperation.StopWaiting();
        ended.Cancel();
        try
        {
            await asked;
        }
        catch (OperationCanceledException) when (ended.IsCancellationRequested)
        {
            // It is done, and the message has gone.
        }
        var failure = await Try(() => indicator.Run(pendingOperation));
        return (result, failure);

        bool IsBack()
        {
            var isOpen = isPageOpen?.Invoke() == true;
            wasOpen |= isOpen;
            return wasOpen && !isOpen;
        }
    }

    /// <summary>It goes with the scene in which it is, and comes again in the next one until it has been read.</summary>
    private async Task Confirm(IUserInfo user)
    {
        Question message;
        do
        {
            message = new Question("Pebblecap.Login.LogIn.SuccessDialog.Message", user.UserName) { Title = "Pebblecap.Login.LogIn.SuccessDialog.Title", Characters = Company };
        }
        while (!await screens.Ask(message));
    }

    /// <summary>What stood in the way; null when nothing did.</summary>
    private static async Task<Exception?> Try(Func<Task> work)
    {
        try
        {
            await work();
            return null;
        }
        catch (Exception exception) when (exception is not OperationCanceledException)
        {
            return exception;
        }
    }
}
