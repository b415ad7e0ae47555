namespace Pawnhollow.Core;

/// <summary>The kinds of failed requests.</summary>
public enum WebFailure
{
    /// <summary>No connection, no response in time, or an invalid address.</summary>
    Connection,

    /// <summary>The server responded with an error status.</summary>
    Protocol,

    /// <summary>A response arrived, but could not be processed.</summary>
    DataProcessing,
}
