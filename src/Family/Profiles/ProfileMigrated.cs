namespace Pawnhollow.Family;

/// <summary>Reports that a local profile was moved into an account.</summary>
/// <param name="Before">The old profile, as it was in the list.</param>
/// <param name="Now">The new profile in the account, with another id.</param>
public sealed record ProfileMigrated(IProfile Before, IProfile Now);
