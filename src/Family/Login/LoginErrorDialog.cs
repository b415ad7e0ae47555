using Pawnhollow.Core;

namespace Pawnhollow.Family;

/// <summary>
/// What a parent hears who could not be signed in. Where nobody knows why, small words say what those need to know whom he asks for help.
/// </summary>
public sealed class LoginErrorDialog(FamilyLoginAccessController login, AppInfo app, DeviceInfo device)
{
    /// <summary>Whoever was refused would only hear the same again. The others may try once more, which is the yes.</summary>
    public Question Explain(Exception failure) => ServiceFaults.Of(failure) == ServiceFault.Refused
        ? ErrorDialogs.Explain(failure)
        : new Question(ErrorDialogs.TextOf(failure))
        {
            Title = "login-failed",
            Yes = "retry",
            No = "cancel",
            Detail = ServiceFaults.Of(failure) == ServiceFault.Other ? Detail : null,
            Characters = ["queen", "pawn"],
        };

    private string Detail => $"[{login.Way.Source}]\n{Tracking.AppName} v{app.Version}\n{device.Model} ({device.OperatingSystem})";
}
