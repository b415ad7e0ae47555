using Pawnhollow.Backend;
using Pawnhollow.Localisation;
using Pawnhollow.Scenes;

namespace Pawnhollow;

/// <summary>
/// Dialogs for login and logout in school and family: questions, waiting messages and errors with their true cause. The user can stop
/// waiting at any time.
/// </summary>
public sealed class LoginDialogs(Screens screens, WaitIndicator indicator, Texts texts, RoutineScope routineScope, Log log, IOAuthManager? oAuth = null,
    BackupStatus? status = null, LoginDialogsSettings? settings = null)
{
    private const string LogInTitle = "Pebblecap.Login.LogIn";
    private const string LogOutTitle = "Pebblecap.Login.LogOut";

    /// <summary>Characters that decorate the frame of dialogs for adults.</summary>
    private static readonly string[] FrameCharacters = ["queen", "pawn"];

    /// <summary>Returns the text key of the message for an exception.</summary>
    public static string MessageOf(Exception? failure) => ServiceFaults.Of(failure) switch
    {
        ServiceFault.NoConnection => "Pebblecap.Dialog.NoConnection.Message",
        ServiceFault.NoAnswer => "Pebblecap.Dialog.NoAnswer.Message",
        ServiceFault.Refused => "Pebblecap.Dialog.Refused.Message",
        ServiceFault.OutdatedGame => "cloudstorage_outdated_client_popup_message",
        _ => "Pebblecap.Dialog.SomethingWrong.Message",
    };

    /// <summary>Dialog with the address of a web page, for when no browser has opened.</summary>
    public static Question NoPage(string address) => new("Pebblecap.Login.LoggingIn.Address", "") { Detail = address, Characters = FrameCharacters };

    /// <summary>Text with the address of a web page that no browser has opened. Null if `address` is null.</summary>
    public string? GetAddressText(string? address) => address is null ? null : texts.Get("Pebblecap.Login.LoggingIn.Address", address);

    /// <summary>Signs the user in on a web page. Returns null if the user cancelled or an error was shown.</summary>
    public async Task<IUserInfo?> LogIn(ILoginAccessController login)
    {
        var waiting = new Question("Pebblecap.Login.LoggingIn.Message")
        {
            Title = "Pebblecap.Login.LoggingIn.Title",
            Yes = "Pebblecap.Login.LoggingIn.Cancel",
            IsWaiting = true,
            Correction = () => GetAddressText(oAuth?.AddressToType),
        };
        var (user, failure) = await WaitFor(waiting, pendingOperation => login.Login(pendingOperation), () => oAuth?.Page is not null);
        if (failure is not null) await ShowFailure(failure);
        // Don't wait for the user to read the message.
        if (user is not null && settings is { ConfirmsLogin: true }) _ = routineScope.Run(() => Confirm(user));
        return user;
    }

    /// <summary>
    /// Asks for confirmation and signs the user out. If progress can't be uploaded, the user can try again, or leave it on this device
    /// after reading what that means. Returns whether the user was signed out.
    /// </summary>
    /// <param name="question">The question before the logout. Its yes button runs <paramref name="leave"/>.</param>
    /// <param name="leave">Signs out. Throws and changes nothing if something could not be uploaded.</param>
    /// <param name="leaveAnyway">Signs out and keeps what was not uploaded on this device.</param>
    /// <param name="result">Key of the text that tells the result of <paramref name="leaveAnyway"/>. By default it depends on what is safe.</param>
    public async Task<bool> LogOut(Question question, Func<CancellationToken, Task> leave, Func<Task> leaveAnyway, string? result = null)
    {
        Exception? failure = null;
        question.Work = TryToLeave;
        if (!await screens.Ask(question)) return false;
        while (failure is not null)
        {
            log.Info($"The logout failed: {failure.Message} {failure.GetBaseException().Message}");
            var isSafe = failure is not UnsentException && status?.OfLeaving == BackupState.Safe;
            var meaning = !isSafe ? "Pebblecap.Login.ForceLogoutWarning"
                : ServiceFaults.Of(failure) == ServiceFault.NoConnection ? "Pebblecap.Login.LogoutOffline" : "Pebblecap.Login.LogoutNoAnswer";
            var again = new Question(MessageOf(failure))
            {
                Title = isSafe ? LogOutTitle : "Pebblecap.Login.ForceLogoutTitle",
                MoreParagraphs = [(result ?? meaning, "")],
                Yes = "Pebblecap.TryAgain",
                No = "Pebblecap.Login.LogoutAnyways",
                HasCloseButton = true,
                Characters = FrameCharacters,
                Work = TryToLeave,
            };
            if (await screens.Ask(again)) continue;
            if (!again.IsDeclined) return false;
            await leaveAnyway();
            break;
        }
        return true;

        async Task TryToLeave(PendingOperation pendingOperation) => failure = await Catch(() => leave(pendingOperation));
    }

    /// <summary>
    /// Shows a message with a cancel button while `work` runs. If the user cancels, result and exception are both null. The normal wait
    /// indicator replaces the message once the work can't be cancelled any more, or when the user has returned from the web page that the
    /// message asks for.
    /// </summary>
    /// <param name="isPageOpen">Whether the web page is still open. Null if there is none.</param>
    public async Task<(T? Result, Exception? Failure)> WaitFor<T>(Question message, Func<PendingOperation, Task<T>> work,
        Func<bool>? isPageOpen = null) where T : class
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
            // Expected: the message was closed above, because it is no longer needed.
        }
        var failure = await Catch(() => indicator.Run(pendingOperation));
        return (result, failure);

        bool IsBack()
        {
            var isOpen = isPageOpen?.Invoke() == true;
            wasOpen |= isOpen;
            return wasOpen && !isOpen;
        }
    }

    private Task ShowFailure(Exception failure)
    {
        if (ServiceFaults.Of(failure) == ServiceFault.Other) log.Error(failure, "The login failed");
        return screens.Ask(new Question(MessageOf(failure)) { Title = LogInTitle, Characters = FrameCharacters });
    }

    /// <summary>
    /// Confirms the name of the account. A change of scene closes the message, so it is shown again until the user has read it.
    /// </summary>
    private async Task Confirm(IUserInfo user)
    {
        Question message;
        do
        {
            message = new Question("Pebblecap.Login.LogIn.SuccessDialog.Message",
                user.UserName)
            { Title = "Pebblecap.Login.LogIn.SuccessDialog.Title", Characters = FrameCharacters };
        }
        while (!await screens.Ask(message));
    }

    /// <summary>Returns the exception, or null if there was none. Cancellation is passed on.</summary>
    private static async Task<Exception?> Catch(Func<Task> work)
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
