namespace Pawnhollow;

/// <summary>What users are told while they sign in.</summary>
public sealed record LoginDialogsSettings
{
    /// <summary>Whether they read as whom they are signed in.</summary>
    public bool ConfirmsLogin { get; init; }
}
