namespace Pawnhollow.Engine;

/// <summary>Animation curves for one part of a puppet.</summary>
internal sealed record PartTrack(string Part)
{
    public KeyframeCurve? X { get; init; }
    public KeyframeCurve? Y { get; init; }
    public KeyframeCurve? Turn { get; init; }
    public KeyframeCurve? Width { get; init; }
    public KeyframeCurve? Height { get; init; }
    public KeyframeCurve? Opacity { get; init; }

    /// <summary>Adds the curves to the pose, because several clips can play at once.</summary>
    public void AddTo(ref PartPose pose, float time, float lift)
    {
        if (X is not null) pose.X += X.At(time);
        if (Y is not null) pose.Y += Y.At(time) * lift;
        if (Turn is not null) pose.Turn += Turn.At(time);
        if (Width is not null) pose.Width *= Width.At(time);
        if (Height is not null) pose.Height *= Height.At(time);
        if (Opacity is not null) pose.Opacity = Opacity.At(time);
    }
}
