namespace Pawnhollow.Shelf;

/// <summary>Sample for developers: a routine that awaits the results of another one. The log shows each step.</summary>
public sealed class ScTest : Component
{
    /// <summary>Gets square numbers from another routine and logs them, up to the first one above 4.</summary>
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
