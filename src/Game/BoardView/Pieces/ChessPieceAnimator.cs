using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Animates a piece with the clips of its puppet. It is on the body of the piece, and moves the piece from cell to cell while the clip has
/// its feet in the air.
/// </summary>
public sealed class ChessPieceAnimator : BoardPieceAnimator
{
    /// <summary>Sorting order of a piece that captures another, until it lands: in front of all boards.</summary>
    private const int AttackOrder = 60;

    /// <summary>Sorting order of a piece that has captured another, from its landing until its clips end.</summary>
    private const int AfterAttackOrder = 50;

    private static readonly Dictionary<Mood, string> Flags = new()
    {
        [Mood.Happy] = "Happy",
        [Mood.Sad] = "Sad",
        [Mood.Angry] = "Threatening",
        [Mood.Afraid] = "Afraid",
        [Mood.Check] = "Check",
        [Mood.CheckMate] = "Mate",
    };

    [Self] private readonly Animator animator = null!;

    public override Mood Mood
    {
        get;
        set
        {
            if (field == value) return;
            var before = field;
            field = value;
            if (animator is null) return;
            if (Flags.TryGetValue(before, out var flag)) animator.Set(flag, false);
            if (Flags.TryGetValue(value, out flag)) animator.Set(flag, true);
        }
    }

    /// <summary>Name of the idle gesture, such as waving or chewing; null if the piece has none.</summary>
    public string? IdleClip { get; init; }

    /// <summary>Whether the piece is calm and plays only the idle clip.</summary>
    public bool IsIdle => Mood == Mood.Calm && animator.State == "Idle";

    private GameObject Piece => GameObject.Parent ?? GameObject;

    /// <summary>Creates the animator with the states that all pieces share. Each puppet has its own clips for them.</summary>
    public static Animator States() => new(
        new("Idle", "idle"),
        new("Mate", "checkmate") { While = "Mate" },
        new("Check", "check") { While = "Check" },
        new("Threatening", "threaten") { While = "Threatening" },
        new("Afraid", "afraid") { While = "Afraid" },
        new("Happy", "happy") { While = "Happy" },
        new("Sad", "sad") { While = "Sad" },
        new("Move", "walk") { Then = "Idle" },
        new("Atk", "attack") { Then = "Stomp" },
        new("Stomp", "stomp") { Then = "Idle" },
        new("Caught", "caught"),
        new("Leave", "hop-off"));

    public override async Task Move(Vector2 from, Vector2 to, float speed = 1)
    {
        FaceDirection(to - from);
        await Carry("Move", from, to, speed);
    }

    public override async Task Attack(Vector2 from, Vector2 to, BoardPiece target, float speed = 1)
    {
        FaceDirection(to - from);
        Mood = Mood == Mood.Check ? Mood.Calm : Mood;
        // Turn the captured piece towards the attacker, so that it slips out on the side where there is room.
        target.Animator?.LookAt(from);
        var body = Piece.Find<BoardObjectRenderer>();
        body?.Raise(AttackOrder);
        var start = FindLastCellBefore(from, to);
        if (start != from) await Move(from, start, speed);
        await Carry("Atk", start, to, speed);
        if (!target.IsFriend) await Squash(target).Completed();
        body?.Raise(AfterAttackOrder);
        _ = Run(() => RestoreOrder(body));
    }

    public override async Task Flatten(BoardPiece piece)
    {
        await animator.Play("Caught");
        CapturedPieceAnimation.Begin(piece, GameObject);
        piece.GameObject.Scale = new Vector2(1, 0);
        animator.JumpTo("Idle");
    }

    public Task PlayIdle() => IdleClip is null ? Task.CompletedTask : animator.Play(IdleClip);

    public override void LookAt(Vector2 place) => FaceDirection(place - Piece.WorldPosition);

    protected override void OnCreated()
    {
        if (Flags.TryGetValue(Mood, out var flag)) animator.Set(flag, true);
    }

    private static Routine Squash(BoardPiece target) =>
        target.Run(() => target.Animator is { } animator ? animator.Flatten(target) : Task.CompletedTask);

    /// <summary>
    /// Returns the last cell before the target, to which a piece walks first. Knight's jumps start from where the piece is.
    /// </summary>
    private static Vector2 FindLastCellBefore(Vector2 from, Vector2 to)
    {
        var direction = Cell.At(to) - Cell.At(from);
        return direction is { IsStraight: true, Steps: > 1 } ? to - (to - from) / direction.Steps : from;
    }

    /// <summary>
    /// Plays a clip that moves the piece, over any number of cells. Completes when the piece lands, before the clip ends.
    /// </summary>
    private async Task Carry(string state, Vector2 from, Vector2 to, float speed)
    {
        var piece = Piece;
        var squares = Math.Max(1, (Cell.At(to) - Cell.At(from)).Steps);
        var hasLanded = false;
        var clip = animator.Travel(state, squares, share =>
        {
            if (hasLanded) return;
            piece.WorldPosition = Vector2.Lerp(from, to, share);
            hasLanded = share >= 1;
        }, speed);
        await Until(() => hasLanded || clip.IsCompleted);
        hasLanded = true;
        piece.WorldPosition = to;
    }

    /// <summary>Restores the normal sorting order when the attack clips have ended.</summary>
    private async Task RestoreOrder(BoardObjectRenderer? body)
    {
        await Until(() => animator.State is not ("Atk" or "Stomp"));
        body?.Raise(null);
    }

    /// <summary>
    /// Turns the puppets towards a direction. For moves straight up or down, each kind of piece has its own default side.
    /// </summary>
    private void FaceDirection(Vector2 direction)
    {
        foreach (var puppet in GameObject.AllBelow<Puppet>(includeInactive: true))
        {
            puppet.LooksLeft = puppet.Drawing switch
            {
                "pieces/knight" => direction.X <= 0,
                "pieces/rook" => direction.X < 0 && direction.Y >= 0,
                _ => direction.X < 0 || direction.X == 0 && direction.Y < 0,
            };
        }
    }
}
