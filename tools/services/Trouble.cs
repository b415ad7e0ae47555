namespace Pawnhollow.LocalServices;

/// <summary>What can go wrong with all services at once.</summary>
public enum Trouble
{
    None,

    /// <summary>Answers come, but only after <see cref="Switches.Delay"/>.</summary>
    Slow,

    /// <summary>The line breaks without an answer.</summary>
    Down,

    /// <summary>Whoever asks is taken for a stranger.</summary>
    Unauthorized = 401,

    TooManyRequests = 429,

    ServerError = 500,
}
