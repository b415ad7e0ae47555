namespace Pawnhollow.Shelf;

/// <summary>Tries out routines that hand values to each other. The log shows what they do.</summary>
public sealed class ScTest : Component
{
    /// <summary>Counts in squares, and stops at the first one above 4.</summary>
    public async Task Prout()
    {
        Game.Log.Info("START");
        for (var i = 0; i < 5; i++)
        {
            var square = await Truc(i);
            Game.Log.Info($"{square}");
            if (square <= 4) continue;
            Game.Log.Info("FINISH");
            break;
        }
        Game.Log.Info("END");
    }

    private static async Task<int> Truc(int i)
    {
        await Seconds(0.5);
        return i * i;
    }
}
