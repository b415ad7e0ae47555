namespace Pawnhollow.Sync;

/// <summary>A profile that an adult has deleted, but whose account has not confirmed it yet.</summary>
[Stored("DeletedChild")]
internal sealed class PendingDeletion
{
    [Stored("id")] public string Id { get; set; } = "";

    /// <summary>The account that must be signed in to delete it.</summary>
    [Stored("account")] public string Account { get; set; } = "";

    /// <summary>
    /// Whether that account no longer exists, so the profile was deleted only here. If another device has merged the account into a parent's,
    /// that one still has the profile.
    /// </summary>
    [Stored("isAccountGone")] public bool IsAccountGone { get; set; }
}
