namespace Pawnhollow.Engine;

/// <summary>Offset of a puppet part from its rest position: movement, clockwise rotation in degrees, and scale around its pin.</summary>
internal struct PartPose
{
    public static readonly PartPose Rest = new() { Width = 1, Height = 1, Opacity = float.NaN };

    public float X;
    public float Y;
    public float Turn;
    public float Width;
    public float Height;

    /// <summary>Opacity; NaN until a clip sets it.</summary>
    public float Opacity;
}
