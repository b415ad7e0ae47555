namespace Pawnhollow.Family;

/// <summary>The relation of a profile to the signed-in account. Computed by <see cref="AccountOverview"/>, never stored.</summary>
public enum ProfileState
{
    /// <summary>In the list, but belongs to no parent's account, or the signed-in one has not confirmed it yet.</summary>
    Local,

    /// <summary>In the list, and belongs to the signed-in account.</summary>
    Own,

    /// <summary>In the list, but belongs to a parent's account that is not signed in.</summary>
    Foreign,

    /// <summary>Out of the list. Its files stay until its account signs in again.</summary>
    Archived,

    /// <summary>Archived because its account no longer lists it. Deleted after a grace period.</summary>
    Missing,
}
