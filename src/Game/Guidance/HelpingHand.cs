using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Brings the hand when a child has touched nothing for a while: it glides to what could be touched next, taps there and leaves. A
/// touch sends it away at once.
/// </summary>
/// <param name="hand">The hand itself.</param>
/// <param name="find">Where in the world something is to be touched, if anywhere.</param>
public sealed class HelpingHand(TutoHand hand, Func<Vector2?> find) : Component
{
    private const double FadeInTime = 0.4;
    private const double GlideTime = 0.6;
    private const double FadeOutTime = 0.3;

    /// <summary>How far the fingertip stays from the middle of what it shows, and from where it glides there.</summary>
    private const float Beside = 0.25f;
    private const float Away = 1.2f;

    /// <summary>The finger points up to one side, so that the hand lies below and beside, in degrees from upright.</summary>
    private const float Lean = 58;

    private static readonly Vector2 AboveCrown = new(0, 0.3f);

    [Inject(Optional = true)] private readonly PlayerPieceSystem? players = null;

    private double touched;

    /// <summary>Seconds without a touch after which it comes.</summary>
    public double Patience { get; init; } = 8;

    /// <summary>From one time to the next.</summary>
    public double Pause { get; init; } = 4;

    protected override void SwitchedOn()
    {
        touched = Game.Clock.Time;
        hand.Hide();
        _ = Run(Help);
    }

    protected override void Step()
    {
        if (Game.Input.TouchesBegan == 0 && !Game.Input.Touches.Any()) return;
        touched = Game.Clock.Time;
        StopRoutines();
        hand.Reset(hand.Thing.Scale.X);
        _ = hand.Show(false, 0.1);
        _ = Run(Help);
    }

    private async Task Help()
    {
        await Until(() => Game.Clock.Time - touched >= Patience);
        while (true)
        {
            if (find() is { } target)
            {
                var place = IsBehindPlayer(target) ? target + AboveCrown : target;
                var turn = Side(place) * (IsAtBottom(place) ? 180 - Lean : Lean);
                var towards = Vector2.Transform(new Vector2(0, -1), Matrix3x2.CreateRotation(turn * MathF.PI / 180));
                hand.Thing.Turn = turn;
                hand.Thing.WorldPosition = place + towards * Away;
                await hand.Show(true, FadeInTime);
                await hand.MoveTo(place + towards * Beside, GlideTime, Ease.QuadInOut);
                await hand.Click();
                await hand.Show(false, FadeOutTime);
            }
            await Seconds(Pause);
        }
    }

    /// <summary>The child's piece hides half of the square behind it, and the hand would seem to mean its crown.</summary>
    private bool IsBehindPlayer(Vector2 place) =>
        players?.Player.Alive()?.Thing.WorldPosition is { } player && Cell.At(place) == Cell.At(player) + new Cell(0, 1);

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
        return players?.Player.Alive()?.Thing.WorldPosition.X > place.X + 0.1f ? -1 : 1;
    }
}
