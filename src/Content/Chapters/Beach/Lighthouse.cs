using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// A night rook that looks along its lines. Whoever stops in its light hears the fog horn and has to go back. When it is taken, its
/// lamp goes out, and for a moment one sees the stars.
/// </summary>
public sealed class Lighthouse : BoardPieceAnimator, ICatcher
{
    private const double TimeToUnderstand = 0.9;

    [Child] private readonly Animator animator = null!;

    public async Task Catch(BoardPiece caught, Cell from)
    {
        caught.Animator?.LookAt(Thing.WorldPosition);
        caught.Mood = Mood.Check;
        _ = animator.Play("Horn");
        var bubble = new Thing("Bubble", new ChessPieceBubble { Icon = "interface/kit#place-crown", Title = "!" })
        {
            Position = caught.Thing.WorldPosition + new Vector2(0.25f, 0.75f),
        };
        Thing.Scene.Add(bubble);
        await Seconds(TimeToUnderstand);
        bubble.Destroy();
        caught.Mood = Mood.Calm;
        await caught.Walk(from);
    }

    public override async Task GiveWay(BoardPiece piece)
    {
        foreach (var puppet in Thing.AllBelow<Puppet>())
        {
            puppet.Show("glow", false);
            puppet.Show("lamp", false);
            puppet.Show("lamp-off");
        }
        Game.Sounds.PlayAt(Thing.WorldPosition, "lamp-out");
        Thing.Find<LightBeams>()?.Remove();
        Thing.Scene.Add(new Thing("Stars", new StarryMoment()));
        await animator.Play("Caught");
        await base.GiveWay(piece);
    }
}
