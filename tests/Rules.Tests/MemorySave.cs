using Pawnhollow.Core;

namespace Pawnhollow.Tests;

/// <summary>Keeps the save of a game from one scene to the next.</summary>
internal sealed class MemorySave : ISaveSerializer
{
    private Save save = new();

    /// <summary>Gives the game a save system that outlives its scenes.</summary>
    public static void Install(Game game)
    {
        var saves = new SaveSystem();
        game.Services.Bind<ISaveSerializer>().From(new MemorySave());
        game.Services.Bind(saves);
        game.Scenes.Home.Add(new Thing("Saves", saves));
    }

    public void Serialize(Save what) => save = what;

    public Save Deserialize() => save;
}
