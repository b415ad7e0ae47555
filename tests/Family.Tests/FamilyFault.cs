namespace Pawnhollow.Tests;

/// <summary>Failures of the family's servers.</summary>
public enum FamilyFault
{
    None,
    Down,

    /// <summary>Only the storage with the saves is unavailable.</summary>
    NoStorage,

    /// <summary>The server temporarily returns empty lists of children.</summary>
    NoChildren,

    /// <summary>The storage refuses access to all saves, although the account has the children.</summary>
    Refusal,

    /// <summary>All requests are done, but every second response gets lost, beginning with the first.</summary>
    LostResponses,
}
