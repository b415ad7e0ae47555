namespace Pawnhollow.Family;

/// <summary>The worlds in which the games of the family live beside each other. Their numbers are stored.</summary>
public enum BackendEnvironment
{
    Production = 0,
    Experimental = 1,
    Stage = 2,
    Qa = 3,

    /// <summary>Without any server: no request leaves the computer.</summary>
    Stub = 4,
}
