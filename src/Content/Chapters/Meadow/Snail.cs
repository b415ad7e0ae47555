using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Sleeps in front of a pawn that wants to pass. When woken, it peeps out, apologises and crawls into the grass.</summary>
public sealed class Snail : BoardPieceAnimator
{
    private const double CrawlingTime = 2.4;

    private Routine? turning;

    /// <summary>The path to the place where it goes on sleeping.</summary>
    public required IReadOnlyList<Cell> Path { get; init; }

    /// <summary>
    /// Turns over in its sleep, so that the player notices it. Does not start again while it turns, because it would keep the size of that
    /// moment.
    /// </summary>
    public void TurnInSleep()
    {
        Game.Sounds.PlayAt(GameObject.WorldPosition, "snore");
        if (turning is { IsRunning: true } || GameObject.Child("BodyRoot") is not { } body) return;
        var (size, place) = (body.Scale, body.Position);
        turning = Run(async () =>
        {
            await Tween(0.9, t =>
            {
                var swing = MathF.Sin(t * MathF.PI * 4) * (1 - t);
                body.Scale = size * new Vector2(1 - 0.1f * swing, 1 + 0.14f * swing);
            });
            (body.Scale, body.Position) = (size, place);
        });
    }

    public override Task Flatten(BoardPiece piece)
    {
        Game.Sounds.PlayAt(GameObject.WorldPosition, "bubble-pop");
        if (Path.Count > 0) GameObject.Scene.Add(MakeCrawling(piece.GameObject.WorldPosition, Path[0].Centre));
        piece.GameObject.Scale = new(1, 0);
        return Task.CompletedTask;
    }

    /// <summary>Creates the crawling snail beside the piece that has woken it, because that piece is now in its place.</summary>
    private static GameObject MakeCrawling(Vector2 from, Vector2 to)
    {
        var animator = new Animator(new("Idle", "idle"), new("Peep", "peep") { Then = "Walk" }, new("Walk", "walk") { Then = "Walk" });
        var body = BodyFactory.Puppet("meadow/snail", null, animator);
        var snail = new GameObject("Crawling snail", new BoardObjectRenderer()) { body };
        snail.Position = from + new Vector2(-0.45f, -0.1f);
        snail.Add(new Crawling(to));
        return snail;
    }

    private sealed class Crawling(Vector2 to) : Component
    {
        [Child] private readonly Animator animator = null!;

        protected override void OnStarted() => _ = Run(async () =>
        {
            Game.Sounds.PlayAt(GameObject.WorldPosition, "relief");
            await animator.Play("Peep");
            await GameObject.MoveInWorld(to, CrawlingTime, Ease.QuadInOut);
            await GameObject.Scale(to: 0, over: 0.4, Ease.QuadIn);
            GameObject.Destroy();
        });
    }
}
