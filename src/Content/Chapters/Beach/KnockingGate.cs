using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// Stays shut for now. Who stands before it can knock, and once the rabbit is behind it, it knocks back, as often.
/// </summary>
public sealed class KnockingGate : Component
{
    /// <summary>Seconds after the last knock until the answer comes.</summary>
    private const double Pause = 0.8;
    private const double BetweenKnocks = 0.22;

    /// <summary>How often the rabbit knocks when the king comes for the first time.</summary>
    private const int Greeting = 2;
    private const int MostKnocks = 12;

    private readonly TouchArea touch = new(Area.Box(1.2f, 1.6f, new(0, 0.5f)));

    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private readonly PlayScreen? screen = null;
    [Child] private readonly Animator animator = null!;

    private Routine? answer;
    private int knocks;

    /// <summary>Whether the king has been here and was greeted by the rabbit: the end of the way, which is celebrated once.</summary>
    [Stored("isReached")] public bool IsReached { get; private set; }

    /// <summary>The hunt at whose end the rabbit runs home.</summary>
    public BattleRuler? Hunt { get; set; }

    /// <summary>The rabbit behind the gate.</summary>
    public required Thing Friend { get; init; }

    private bool IsFriendThere => Friend.Active;

    protected override void Created()
    {
        Thing.Add(touch);
        Friend.Active = false;
        touch.Pressed += _ => Knock();
    }

    protected override void Step()
    {
        var way = players.Player.Alive() is { } king ? king.BoardPiece.Cell - Cell.At(Thing.WorldPosition) : new Cell(9, 9);
        touch.Enabled = Math.Max(Math.Abs(way.X), Math.Abs(way.Y)) == 1;
        if (IsFriendThere || Hunt is not { IsWon: true } || !touch.Enabled) return;
        Friend.Active = true;
        _ = Run(Welcome);
    }

    private async Task Welcome()
    {
        await Tween(0.35, Ease.BackOut, t => Friend.Scale = new Vector2(0.6f, 0.6f * t));
        if (IsReached) return;
        await KnockBack(Greeting);
        IsReached = true;
        screen?.CelebrateEnd();
    }

    private void Knock()
    {
        knocks = Math.Min(knocks + 1, MostKnocks);
        _ = animator.Play("knock");
        answer?.Stop();
        answer = Run(Answer);
    }

    private async Task Answer()
    {
        await Seconds(Pause);
        var count = knocks;
        knocks = 0;
        if (IsFriendThere) await KnockBack(count);
    }

    private async Task KnockBack(int count)
    {
        for (var i = 0; i < count; i++)
        {
            Game.Sounds.PlayAt(Thing.WorldPosition, "knock-back");
            var place = Friend.Position;
            await Tween(BetweenKnocks, t => Friend.Position = place + new Vector2(0, 0.3f * t * (1 - t)));
        }
        Game.Sounds.PlayAt(Thing.WorldPosition, "hum-rabbit");
    }
}
