using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// The hand that shows a child what to touch. The caller that leads it awaits each of its movements; its fingertip is the place of its object.
/// </summary>
public sealed class TutoHand : Component
{
    /// <summary>Between two poses of a tap.</summary>
    private const double BetweenPoses = 0.1;

    /// <summary>How far the fingertip stays from the middle of what it shows, and from where it glides there.</summary>
    private const float Beside = 0.25f;
    private const float Away = 1.2f;

    /// <summary>The finger points up to one side, so that the hand lies below and beside, in degrees from upright.</summary>
    private const float Lean = 58;

    /// <summary>Where it comes from above, it must not hide those who sit beside.</summary>
    private const float LeanFromAbove = 14;

    private static readonly Vector2 AboveCrown = new(0, 0.3f);

    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;
    [Self] private readonly Sprite spriteRenderer = null!;

    private Routine? growth;

    public required string HandIdle { get; init; }

    public required string HandFingerUp { get; init; }

    public required string HandFingerDown { get; init; }

    /// <summary>Lets it appear or vanish.</summary>
    public Task Show(bool value, double duration, CancellationToken token = default) =>
        spriteRenderer.Fade(value ? 1 : 0, duration, Ease.QuadIn, token: token);

    public void Hide() => spriteRenderer.Opacity = 0;

    /// <summary>
    /// Turns so that it hides neither what it shows nor the child's piece. Returns where its fingertip belongs then, and whence it comes.
    /// </summary>
    public (Vector2 From, Vector2 To) Aim(Vector2 target)
    {
        var place = IsBehindPlayer(target) ? target + AboveCrown : target;
        GameObject.Rotation = Side(place) * (IsAtBottom(place) ? 180 - LeanFromAbove : Lean);
        var towards = Vector2.Transform(new Vector2(0, -1), Matrix3x2.CreateRotation(GameObject.Rotation * MathF.PI / 180));
        return (place + towards * Away, place + towards * Beside);
    }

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
        localPos ? GameObject.Move(to, duration, ease, token: token) : GameObject.MoveInWorld(to, duration, ease, token: token);

    /// <inheritdoc cref="MoveTo"/>
    public Task MoveFromTo(Vector2 from, Vector2 to, double duration, Ease ease = Ease.Linear, bool localPos = false,
        CancellationToken token = default) =>
        localPos ? GameObject.Move(to, duration, ease, from, token) : GameObject.MoveInWorld(to, duration, ease, from, token);

    /// <summary>Grows or shrinks, from its present size if no other is given. A new one ends the one before.</summary>
    public async Task Scale(float to, double duration, Ease ease = Ease.Linear, float? from = null)
    {
        growth?.Stop();
        growth = Run(() => GameObject.Scale(to, duration, ease, from));
        await growth.Completed();
    }

    /// <summary>Back to the size and the pose of rest, at once.</summary>
    public void Reset(float size = 1)
    {
        growth?.Stop();
        GameObject.Scale = new Vector2(size);
        Take(HandIdle);
    }

    private void Take(string pose) => spriteRenderer.Picture = Game.Content.Get<Picture>(pose);

    /// <summary>The child's piece hides half of the square behind it, and the hand would seem to mean its crown.</summary>
    private bool IsBehindPlayer(Vector2 place) =>
        players?.Player.IfAlive()?.GameObject.WorldPosition is { } player && Cell.At(place) == Cell.At(player) + new Cell(0, 1);

    /// <summary>There is no room for the hand below it, such as below a piece in the bar: it comes from above.</summary>
    private bool IsAtBottom(Vector2 place) => Game.Display.Camera is { View: var view } && place.Y - Away < view.Top;

    /// <summary>1 when the hand lies to the right, -1 to the left: away from the child's piece, but not beyond the window.</summary>
    private int Side(Vector2 place)
    {
        const float Room = 2.2f;
        if (Game.Display.Camera is not { View: var view }) return 1;
        if (place.X + Room > view.Right) return -1;
        // Where a child is shown a piece in the bar, the ones before it sit on the left.
        if (place.X - Room < view.Left || IsAtBottom(place)) return 1;
        return players?.Player.IfAlive()?.GameObject.WorldPosition.X > place.X + 0.1f ? -1 : 1;
    }
}
