namespace Pawnhollow.Family;

/// <summary>Reports that an account no longer exists.</summary>
/// <param name="MergedInto">Id of the account that has its profiles now; empty if there is none.</param>
public sealed record AccountGone(string Account, string MergedInto = "");
