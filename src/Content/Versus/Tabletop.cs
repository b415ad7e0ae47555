using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// All that lies round the board of a match. Its places are those for 16:9, 4:3 and 9:16; in a window between them, where there is less
/// room, it becomes smaller, and the board with it.
/// </summary>
internal sealed class Tabletop() : Group("Tabletop")
{
    /// <summary>How wide the window has to be for all of it, in canvas units, and how high an upright one.</summary>
    private const float WideNeeds = 1220;
    private const float SquareNeeds = 960;
    private const float UprightNeeds = 1280;

    /// <summary>How large everything is in this window, beside the one for which it was laid out.</summary>
    public static float SizeIn(Display window) => Math.Min(1, window.Shape switch
    {
        ScreenShape.Wide => window.CanvasSize.X / WideNeeds,
        ScreenShape.Square => window.CanvasSize.X / SquareNeeds,
        _ => window.CanvasSize.Y / UprightNeeds,
    });

    protected override void Created() => Fit();

    protected override void LateStep() => Fit();

    /// <summary>Made smaller, it still reaches to the edges of the window.</summary>
    private void Fit()
    {
        var size = SizeIn(Game.Display);
        var beyond = Canvas!.Size * (1 - 1 / size) / 2;
        if (Thing.Scale.X == size && OffsetMin == beyond) return;
        Thing.Scale = new Vector2(size);
        this.Fill(beyond.X, beyond.Y, beyond.X, beyond.Y);
    }
}
