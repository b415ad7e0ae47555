namespace Pawnhollow;

/// <summary>An arrow with a glow, in front of everybody on the boards. Its tip is the place of the object.</summary>
public sealed class BoardBeaconRenderer : BeaconRenderer
{
    private const int InFront = 100;

    [Self] private readonly BoardObjectRenderer boardObjectRenderer = null!;

    /// <summary>The arrow and its glow, which turn together. They were drawn pointing down.</summary>
    public required GameObject Root { get; init; }

    /// <summary>In degrees, for arrows that were drawn otherwise.</summary>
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
}
