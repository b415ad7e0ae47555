namespace Pawnhollow.Family;

/// <summary>
/// Marks a local profile that was in an account: a parent has deleted that account, or has left a copy here at the logout, or another game may merge
/// the account. The profile is not uploaded until a parent logs in. An account that still has it recognises it by its id.
/// </summary>
[Stored("FromDeletedAccount")]
public sealed record FromDeletedAccount : IProfileMetadata
{
    /// <summary>
    /// Id of the account if it was a parent's; empty for an anonymous one. It may exist all the same: the parent has only opened the page that
    /// deletes it.
    /// </summary>
    [Stored("account")] public string Account { get; init; } = "";

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as FromDeletedAccount);
}
