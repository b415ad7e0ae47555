using System.Globalization;

namespace Pawnhollow;

/// <summary>
/// Records in the save which items a tester has added or removed with the debug menu. <see cref="LevelSkip"/> creates a new save and
/// applies them again.
/// </summary>
public static class DebugItemGrants
{
    private const string SaveGuid = "tester";

    public static void Record(Save save, Item item, int amount)
    {
        var grants = Read(save);
        grants[item.Name] = grants.GetValueOrDefault(item.Name) + amount;
        save.SetSaveEntityData(SaveGuid, string.Join(' ', grants.Where(grant => grant.Value != 0)
            .Select(grant => string.Create(CultureInfo.InvariantCulture, $"{grant.Key}:{grant.Value}"))));
    }

    /// <summary>Amounts by item name; negative if items were removed.</summary>
    public static Dictionary<string, int> Read(Save? save) => save is null || !save.ContainsSaveEntity(SaveGuid)
        ? []
        : save.GetSaveEntityData(SaveGuid).Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(grant => grant.Split(':'))
            .ToDictionary(grant => grant[0], grant => int.Parse(grant[1], CultureInfo.InvariantCulture));

    /// <summary>Copies the record to another save.</summary>
    public static void Copy(Save? from, Save to)
    {
        if (from?.ContainsSaveEntity(SaveGuid) == true) to.SetSaveEntityData(SaveGuid, from.GetSaveEntityData(SaveGuid));
    }
}
