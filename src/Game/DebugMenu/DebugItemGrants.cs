using System.Globalization;

namespace Pawnhollow;

/// <summary>
/// Remembers in the save of a child what a tester has given it, beside what it has found itself: so it can be given again wherever the
/// child goes on.
/// </summary>
public static class DebugItemGrants
{
    private const string SaveGuid = "tester";

    public static void Note(Save save, Item item, int amount)
    {
        var gifts = Read(save);
        gifts[item.Name] = gifts.GetValueOrDefault(item.Name) + amount;
        save.SetSaveEntityData(SaveGuid, string.Join(' ', gifts.Where(gift => gift.Value != 0)
            .Select(gift => string.Create(CultureInfo.InvariantCulture, $"{gift.Key}:{gift.Value}"))));
    }

    /// <summary>Names of items, each with how many were given; below 0, so many were taken away.</summary>
    public static Dictionary<string, int> Read(Save? save) => save is null || !save.ContainsSaveEntity(SaveGuid)
        ? []
        : save.GetSaveEntityData(SaveGuid).Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(gift => gift.Split(':'))
            .ToDictionary(gift => gift[0], gift => int.Parse(gift[1], CultureInfo.InvariantCulture));

    /// <summary>Lets another save know of the same gifts.</summary>
    public static void Copy(Save? from, Save to)
    {
        if (from?.ContainsSaveEntity(SaveGuid) == true) to.SetSaveEntityData(SaveGuid, from.GetSaveEntityData(SaveGuid));
    }
}
