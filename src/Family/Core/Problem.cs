namespace Pawnhollow.Family;

/// <summary>What grown-ups hear when something did not work, and why if that is known.</summary>
internal static class Problem
{
    public static string TextOf(Exception? failure) => ServiceFaults.Of(failure) switch
    {
        ServiceFault.NoConnection => "verify_internet_connection",
        ServiceFault.Other => "generic_error_unexpected_message",
        _ => LoginQuestions.MessageOf(failure),
    };

    /// <param name="failure">Why, if that is known.</param>
    /// <param name="detail">What helps those who want to help themselves, such as the address of a page.</param>
    public static Question Explain(Exception? failure = null, string? detail = null) =>
        new(TextOf(failure)) { Title = TitleOf(failure), Detail = detail, Guests = ["queen", "pawn"] };

    private static string TitleOf(Exception? failure) =>
        ServiceFaults.Of(failure) == ServiceFault.NoConnection ? "not_connected_to_internet"
        : failure is LoginAccessException { InnerException: null } ? "login-failed" : "generic_error_unexpected_title";
}
