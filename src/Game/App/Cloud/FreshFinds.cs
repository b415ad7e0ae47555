using System.Collections.Concurrent;
using System.Text;

namespace Pawnhollow;

/// <summary>
/// Lets a child keep the coins and outfits that it has just got when a better save from the cloud takes the place of the one with which it plays.
/// All else belongs to the world of a save: there the child has it already, or it still lies on its board.
/// </summary>
public sealed class FreshFinds(Catalogue content, ISerializer<string> serializer, DataFolder folder)
{
    private readonly HashSet<string> outfits = [.. content.All<Item>().OfType<Outfit>().Select(outfit => outfit.Name)];
    private readonly HashSet<string> coins = [.. content.All<Item>().Where(item => item.ItemType.IsCoin).Select(coin => coin.Name)];

    /// <summary>The file of each child as it was when the child began to play, or when the cloud last had all of it. Empty when there was none.</summary>
    private readonly ConcurrentDictionary<string, byte[]> known = new();

    /// <summary>The child begins to play. What it has got before is nothing new.</summary>
    public void Begin(IProfile child)
    {
        var path = StorageUtility.GetProfileSavePath(child.Id);
        if (folder.CanRead(path)) Know(child, folder.Read(path) ?? []);
        else known.TryRemove(child.Id, out _);
    }

    /// <summary>The cloud has all that stands in this file of the child.</summary>
    public void Know(IProfile child, byte[] file) => known[child.Id] = file;

    /// <summary>Gives the better file with what the child has got since; null when there is nothing to add.</summary>
    /// <param name="better">The file from the cloud.</param>
    /// <param name="child">Who plays.</param>
    /// <param name="played">The file with which the child has played here, and which has to make room.</param>
    public byte[]? AddTo(byte[] better, IProfile child, byte[] played)
    {
        if (!known.TryGetValue(child.Id, out var file) || file.AsSpan().SequenceEqual(played)) return null;
        var model = Read(better);
        var (before, now) = (file.Length == 0 ? null : StatusIn(Read(file)), StatusIn(Read(played)));
        if (StatusIn(model) is not { } status || now is null || BelongingsOf(status) is not { } belongings) return null;
        // A child that has begun anew, here or elsewhere, has left all that behind.
        if (now.Version != status.Version || (before ?? now).Version != now.Version) return null;
        var had = Count(before);
        var isMore = false;
        foreach (var (name, amount) in Count(now)) isMore |= Add(name, amount - had.GetValueOrDefault(name));
        if (!isMore) return null;
        status.Save!.SetSaveEntityData(InventorySaver.UsualGuid, FieldJsonSerializer.Plain.Serialize(belongings));
        return Encoding.UTF8.GetBytes(serializer.Serialize(model));

        bool Add(string name, int gained)
        {
            var place = belongings.Items.FindIndex(item => item.Item == name);
            var held = place < 0 ? 0 : belongings.Items[place].Amount;
            var isOutfit = outfits.Contains(name);
            if (gained <= 0 || !(coins.Contains(name) || (isOutfit && held == 0))) return false;
            if (place < 0) belongings.Items.Add(new InventoryItemSaveData(name, gained, default, false));
            else belongings.Items[place] = belongings.Items[place] with { Amount = held + gained };
            if (isOutfit) status.Outfits++;
            else status.Coins += gained;
            if (now.CurrentOutfit == name) status.CurrentOutfit = name;
            return true;
        }
    }

    private static ProfileStatus? StatusIn(DataPersistenceObjectModel model) =>
        model.Data.GetValueOrDefault(ProfileStatusManager.StorageKey) as ProfileStatus;

    private static InventorySaveData? BelongingsOf(ProfileStatus? status) => status?.Save?.ContainsSaveEntity(InventorySaver.UsualGuid) == true
        ? FieldJsonSerializer.Plain.Deserialize<InventorySaveData>(status.Save.GetSaveEntityData(InventorySaver.UsualGuid))
        : null;

    private static Dictionary<string, int> Count(ProfileStatus? status) => (BelongingsOf(status)?.Items ?? [])
        .GroupBy(item => item.Item).ToDictionary(items => items.Key, items => items.Sum(item => item.Amount));

    private DataPersistenceObjectModel Read(byte[] file) => serializer.Deserialize<DataPersistenceObjectModel>(Encoding.UTF8.GetString(file)) ?? new();
}
