namespace Pawnhollow.Engine;

/// <summary>How far a part of a puppet is from its place at rest, about its pin: moved, turned with the clock, sized.</summary>
internal struct PartPose
{
    public static readonly PartPose Rest = new() { Width = 1, Height = 1, Opacity = float.NaN };

    public float X;
    public float Y;
    public float Turn;
    public float Width;
    public float Height;

    /// <summary>Not a number until a clip has set it.</summary>
    public float Opacity;
}
