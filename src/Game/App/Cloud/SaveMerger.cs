using System.Text;

namespace Pawnhollow;

/// <summary>
/// Gives the better of two saves what the child has got only in the other one. The places of the world decide: where the child has found, won or
/// bought something in one save, the better one takes over the state of that place together with all that it has given and taken. So
/// nothing that a child has got or paid for is lost, what lay in one square is counted once, and what was bought twice is paid once.
/// </summary>
/// <remarks>
/// Both saves may have been joined before, in any order and on any device: nothing is added a second time. What has no place, such as all that
/// comes from older games, is the same in both saves; where it differs, the larger amount counts.
/// </remarks>
public sealed class SaveMerger(Catalogue content, ISerializer<string> serializer)
{
    private readonly Dictionary<string, Item> items = content.All<Item>().DistinctBy(item => item.Name).ToDictionary(item => item.Name);

    /// <summary>The better file with all that the other one has more; null when there is nothing to add.</summary>
    /// <param name="better">The file whose world counts.</param>
    /// <param name="other">The one that has to make room for it.</param>
    /// <param name="isPast">Whether the better one may have grown from the other. Then a child that has less of something has spent it.</param>
    public byte[]? Merge(byte[] better, byte[] other, bool isPast = false)
    {
        var model = Read(better);
        if (StatusIn(model) is not { Save: { } world } status || StatusIn(Read(other)) is not { Save: { } otherWorld } otherStatus) return null;
        // A child that has begun anew has left all that behind.
        if (status.Version != otherStatus.Version) return null;
        var (belongings, others) = (BelongingsIn(world), BelongingsIn(otherWorld));
        ShareNotes(belongings, others, IsSame);
        var deals = belongings.Deals.ToLookup(ledgerEntry => ledgerEntry.SourceId);
        var further = others.Deals.GroupBy(ledgerEntry => ledgerEntry.SourceId)
            .Where(place => SizeOf(place) > SizeOf(deals[place.Key])).ToDictionary(place => place.Key);
        var joined = belongings.Deals.Where(ledgerEntry => !further.ContainsKey(ledgerEntry.SourceId)).Concat(further.Values.SelectMany(place => place)).ToList();
        var isMore = further.Count > 0;
        foreach (var name in belongings.Items.Concat(others.Items).Select(item => item.Item).Concat(joined.Select(ledgerEntry => ledgerEntry.Item)).Distinct().ToArray())
        {
            var unplaced = Unplaced(belongings, name);
            // Below 0 the child has paid with things of which no place says that it gave them.
            isMore |= Hold(name, (isPast || unplaced < 0 ? unplaced : Math.Max(unplaced, Unplaced(others, name))) + SumOf(joined, name));
        }
        if (!isMore) return null;
        foreach (var place in further.Keys.Where(otherWorld.ContainsSaveEntity)) world.SetSaveEntityData(place, otherWorld.GetSaveEntityData(place));
        belongings.Deals = joined;
        world.SetSaveEntityData(InventorySaver.UsualGuid, FieldJsonSerializer.Plain.Serialize(belongings));
        return Encoding.UTF8.GetBytes(serializer.Serialize(model));

        bool IsSame(string place) => world.ContainsSaveEntity(place) && otherWorld.ContainsSaveEntity(place)
            && SaveData.AreSame(world.GetSaveEntityData(place), otherWorld.GetSaveEntityData(place));

        bool Hold(string name, int amount)
        {
            var item = items.GetValueOrDefault(name);
            // The same coins may have been spent in both saves.
            amount = Math.Clamp(amount, 0, item is { Multiplicity: > 0 } ? item.Multiplicity : int.MaxValue);
            var held = AmountOf(belongings, name);
            if (amount == held) return false;
            var place = belongings.Items.FindIndex(one => one.Item == name);
            if (place < 0) belongings.Items.Add(new InventoryItemSaveData(name, amount, default, false));
            else belongings.Items[place] = belongings.Items[place] with { Amount = belongings.Items[place].Amount + amount - held };
            Count(status, item, amount - held);
            if (held == 0 && otherStatus.CurrentOutfit == name) status.CurrentOutfit = name;
            return true;
        }
    }

    /// <summary>
    /// Completes the deals of two saves. Older games note none, or not all. But where a place looks the same in both, what one of them has
    /// noted there has happened in the other too.
    /// </summary>
    private static void ShareNotes(InventorySaveData one, InventorySaveData other, Func<string, bool> isSame)
    {
        var (mine, theirs) = (one.Deals.ToLookup(ledgerEntry => ledgerEntry.SourceId), other.Deals.ToLookup(ledgerEntry => ledgerEntry.SourceId));
        foreach (var place in mine.Concat(theirs).Select(deals => deals.Key).Distinct().Where(isSame))
        {
            var order = SizeOf(mine[place]).CompareTo(SizeOf(theirs[place]));
            if (order == 0) continue;
            var (from, to) = order > 0 ? (mine, other) : (theirs, one);
            to.Deals = [.. to.Deals.Where(ledgerEntry => ledgerEntry.SourceId != place), .. from[place]];
        }
    }

    private static int SizeOf(IEnumerable<LedgerEntry> deals) => deals.Sum(ledgerEntry => Math.Abs(ledgerEntry.Amount));

    private static int SumOf(IEnumerable<LedgerEntry> deals, string item) => deals.Where(ledgerEntry => ledgerEntry.Item == item).Sum(ledgerEntry => ledgerEntry.Amount);

    private static int AmountOf(InventorySaveData belongings, string item) =>
        belongings.Items.Where(one => one.Item == item).Sum(one => one.Amount);

    private static int Unplaced(InventorySaveData belongings, string item) => AmountOf(belongings, item) - SumOf(belongings.Deals, item);

    private static void Count(ProfileStatus status, Item? item, int more)
    {
        if (item is null) return;
        if (item.ItemType.IsCoin) status.Coins += more;
        else if (item.ItemType.IsCrown) status.Crowns += more;
        else if (item is Card) status.Cards += more;
        else if (item is Outfit) status.Outfits += more;
        else if (item is ChessPiece) status.ChessPieces += more;
        else status.Collectables += more;
    }

    private static ProfileStatus? StatusIn(DataPersistenceObjectModel model) =>
        model.Data.GetValueOrDefault(ProfileStatusManager.StorageKey) as ProfileStatus;

    /// <summary>A child that has only just begun has a world, but nothing in its bag yet.</summary>
    private InventorySaveData BelongingsIn(Save save)
    {
        if (!save.ContainsSaveEntity(InventorySaver.UsualGuid)) return new();
        var found = FieldJsonSerializer.Plain.Deserialize<InventorySaveData>(save.GetSaveEntityData(InventorySaver.UsualGuid)) ?? new();
        var noted = found.Deals.Select(ledgerEntry => ledgerEntry.SourceId).ToHashSet();
        found.Deals.AddRange(save.Entities.Where(entity => !noted.Contains(entity.Guid)).Select(FindTaken).OfType<LedgerEntry>());
        return found;
    }

    /// <summary>Older games do not note where something comes from, but what lay somewhere tells itself that it was taken. Else null.</summary>
    private LedgerEntry? FindTaken(SaveEntity entity)
    {
        if (!entity.Data.Contains("\"picked\"", StringComparison.Ordinal)) return null;
        try
        {
            return FieldJsonSerializer.Plain.Deserialize<SaveData>(entity.Data) is { } thing && items.ContainsKey(thing.Name)
                && thing.Fields.Any(field => field is { Member: "picked", Value: "True" }) ? new LedgerEntry(entity.Guid, thing.Name, 1) : null;
        }
        catch (UnreadableDataException)
        {
            // The thing lies there again in the next game, too.
            return null;
        }
    }

    private DataPersistenceObjectModel Read(byte[] file) => serializer.Deserialize<DataPersistenceObjectModel>(Encoding.UTF8.GetString(file)) ?? new();
}
