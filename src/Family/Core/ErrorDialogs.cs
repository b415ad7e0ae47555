/*
 * Turns an exception into a question for adults: ServiceFaults.Of classifies the failure, and that
 * class selects both text and title, with LoginDialogs wording whatever is neither a lost
 * connection nor Other.
 */
namespace Pawnhollow.Family;

/// <summary>Explains an error to adults, with its cause if that is known.</summary>
internal static class ErrorDialogs
{
    public static string TextOf(Exception? failure) => ServiceFaults.Of(failure) switch
    {
        ServiceFault.NoConnection => "verify_internet_connection",
        ServiceFault.Other => "generic_error_unexpected_message",
        _ => LoginDialogs.MessageOf(failure),
    };

    public static Question Explain(Exception? failure = null) => new(TextOf(failure)) { Title = TitleOf(failure), Characters = ["queen", "pawn"] };

    /// <summary>
    /// A LoginAccessException that wraps another exception gets the generic title; only one without
    /// an inner cause is titled as a failed login.
    /// </summary>
    private static string TitleOf(Exception? failure) =>
        ServiceFaults.Of(failure) == ServiceFault.NoConnection ? "not_connected_to_internet"
        : failure is LoginAccessException { InnerException: null } ? "Login.Failed" : "generic_error_unexpected_title";
}
