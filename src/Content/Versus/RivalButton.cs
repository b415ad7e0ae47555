using System.Numerics;
using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>A step of the ladder with a rival on it. The whole rival can be touched, not only the step.</summary>
internal sealed class RivalButton : Control
{
    private const float FigureSize = 0.38f;

    /// <summary>How far the rival stands behind the edge of its step, and how far it sinks when pressed.</summary>
    private const float Behind = 12;
    private const float Depth = 6;

    private readonly float height;
    private readonly Action chosen;
    private readonly GameObject figure;

    public RivalButton(Challenger rival, float height, Action chosen) : base(rival.Name)
    {
        (this.height, this.chosen, Rival) = (height, chosen, rival);
        figure = rival.ItemTemplate!();
        figure.Scale = Puppet.ScaleOnScreen(FigureSize);
        Add(figure);
    }

    public Challenger Rival { get; }

    public bool IsChosen { get; set; }

    protected override bool IsRecordable => true;

    protected override void OnActivated() => chosen();

    protected override void LateUpdate()
    {
        base.LateUpdate();
        figure.Position = new Vector2(Width / 2, height - Behind - Depth * PressDepth) - Pivot * Size;
    }

    protected override void Draw(SKCanvas canvas, SKRect box, float opacity)
    {
        var look = IsChosen ? "interface/match#step-chosen" : "interface/match#step";
        DrawBackground(canvas, box with { Top = box.Bottom - height }, look, opacity);
    }
}
