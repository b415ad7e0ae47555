namespace Pawnhollow.Family;

/// <summary>Reports that an account no longer exists.</summary>
/// <param name="MergedInto">Id of the account that has its profiles now; empty if there is none.</param>
/// <param name="WasNamed">Whether it was a parent's account, not an anonymous one.</param>
/// <param name="MayBeMerged">Whether another game may have merged it into a parent's account, so that its profiles exist there.</param>
/// <param name="MayExist">Whether a parent has only opened the page that deletes it. Then its answers still count.</param>
public sealed record AccountGone(string Account, string MergedInto = "", bool WasNamed = false, bool MayBeMerged = false, bool MayExist = false);
