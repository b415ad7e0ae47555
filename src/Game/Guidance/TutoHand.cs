using System.Numerics;

namespace Pawnhollow;

/// <summary>The hand that shows what to touch. The position of its object is the fingertip.</summary>
public sealed class TutoHand : Component
{
    /// <summary>Time between two poses of a tap, in seconds.</summary>
    private const double PoseTime = 0.1;

    /// <summary>Distance from the fingertip to the centre of its target, in units.</summary>
    private const float TipDistance = 0.25f;

    /// <summary>Distance from the centre of the target to the point from which the fingertip approaches, in units.</summary>
    private const float ApproachDistance = 1.2f;

    /// <summary>Tilt in degrees from upright: the finger points up and sideways, so that the hand is below and beside the target.</summary>
    private const float Tilt = 58;

    /// <summary>Tilt when the hand comes from above. Smaller, so that the hand does not hide neighbouring slots of the piece bar.</summary>
    private const float TiltFromAbove = 14;

    /// <summary>Offset from the centre of a cell to the part that is visible above a piece in front of it.</summary>
    private static readonly Vector2 AboveCrown = new(0, 0.3f);

    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;
    [Self] private readonly Sprite spriteRenderer = null!;

    private Routine? scaling;

    /// <summary>Name of the picture of the idle hand.</summary>
    public string HandIdle { get; init; } = "markers/hand";

    public string HandFingerUp { get; init; } = "markers/hand-up";

    public string HandFingerDown { get; init; } = "markers/hand-down";

    /// <summary>Fades the hand in or out.</summary>
    public Task Show(bool value, double duration) => spriteRenderer.Fade(value ? 1 : 0, duration, Ease.QuadIn);

    public void Hide() => spriteRenderer.Opacity = 0;

    /// <summary>
    /// Returns the place to point at for a move to a cell. The piece hides the lower half of the cell behind it, so the hand would seem to
    /// point at its crown.
    /// </summary>
    public static Vector2 PlaceOn(Cell target, Cell piece) => target == piece + new Cell(0, 1) ? target.Centre + AboveCrown : target.Centre;

    /// <summary>
    /// Rotates the hand so that it hides neither the place nor the player's piece. Returns the start and the end of its approach for the
    /// fingertip.
    /// </summary>
    public (Vector2 From, Vector2 To) Aim(Vector2 place)
    {
        GameObject.Rotation = Side(place) * (IsAtBottom(place) ? 180 - TiltFromAbove : Tilt);
        var towards = Vector2.Transform(new Vector2(0, -1), Matrix3x2.CreateRotation(GameObject.Rotation * MathF.PI / 180));
        return (place + towards * ApproachDistance, place + towards * TipDistance);
    }

    /// <summary>Plays one tap.</summary>
    public async Task Click()
    {
        foreach (var pose in new[] { HandFingerUp, HandFingerDown, HandIdle })
        {
            await Seconds(PoseTime);
            SetPose(pose);
        }
    }

    /// <summary>Animates the scale, by default from the current one. Cancels the previous scale animation.</summary>
    public async Task Scale(float to, double duration, Ease ease = Ease.Linear, float? from = null)
    {
        scaling?.Stop();
        scaling = Run(() => GameObject.Scale(to, duration, ease, from));
        await scaling.Completed();
    }

    /// <summary>Restores the normal scale and the idle pose at once.</summary>
    public void Reset()
    {
        scaling?.Stop();
        GameObject.Scale = Vector2.One;
        SetPose(HandIdle);
    }

    private void SetPose(string pose) => spriteRenderer.Picture = Game.Content.Get<Picture>(pose);

    /// <summary>
    /// Whether there is no room for the hand below the position, as for slots of the piece bar. The hand then comes from above.
    /// </summary>
    private bool IsAtBottom(Vector2 place) => Game.Display.Camera is { View: var view } && place.Y - ApproachDistance < view.Top;

    /// <summary>
    /// 1 if the hand should be to the right of the position, -1 for the left: away from the player's piece, but inside the window.
    /// </summary>
    private int Side(Vector2 place)
    {
        const float Room = 2.2f;
        if (Game.Display.Camera is not { View: var view }) return 1;
        if (place.X + Room > view.Right) return -1;
        // In the piece bar, keep the slots on the left visible.
        if (place.X - Room < view.Left || IsAtBottom(place)) return 1;
        return players?.Player?.GameObject.WorldPosition.X > place.X + 0.1f ? -1 : 1;
    }
}
