using System.Numerics;

namespace Pawnhollow;

/// <summary>
/// Moves a piece by the clips of its puppet. Its object is the body of the piece, which it carries from square to square while
/// the feet are in the air.
/// </summary>
public sealed class ChessPieceAnimator : BoardPieceAnimator
{
    /// <summary>A piece that takes another one is drawn in front of all boards, and a little less so until it has settled.</summary>
    private const int AttackOrder = 60;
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

    private Action? onStomp;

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

    /// <summary>The clip of what it does when it has a moment: it waves, curtsies, chews... None has no such habit.</summary>
    public string? IdleClip { get; init; }

    /// <summary>Whether it only stands there, breathes and blinks.</summary>
    public bool IsResting => Mood == Mood.Calm && animator.State == "Idle";

    private GameObject Piece => GameObject.Parent ?? GameObject;

    /// <summary>What every piece can do, each in its own way.</summary>
    public static Animator States() => new(
        new("Idle", "idle"),
        new("Mate", "checkmate") { While = "Mate" },
        new("Check", "check") { While = "Check" },
        new("Threatening", "threaten") { While = "Threatening" },
        new("Afraid", "afraid") { While = "Afraid" },
        new("Happy", "happy") { While = "Happy" },
        new("Sad", "sad") { While = "Sad" },
        new("Move", "walk") { SpeedBy = "Speed", Then = "Idle" },
        new("Atk", "attack") { SpeedBy = "Speed", Then = "Stomp" },
        new("Stomp", "stomp") { Then = "Idle" },
        new("Caught", "caught"),
        new("Leave", "hop-off"));

    public override async Task Move(Vector2 from, Vector2 to, float speed = 1)
    {
        LookAlong(to - from);
        animator.Set("Speed", speed);
        await Carry("Move", from, to);
    }

    public override async Task Attack(Vector2 from, Vector2 to, BoardPiece target, float speed = 1)
    {
        LookAlong(to - from);
        Mood = Mood == Mood.Check ? Mood.Calm : Mood;
        // The other way round than it comes, so that the taken one slips out where there is room.
        target.Animator?.LookAt(from);
        var body = Piece.Find<BoardObjectRenderer>();
        body?.Raise(AttackOrder);
        var start = LastSquareBefore(from, to);
        if (start != from) await Move(from, start, speed);
        Routine? givingWay = null;
        if (!target.IsFriend) onStomp = () => givingWay = Squash(target);
        animator.Set("Speed", speed);
        await Carry("Atk", start, to);
        SendEvent("stomp");
        if (givingWay is not null) await givingWay.Completed();
        body?.Raise(AfterAttackOrder);
        _ = Run(() => Settle(body));
    }

    /// <summary>Called by the clips at their moments. A caller that waits for "stomp" hears of it once.</summary>
    public void SendEvent(string name)
    {
        if (name != "stomp") return;
        var waiting = onStomp;
        onStomp = null;
        waiting?.Invoke();
    }

    public override async Task GiveWay(BoardPiece piece)
    {
        await animator.Play("Caught");
        CapturedPieceAnimation.Begin(piece, GameObject);
        piece.GameObject.Scale = new Vector2(1, 0);
        animator.JumpTo("Idle");
    }

    public Task ShowHabit() => IdleClip is null ? Task.CompletedTask : animator.Play(IdleClip);

    public override void LookAt(Vector2 place) => LookAlong(place - Piece.WorldPosition);

    protected override void OnCreated()
    {
        if (Flags.TryGetValue(Mood, out var flag)) animator.Set(flag, true);
    }

    private static Routine Squash(BoardPiece target) =>
        target.Run(() => target.Animator is { } animator ? animator.GiveWay(target) : Task.CompletedTask);

    /// <summary>
    /// From further away a piece first comes up to the square before its target. Leaps that follow no line are made at once.
    /// </summary>
    private static Vector2 LastSquareBefore(Vector2 from, Vector2 to)
    {
        var way = Cell.At(to) - Cell.At(from);
        return way is { IsStraight: true, Steps: > 1 } ? to - (to - from) / way.Steps : from;
    }

    /// <summary>
    /// Plays a clip that leads the piece to another place, however many squares away. Ends when the piece lands: the caller does not wait until
    /// it has settled.
    /// </summary>
    private async Task Carry(string state, Vector2 from, Vector2 to)
    {
        var piece = Piece;
        var squares = Math.Max(1, (Cell.At(to) - Cell.At(from)).Steps);
        var hasLanded = false;
        var clip = animator.Travel(state, squares, share =>
        {
            if (hasLanded) return;
            piece.WorldPosition = Vector2.Lerp(from, to, share);
            hasLanded = share >= 1;
        });
        await Until(() => hasLanded || clip.IsCompleted);
        hasLanded = true;
        piece.WorldPosition = to;
    }

    /// <summary>Back among the others, when it has landed on its feet.</summary>
    private async Task Settle(BoardObjectRenderer? body)
    {
        await Until(() => animator.State is not ("Atk" or "Stomp"));
        body?.Raise(null);
    }

    /// <summary>Looks where it goes. Each kind has its own way of standing when that is neither left nor right.</summary>
    private void LookAlong(Vector2 way)
    {
        foreach (var puppet in GameObject.AllBelow<Puppet>(includeInactive: true))
        {
            puppet.LooksLeft = puppet.Drawing switch
            {
                "pieces/knight" => way.X <= 0,
                "pieces/rook" => way.X < 0 && way.Y >= 0,
                _ => way.X < 0 || way.X == 0 && way.Y < 0,
            };
        }
    }
}
