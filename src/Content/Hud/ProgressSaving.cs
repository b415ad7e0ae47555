using Pawnhollow.Core;

namespace Pawnhollow.Content;

/// <summary>Saves the player's progress on the boards of a scene and restores it the next time.</summary>
public static class ProgressSaving
{
    /// <summary>Binds the save system and returns its object, which the scene must add.</summary>
    public static GameObject Install(Container services)
    {
        var content = services.Get<Catalogue>();
        var system = new SaveSystem();
        services.Bind(system);
        services.Bind<SaveSerializer>().As<ISaveSerializer>();
        services.Bind(new SaveSystemSettings
        {
            AutoSavePolicy = AutoSavePolicy.OnDestroy | AutoSavePolicy.OnApplicationPause | AutoSavePolicy.OnApplicationQuit,
        });
        return new GameObject("Progress",
            system,
            new SaveAutoSystem(),
            new ProfilePlayTimeUpdater(),
            new ProgressionSaver
            {
                Coins = content.Get<Item>("coin"),
                Crowns = content.Get<Item>("crown"),
                Cards = content.Get<ItemType>(ItemDefinitions.Cards),
                Outfits = content.Get<ItemType>(ItemDefinitions.Outfits),
                ChessPieces = content.Get<ItemType>(ItemDefinitions.Pieces),
                Collectables = content.Get<ItemType>(ItemDefinitions.Collectables),
            });
    }
}
