using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Keeps the save in memory, from one scene to the next.</summary>
internal sealed class InMemorySaveSerializer : ISaveSerializer
{
    private Save save = new();

    /// <summary>Adds a save system that outlives the scenes.</summary>
    public static void Install(Game game)
    {
        var saves = new SaveSystem();
        game.Services.Bind<ISaveSerializer>().From(new InMemorySaveSerializer());
        game.Services.Bind(saves);
        game.Scenes.PersistentScene.Add(new GameObject("Saves", saves));
    }

    public void Serialize(Save what) => save = what;

    public Save Deserialize() => save;
}
