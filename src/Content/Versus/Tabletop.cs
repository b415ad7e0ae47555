using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// All that lies round the board of a match. In a window between 16:9 and 4:3, where there is less room, it becomes smaller, and the board
/// with it.
/// </summary>
internal sealed class Tabletop() : Group("Tabletop")
{
    /// <summary>How wide a wide window has to be for all of it, in canvas units.</summary>
    private const float Needs = 1220;

    /// <summary>How large everything is in this window, beside the one for which it was laid out.</summary>
    public static float SizeIn(Display window) => window.Shape == ScreenShape.Wide ? Math.Min(1, window.CanvasSize.X / Needs) : 1;

    protected override void OnCreated() => Fit();

    protected override void LateUpdate() => Fit();

    /// <summary>
    /// Makes everything as large as the window allows. Also when it is smaller, it still reaches to the edges of the window.
    /// </summary>
    private void Fit()
    {
        var size = SizeIn(Game.Display);
        var beyond = Canvas!.Size * (1 - 1 / size) / 2;
        if (GameObject.Scale.X == size && OffsetMin == beyond) return;
        GameObject.Scale = new Vector2(size);
        this.Fill(beyond.X, beyond.Y, beyond.X, beyond.Y);
    }
}
