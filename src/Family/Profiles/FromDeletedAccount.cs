namespace Pawnhollow.Family;

/// <summary>
/// Marks a local profile that was in an account: a parent has deleted that, or has left a copy here at the logout, or another game may merge it
/// into a parent's account. The profile is not uploaded until a parent signs in to a named account. If that account has the profile already, it is
/// recognised by its id.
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
