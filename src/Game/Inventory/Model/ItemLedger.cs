namespace Pawnhollow;

/// <summary>
/// Records which items each source in the world has given to the player or taken. When two saves of one profile are merged, a coin from the
/// same cell counts only once.
/// </summary>
public sealed class ItemLedger
{
    private readonly Dictionary<(string SourceId, string Item), int> amounts = [];

    /// <summary>All entries. If a source has taken back what it gave, there is no entry.</summary>
    public List<LedgerEntry> Deals
    {
        get => [.. amounts.Select(one => new LedgerEntry(one.Key.SourceId, one.Key.Item, one.Value))];
        set
        {
            amounts.Clear();
            foreach (var ledgerEntry in value) Record(ledgerEntry.SourceId, ledgerEntry.Item, ledgerEntry.Amount);
        }
    }

    /// <summary>The save ID of the object, or an empty string if it is not saved.</summary>
    public static string SourceIdOf(GameObject? gameObject) => gameObject?.Find<SaverBase>()?.SaveGuid ?? "";

    /// <summary>Whether any source has given this item, even if the player has paid with it since.</summary>
    public bool HasGiven(Item item) => amounts.Any(one => one.Key.Item == item.Name && one.Value > 0);

    /// <summary>
    /// Adds the amount that a source has given; negative if it has taken items. Ignores an empty source ID, and a missing one in a save.
    /// </summary>
    public void Record(string sourceId, string item, int amount)
    {
        if (string.IsNullOrEmpty(sourceId)) return;
        var sum = amounts.GetValueOrDefault((sourceId, item)) + amount;
        if (sum == 0) amounts.Remove((sourceId, item));
        else amounts[(sourceId, item)] = sum;
    }
}
