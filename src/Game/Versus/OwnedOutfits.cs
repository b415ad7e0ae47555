namespace Pawnhollow;

/// <summary>Reads the player's outfits from the save, for scenes without an <see cref="InventorySystem"/>.</summary>
public static class OwnedOutfits
{
    /// <summary>The owned outfits in the order of the bag, always including <paramref name="always"/>.</summary>
    public static IReadOnlyList<Outfit> Of(IReadOnlyProfileStatus status, ItemDataBase items, Outfit always, Log log)
    {
        try
        {
            if (status.Save?.ContainsSaveEntity(InventorySaver.UsualGuid) != true) return [always];
            var record = FieldJsonSerializer.Untyped.Deserialize<InventorySaveData>(status.Save.GetSaveEntityData(InventorySaver.UsualGuid));
            var owned = (record?.Items ?? []).Where(saved => saved.Amount > 0 && items.ContainsItem(saved.Item))
                .OrderBy(saved => saved.Position.Y).ThenBy(saved => saved.Position.X)
                .Select(saved => items.GetItem(saved.Item)).OfType<Outfit>();
            return [.. owned.Append(always).Distinct()];
        }
        catch (Exception exception)
        {
            log.Error(exception, "The outfits could not be read from the save. Only the default outfit is available");
            return [always];
        }
    }
}
