namespace Pawnhollow.LocalServices;

/// <summary>What can go wrong with all services at once.</summary>
public enum FaultMode
{
    None,

    /// <summary>Answers come, but only after <see cref="FaultInjection.Delay"/>.</summary>
    Slow,

    /// <summary>The line breaks without an answer.</summary>
    ConnectionDropped,

    /// <summary>"We are back soon" stands elsewhere, where even a message that was sent is welcome.</summary>
    Redirected,

    /// <summary>A hotel wants everybody to sign in first.</summary>
    LoginPortal,

    /// <summary>More bytes than a computer can hold.</summary>
    TooManyBytes,

    /// <summary>A list that is far too long, in an answer of the usual size.</summary>
    TooManyItems,

    /// <summary>A name that is far too long, in an answer of the usual size.</summary>
    TooLongText,

    TooDeepNesting,

    /// <summary>A number, whatever was asked for.</summary>
    WrongType,

    Truncated,

    /// <summary>All is well, but of each list the first entry has got lost on the way.</summary>
    MissingItems,

    /// <summary>It never ends, and never holds anything.</summary>
    Endless,

    /// <summary>Whoever asks is taken for a stranger.</summary>
    Unauthorized = 401,

    /// <summary>A filter lets nobody out.</summary>
    Forbidden = 403,

    /// <summary>A gateway has lost the way to the services.</summary>
    NotFound = 404,

    TooManyRequests = 429,

    ServerError = 500,
}
