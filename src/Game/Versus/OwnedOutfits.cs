using Pawnhollow.Core;

namespace Pawnhollow;

/// <summary>Knows what a child can wear, also where its bag is not open: from the record of its progress.</summary>
public static class OwnedOutfits
{
    /// <summary>In the order in which they lie in the bag; at least the one that every child has.</summary>
    public static IReadOnlyList<Outfit> Of(IReadOnlyProfileStatus status, ItemDataBase items, Outfit always, Log log)
    {
        try
        {
            if (status.Save?.ContainsSaveEntity(InventorySaver.UsualGuid) != true) return [always];
            var record = FieldJsonSerializer.Plain.Deserialize<InventorySaveData>(status.Save.GetSaveEntityData(InventorySaver.UsualGuid));
            var owned = (record?.Items ?? []).Where(saved => saved.Amount > 0 && items.ContainsItem(saved.Item))
                .OrderBy(saved => saved.Position.Y).ThenBy(saved => saved.Position.X)
                .Select(saved => items.GetItem(saved.Item)).OfType<Outfit>();
            return [.. owned.Append(always).Distinct()];
        }
        catch (Exception exception)
        {
            log.Error(exception, "What the child can wear in a match could not be read from its progress");
            return [always];
        }
    }
}
