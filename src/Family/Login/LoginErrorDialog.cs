namespace Pawnhollow.Family;

/// <summary>
/// Explains to a parent why a login has failed. If the cause is unknown, small print lists what a support team needs to know.
/// </summary>
public sealed class LoginErrorDialog(FamilyLoginAccessController login, AppInfo app, DeviceInfo device)
{
    /// <summary>
    /// Creates the dialog for an error. It offers to try again, unless the server has refused the login, because the result would be the
    /// same.
    /// </summary>
    public Question Explain(Exception failure) => ServiceFaults.Of(failure) == ServiceFault.Refused
        ? ErrorDialogs.Explain(failure)
        : new Question(ErrorDialogs.TextOf(failure))
        {
            Title = "Login.Failed",
            Yes = "retry",
            No = "cancel",
            Detail = ServiceFaults.Of(failure) == ServiceFault.Other && SynchronizationException.CauseOf<OAuthException>(failure) is not { IsAbandoned: true }
                ? Detail : null,
            Characters = ["queen", "pawn"],
        };

    private string Detail => $"[{login.Method.Source}]\n{Tracking.AppName} v{app.Version}\n{device.Model} ({device.OperatingSystem})";
}
