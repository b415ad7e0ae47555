namespace Pawnhollow.Shelf;

/// <summary>Tests routines that return values to each other, and logs the steps.</summary>
public sealed class ScTest : Component
{
    /// <summary>Logs square numbers and stops after the first one above 4.</summary>
    public async Task LogSquares()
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
