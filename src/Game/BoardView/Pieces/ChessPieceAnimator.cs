using System.Numerics;

namespace Pawnhollow;

/// <summary>Moves a chess piece by the clips of its puppet.</summary>
public sealed class ChessPieceAnimator : BoardPieceAnimator
{
    private static readonly Dictionary<Mood, string> Flags = new()
    {
        [Mood.Happy] = "Happy",
        [Mood.Sad] = "Sad",
        [Mood.Angry] = "Threatening",
        [Mood.Check] = "Check",
        [Mood.CheckMate] = "Mate",
    };

    [Self] private readonly Animator animator = null!;
    [Self] private readonly Puppet puppet = null!;

    /// <summary>The states of every chess piece.</summary>
    public static Animator States() => new(
        new("Idle", "idle"),
        new("Happy", "happy") { While = "Happy" },
        new("Sad", "sad") { While = "Sad" },
        new("Threatening", "threaten") { While = "Threatening" },
        new("Check", "check") { While = "Check" },
        new("Mate", "checkmate") { While = "Mate" },
        new("Walk", "walk") { Then = "Idle" },
        new("Attack", "attack") { Then = "Idle" });

    public override Mood Mood
    {
        get;
        set
        {
            if (field == value) return;
            if (Flags.TryGetValue(field, out var before)) animator.Set(before, false);
            field = value;
            if (Flags.TryGetValue(value, out var now)) animator.Set(now, true);
        }
    }

    public override async Task Move(Vector2 from, Vector2 to, float speed = 1)
    {
        Face(to - from);
        var piece = Thing.Parent!;
        var way = Cell.At(to) - Cell.At(from);
        await animator.Travel("Walk", Math.Max(1, Math.Max(Math.Abs(way.X), Math.Abs(way.Y))), share => piece.WorldPosition = Vector2.Lerp(from, to, share));
        piece.WorldPosition = to;
    }

    public override Task Attack(Vector2 from, Vector2 to, BoardPiece target, float speed = 1) => Move(from, to, speed);

    /// <summary>Looks where it goes; straight up and down it stays as it was.</summary>
    private void Face(Vector2 way)
    {
        if (MathF.Abs(way.X) > 0.01f) puppet.LooksLeft = way.X < 0;
    }
}
