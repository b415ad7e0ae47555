using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>A night rook that looks along its lines. Whoever stops in its light hears the fog horn and has to go back.</summary>
public sealed class Lighthouse : Component, ICatcher
{
    private const double TimeToUnderstand = 0.9;

    [Self] private readonly BoardPieceInteractor touch = null!;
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

    protected override void Created() => touch.Eaten += _ =>
    {
        Thing.Scene.Add(new Thing("Stars", new StarryMoment()));
        return Task.CompletedTask;
    };
}
