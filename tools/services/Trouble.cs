namespace Pawnhollow.LocalServices;

/// <summary>What can go wrong with all services at once.</summary>
public enum Trouble
{
    None,

    /// <summary>Answers come, but only after <see cref="Switches.Delay"/>.</summary>
    Slow,

    /// <summary>The line breaks without an answer.</summary>
    Down,

    /// <summary>"We are back soon" stands elsewhere, where even a message that was sent is welcome.</summary>
    Moved,

    /// <summary>A hotel wants everybody to sign in first.</summary>
    Page,

    /// <summary>More bytes than a computer can hold.</summary>
    Huge,

    /// <summary>A list that is far too long, in an answer of the usual size.</summary>
    Crowded,

    /// <summary>A name that is far too long, in an answer of the usual size.</summary>
    Wordy,

    Deep,

    /// <summary>A number, whatever was asked for.</summary>
    OtherKind,

    Torn,

    /// <summary>All is well, but of each list the first entry has got lost on the way.</summary>
    Gaps,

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
