using System.Numerics;

namespace Pawnhollow.Shelf;

/// <summary>
/// Moves elements in a circle through their original positions while it is active. Each element also takes the size of its new position.
/// </summary>
public sealed class Spinner(params IReadOnlyList<Element> items) : Component
{
    private (Vector2 Min, Vector2 Max)[] slots = [];
    private int iteration;

    /// <summary>Duration of a step, in seconds.</summary>
    public double Duration { get; init; } = 0.5;

    /// <summary>Pause after each step, in seconds.</summary>
    public double Pause { get; init; } = 0.1;

    public Ease Ease { get; init; } = Ease.QuadInOut;

    /// <summary>If false, makes one step each time it is activated.</summary>
    public bool Loop { get; init; } = true;

    protected override void OnCreated() => slots = [.. items.Select(item => (item.AnchorMin, item.AnchorMax))];

    protected override void OnEnabled() => _ = Run(Play);

    protected override void OnDisabled() => StopRoutines();

    private async Task Play()
    {
        do
        {
            iteration = (iteration + 1) % items.Count;
            var from = items.Select(item => (item.AnchorMin, item.AnchorMax)).ToArray();
            await RealTween(Duration, Ease, t => Move(from, Math.Clamp(t, 0, 1)));
            await RealSeconds(Pause);
        }
        while (Loop);
    }

    private void Move((Vector2 Min, Vector2 Max)[] from, float t)
    {
        for (var i = 0; i < items.Count; i++)
        {
            var to = slots[(i + iteration) % items.Count];
            items[i].AnchorMin = Vector2.Lerp(from[i].Min, to.Min, t);
            items[i].AnchorMax = Vector2.Lerp(from[i].Max, to.Max, t);
        }
    }
}
