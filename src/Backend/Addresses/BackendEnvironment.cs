namespace Pawnhollow.Backend;

/// <summary>Server environments for the family's games. Each has its own accounts, profiles and saves. The numbers are stored.</summary>
public enum BackendEnvironment
{
    Production = 0,
    Experimental = 1,
    Stage = 2,
    Qa = 3,

    /// <summary>Without any server: no request leaves the computer.</summary>
    Stub = 4,
}
