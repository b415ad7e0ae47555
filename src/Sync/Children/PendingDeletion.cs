namespace Pawnhollow.Sync;

/// <summary>A profile that an adult has deleted, but whose account has not confirmed it yet.</summary>
[Stored("DeletedChild")]
internal sealed class PendingDeletion
{
    /// <summary>Id of the profile in the account.</summary>
    [Stored("id")] public string Id { get; set; } = "";

    /// <summary>Its name when it was deleted. Empty in data of older versions.</summary>
    [Stored("name")] public string Name { get; set; } = "";

    /// <summary>The account that must be signed in to delete it.</summary>
    [Stored("account")] public string Account { get; set; } = "";

    /// <summary>When the account was first asked to delete it, in UTC ticks. 0 without an account, and in data of older versions.</summary>
    [Stored("requestedAt")] public long RequestedAt { get; set; }

    /// <summary>
    /// Whether the account no longer exists, so the profile was deleted only on this device. The request waits, because another device may have
    /// merged the profile into a parent's account.
    /// </summary>
    [Stored("isAccountGone")] public bool IsAccountGone { get; set; }

    /// <summary>
    /// If this device no longer has the profile, the hash of the last save that the cloud had from it; empty if there is none. Null as long as the sync
    /// record of the profile tells that.
    /// </summary>
    [Stored("knownSave")] public string? KnownSave { get; set; }
}
