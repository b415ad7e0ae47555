namespace Pawnhollow.Sync;

/// <summary>
/// Marks a local profile that an account was asked to add, but whose answer is unknown. If the account has a profile of this name, that is the
/// same child, even if it has played on another device, unless <see cref="HasNamesake"/> is true. A renamed profile loses the mark, because
/// a sibling may get its first name.
/// </summary>
[Stored("UnansweredRequest")]
public sealed record UnansweredRequest : IProfileMetadata
{
    /// <summary>Id of the account.</summary>
    [Stored("account")] public string Account { get; init; } = "";

    /// <summary>
    /// Whether the account may have another child of this name: it had one at the last request, or has taken in the account that was asked.
    /// Then only a profile without a save can be this child, and in the account of a parent only one without an avatar.
    /// </summary>
    [Stored("hasNamesake")] public bool HasNamesake { get; init; }

    bool IEquatable<IProfileMetadata>.Equals(IProfileMetadata? other) => Equals(other as UnansweredRequest);
}
