namespace Pawnhollow.Sync;

/// <summary>A child whom a grown-up has deleted, as long as its account has not taken that.</summary>
[Stored("DeletedChild")]
internal sealed class PendingDeletion
{
    [Stored("id")] public string Id { get; set; } = "";

    /// <summary>Only with this login it can be deleted there.</summary>
    [Stored("account")] public string Account { get; set; } = "";
}
