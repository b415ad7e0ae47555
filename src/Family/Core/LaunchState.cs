namespace Pawnhollow.Family;

/// <summary>What is done at the start, one after the other. Each has an end, whatever the servers do.</summary>
public enum LaunchState
{
    Initialize,

    /// <summary>What an older game has left undone.</summary>
    ApplyPatchesAndFixes,

    /// <summary>There is an account, if one can be had.</summary>
    VerifyLogin,

    /// <summary>Its token has not run out.</summary>
    VerifyToken,

    /// <summary>The children are those of the account, with what they have elsewhere.</summary>
    RefreshLoginAndOnboarding,

    ReadyToLaunchApp,
}
