using System.Numerics;

namespace Pawnhollow;

/// <summary>Draws a beacon as a glowing arrow in front of all pieces. The position of the object is its tip.</summary>
public sealed class BoardBeaconRenderer : BeaconRenderer
{
    private const int InFront = 100;

    [Self] private readonly BoardObjectRenderer boardObjectRenderer = null!;

    /// <summary>The object that is rotated: the arrow and its glow, drawn pointing down.</summary>
    public required GameObject Root { get; init; }

    /// <summary>Angle in degrees to add if the arrow is drawn in another direction.</summary>
    public float RotationalOffset { get; init; }

    public BoardBeaconOrientation Orientation
    {
        get;
        set
        {
            field = value;
            Root.Rotation = RotationalOffset - 45 * (int)value - 180;
        }
    } = BoardBeaconOrientation.South;

    protected override float Alpha
    {
        get => boardObjectRenderer.Alpha;
        set => boardObjectRenderer.Alpha = value;
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        boardObjectRenderer.Raise(InFront);
    }

    /// <summary>Whether the visible arrow covers a point of the world.</summary>
    public bool Covers(Vector2 point)
    {
        var place = Root.ToLocal(point);
        return Visible && MathF.Abs(place.X) < ArrowPlacement.Width / 2 && place.Y is > 0 and < ArrowPlacement.Length;
    }
}
