using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Contains everything around the board of a match. In a wide window with less than <see cref="FullWidth"/>, it shrinks together with the
/// board.
/// </summary>
internal sealed class Tabletop() : Group("Tabletop")
{
    /// <summary>Width that a wide window needs to show everything at full size, in canvas units.</summary>
    private const float FullWidth = 1220;

    /// <summary>Returns the scale of everything in this window; 1 is full size.</summary>
    public static float GetScale(Display window) => window.Shape == ScreenShape.Wide ? Math.Min(1, window.CanvasSize.X / FullWidth) : 1;

    protected override void OnCreated() => Fit();

    protected override void LateUpdate() => Fit();

    /// <summary>
    /// Scales everything to the window. The group itself is enlarged by the same factor, so that it still reaches to the edges of the
    /// window.
    /// </summary>
    private void Fit()
    {
        var size = GetScale(Game.Display);
        var beyond = Canvas!.Size * (1 - 1 / size) / 2;
        if (GameObject.Scale.X == size && OffsetMin == beyond) return;
        GameObject.Scale = new Vector2(size);
        this.Fill(beyond.X, beyond.Y, beyond.X, beyond.Y);
    }
}
