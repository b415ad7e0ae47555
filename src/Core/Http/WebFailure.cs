namespace Pawnhollow.Core;

/// <summary>In which way a request has failed.</summary>
public enum WebFailure
{
    /// <summary>No server answered, or not in time; or the address was none.</summary>
    Connection,

    /// <summary>The server answered with a status that means an error.</summary>
    Protocol,

    /// <summary>An answer came, but it could not be taken in.</summary>
    DataProcessing,
}
