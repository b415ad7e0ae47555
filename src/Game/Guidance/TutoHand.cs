using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// The hand that shows a child what to touch. Whoever leads it awaits each of its movements; its fingertip is the place of its object.
/// </summary>
public sealed class TutoHand : Component
{
    /// <summary>Between two poses of a tap.</summary>
    private const double BetweenPoses = 0.1;

    [Self] private readonly Sprite spriteRenderer = null!;

    private Routine? growth;

    public required string HandIdle { get; init; }

    public required string HandFingerUp { get; init; }

    public required string HandFingerDown { get; init; }

    /// <summary>Lets it appear or vanish.</summary>
    public Task Show(bool value, double duration, CancellationToken token = default) =>
        spriteRenderer.Fade(value ? 1 : 0, duration, Ease.QuadIn, token: token);

    public void Hide() => spriteRenderer.Opacity = 0;

    /// <summary>Lifts the finger, taps and rests.</summary>
    public async Task Click(CancellationToken token = default)
    {
        foreach (var pose in new[] { HandFingerUp, HandFingerDown, HandIdle })
        {
            await Seconds(BetweenPoses, token);
            Take(pose);
        }
    }

    /// <summary>Glides to a point of the world, or of its parent.</summary>
    public Task MoveTo(Vector2 to, double duration, Ease ease = Ease.Linear, bool localPos = false, CancellationToken token = default) =>
        localPos ? Thing.Move(to, duration, ease, token: token) : Thing.MoveInWorld(to, duration, ease, token: token);

    /// <inheritdoc cref="MoveTo"/>
    public Task MoveFromTo(Vector2 from, Vector2 to, double duration, Ease ease = Ease.Linear, bool localPos = false,
        CancellationToken token = default) =>
        localPos ? Thing.Move(to, duration, ease, from, token) : Thing.MoveInWorld(to, duration, ease, from, token);

    /// <summary>Grows or shrinks, from its present size if no other is given. A new one ends the one before.</summary>
    public async Task Scale(float to, double duration, Ease ease = Ease.Linear, float? from = null)
    {
        growth?.Stop();
        growth = Run(() => Thing.Scale(to, duration, ease, from));
        await growth.EvenIfStopped();
    }

    /// <summary>Back to the size and the pose of rest, at once.</summary>
    public void Reset(float size = 1)
    {
        growth?.Stop();
        Thing.Scale = new Vector2(size);
        Take(HandIdle);
    }

    private void Take(string pose) => spriteRenderer.Picture = Game.Content.Get<Picture>(pose);
}
