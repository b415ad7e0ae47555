namespace Pawnhollow;

/// <summary>
/// Remembers what each place of the world has given to the child, and taken from it. By that two saves of one child can be told apart: a coin
/// that lies in one square is the same coin in both of them.
/// </summary>
public sealed class ItemLedger
{
    private readonly Dictionary<(string Place, string Item), int> amounts = [];

    /// <summary>All that has been noted. What a place has taken back is no longer there.</summary>
    public List<LedgerEntry> Deals
    {
        get => [.. amounts.Select(one => new LedgerEntry(one.Key.Place, one.Key.Item, one.Value))];
        set
        {
            amounts.Clear();
            foreach (var ledgerEntry in value) Record(ledgerEntry.SourceId, ledgerEntry.Item, ledgerEntry.Amount);
        }
    }

    /// <summary>The name of the place to which a thing belongs: the one under which it is saved. Empty when it is not saved.</summary>
    public static string SourceIdOf(GameObject? gameObject) => gameObject?.Find<SaverBase>()?.SaveGuid ?? "";

    /// <summary>Something has come from a place, or gone there. What has no place is not noted.</summary>
    public void Record(string place, string item, int amount)
    {
        if (place.Length == 0) return;
        var sum = amounts.GetValueOrDefault((place, item)) + amount;
        if (sum == 0) amounts.Remove((place, item));
        else amounts[(place, item)] = sum;
    }
}
