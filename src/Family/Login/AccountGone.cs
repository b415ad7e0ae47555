namespace Pawnhollow.Family;

/// <summary>The server has said that there is no such account any more.</summary>
/// <param name="Account">Its id.</param>
/// <param name="MergedInto">The account that has its children now; empty when there is none.</param>
public sealed record AccountGone(string Account, string MergedInto = "");
