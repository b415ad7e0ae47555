namespace Pawnhollow.Galleries;

/// <summary>Moves waves sideways, each with its own phase.</summary>
public sealed class Drift(float beat) : Component
{
    /// <summary>Distance by which the waves move to each side, in pixels of the picture.</summary>
    private const float Width = 6;
    private const float Duration = 5;

    [Self] private readonly Pattern pattern = null!;

    protected override void Update() => pattern.Offset = pattern.Offset with
    {
        X = Width * MathF.Sin((float)Game.Clock.Time / Duration * MathF.Tau + beat * 2)
            / (pattern.Repeat ?? pattern.Picture.Bounds.Size).Width,
    };
}
