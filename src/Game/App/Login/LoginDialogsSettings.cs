namespace Pawnhollow;

/// <summary>Options of <see cref="LoginDialogs"/>.</summary>
public sealed record LoginDialogsSettings
{
    /// <summary>Whether a message confirms the name of the account after the login.</summary>
    public bool ConfirmsLogin { get; init; }
}
