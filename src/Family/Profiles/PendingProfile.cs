namespace Pawnhollow.Family;

/// <summary>A profile that a parent has added and the account has not confirmed yet.</summary>
[Stored("ExpectedChild")]
public sealed class PendingProfile
{
    /// <summary>Id of the account that was signed in; empty if that is gone, and any account may take the profile in.</summary>
    [Stored("account")] public string Account { get; set; } = "";

    [Stored("nickname")] public string Name { get; set; } = "";

    [Stored("emoteId")] public string Face { get; set; } = "";

    [Stored("birthday")] public List<int> Birthday { get; set; } = [];

    /// <summary>
    /// Whether the parent has cancelled the request. If the account has added the profile all the same, it is deleted there.
    /// </summary>
    [Stored("isUnwanted")] public bool IsCancelled { get; set; }

    /// <summary>Whether a parent has deleted the account since. Then only another named account may take the profile in.</summary>
    [Stored("isFromDeletedAccount")] public bool IsFromDeletedAccount { get; set; }

    /// <summary>
    /// Whether the account may have the profile already, because an earlier answer was lost. True for every entry from the disk, whose past
    /// is unknown.
    /// </summary>
    internal bool MayExist { get; set; } = true;

    /// <summary>The profile that the account has for this entry.</summary>
    internal IProfile? Created { get; set; }

    public ProfileListItem ToListItem() => new($"expected {Name}", Face, $"{Name}…") { IsPending = true };
}
