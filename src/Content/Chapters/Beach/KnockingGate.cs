using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// The last gate of the beach. The rabbit behind it answers as many knocks as the player makes; then the gate opens, also if the player
/// does not knock.
/// </summary>
[Stored("KnockingGate")]
public sealed class KnockingGate : ChapterExitGate
{
    /// <summary>Seconds from the last knock to the answer.</summary>
    private const double Pause = 0.8;
    private const double BetweenKnocks = 0.22;

    /// <summary>Seconds for which the rabbit waits for a knock after its greeting.</summary>
    private const double Timeout = 3;

    /// <summary>Number of knocks with which the rabbit greets the player's piece.</summary>
    private const int Greeting = 2;
    private const int MaxKnocks = 12;

    private readonly TouchArea touch = new(Area.Box(1.2f, 1.6f, new(0, 0.5f)));

    private Routine? answer;

    /// <summary>The rabbit's knocks in reply to the player's.</summary>
    private Routine? reply;
    private Vector2 friendPosition;
    private int knocks;

    /// <summary>The hunt after which the rabbit runs home.</summary>
    public BattleRuler? Hunt { get; set; }

    /// <summary>The rabbit behind the gate.</summary>
    public required GameObject Friend { get; init; }

    private bool IsFriendThere => Friend.Active;

    protected override void OnCreated()
    {
        GameObject.Add(touch);
        Friend.Active = false;
        friendPosition = Friend.Position;
        touch.Pressed += _ => Knock();
    }

    protected override void Update()
    {
        touch.Enabled = !IsOpen && Visitor is not null;
        // The rabbit runs ahead when the player's piece comes through.
        if (IsOpen && Visitor is { } king && Vector2.Distance(king.GameObject.WorldPosition, GameObject.WorldPosition) < 0.8f) Friend.Scale = default;
        if (IsFriendThere || Hunt is not { IsWon: true } || Visitor is null) return;
        Friend.Active = true;
        _ = Run(GreetPlayer);
    }

    private async Task GreetPlayer()
    {
        await Tween(0.35, Ease.BackOut, t => Friend.Scale = new Vector2(0.6f, 0.6f * t));
        if (IsReached) return;
        await KnockBack(Greeting);
        Celebrate();
        answer = Run(async () =>
        {
            await Seconds(Timeout);
            await Open();
        });
    }

    /// <summary>Ignores the knock if the rabbit is replying or the gate is opening. Otherwise, steady knocks would keep the gate closed.</summary>
    private void Knock()
    {
        if (knocks == MaxKnocks || reply is { IsRunning: true } || Animator.State == "Opening") return;
        knocks++;
        _ = Animator.Play("Knock");
        answer?.Stop();
        answer = Run(Answer);
    }

    private async Task Answer()
    {
        await Seconds(Pause);
        var count = knocks;
        knocks = 0;
        if (!IsFriendThere) return;
        reply = Run(() => KnockBack(count));
        await reply;
        if (IsReached) await Open();
    }

    private async Task KnockBack(int count)
    {
        for (var i = 0; i < count; i++)
        {
            Game.Sounds.PlayAt(GameObject.WorldPosition, "knock-back");
            // Start from the fixed position, because a knock of the player may have interrupted a hop.
            await Tween(BetweenKnocks, t => Friend.Position = friendPosition + new Vector2(0, 0.3f * t * (1 - t)));
        }
        Game.Sounds.PlayAt(GameObject.WorldPosition, "hum-rabbit");
    }
}
