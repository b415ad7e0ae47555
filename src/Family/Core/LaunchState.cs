namespace Pawnhollow.Family;

/// <summary>The steps of the launch, in their order. Each one ends, whatever the servers do.</summary>
public enum LaunchState
{
    Initialize,

    /// <summary>Adds profiles that have a save, but are missing in the list.</summary>
    AddMissingProfiles,

    /// <summary>Makes sure that an account is signed in, if necessary a new anonymous one.</summary>
    VerifyLogin,

    /// <summary>Refreshes the token if it has expired.</summary>
    VerifyToken,

    /// <summary>Fetches the profiles of the account, with their progress from other devices.</summary>
    FetchProfiles,

    ReadyToLaunchApp,
}
