namespace Pawnhollow.Family;

/// <summary>A child who has lived on this computer alone is in an account now.</summary>
/// <param name="Before">As it was in the list until then.</param>
/// <param name="Now">As the account knows it, with another id.</param>
public sealed record ProfileMigrated(IProfile Before, IProfile Now);
