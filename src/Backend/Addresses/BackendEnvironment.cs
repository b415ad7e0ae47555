namespace Pawnhollow.Backend;

/// <summary>Server environments for the family's games. Each has its own accounts, profiles and saves.</summary>
public enum BackendEnvironment
{
    Production,
    Experimental,
    Stage,
    Qa,

    /// <summary>Without any server: no request leaves the computer.</summary>
    Stub,
}
