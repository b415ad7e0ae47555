using System.Numerics;

namespace Pawnhollow.Framework;

/// <summary>A piece that sits on the edge of a frame or stands beside a page and looks on. Its feet are where it is placed.</summary>
public sealed class SittingPiece : Element
{
    /// <summary>A piece on a board is drawn so much smaller than its drawing.</summary>
    private const float SizeOnBoards = 0.45f;

    /// <param name="kind">Such as "queen".</param>
    /// <param name="size">How large it is beside its drawing.</param>
    public SittingPiece(string kind, float size) : base(kind)
    {
        Pivot = Anchor.Bottom;
        Touchable = false;
        Thing.InRealTime = true;
        this.Sized(0, 0);
        Add(new Thing("Body", new Puppet($"pieces/{kind}"), new Animator(new AnimatorState("Idle", "idle")), new Blinking())
        {
            Scale = new Vector2(Units.PixelsPerUnit * size / SizeOnBoards),
        });
    }
}
