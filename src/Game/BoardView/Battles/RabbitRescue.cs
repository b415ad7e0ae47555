using System.Numerics;

namespace Pawnhollow;

/// <summary>The end of a hunt: the hurt rabbit is hugged, its bandage flies off, and it gives a heart and runs home.</summary>
public sealed class RabbitRescue : Component
{
    /// <summary>By then the bandage is off. Play goes on before the rabbit has rejoiced to the end.</summary>
    private const double UntilHealed = 1.2;

    /// <summary>How far the rabbit runs before it is out of sight.</summary>
    private static readonly Vector2 Home = new(-7, 0);

    /// <summary>How far it stands beside the middle of its cell while it is hugged.</summary>
    private static readonly Vector2 Beside = new(0.3f, 0);

    [Inject(Optional = true)] private AudioSystem? audio = null;
    [Inject(Optional = true)] private BoardPieceItemSystem? items = null;

    public AudioEvent? AudioEventHug { get; init; }

    /// <summary>Makes the hearts round the rabbit.</summary>
    public Func<GameObject>? RabbitHugExplosion { get; init; }

    /// <summary>Does nothing when it was another piece that was caught.</summary>
    public async Task EndHuntBattle(BattleRuler battle, BattleCamera? camera)
    {
        if (battle.LastPieceCaught.IfAlive() is not { IsFriend: true } rabbit) return;
        audio?.PlayAtCamera(AudioEventHug);
        rabbit.GameObject.Active = true;
        rabbit.GameObject.Scale = Vector2.One;
        var hearts = RabbitHugExplosion?.Invoke();
        if (hearts is not null) rabbit.GameObject.Add(hearts);
        camera?.ComeClose(rabbit.GameObject.WorldPosition);
        await Hug(rabbit, battle.GetSide(player: true).Find(piece => piece.Cell == rabbit.Cell));
        await LoseBandage(rabbit.GameObject);
        rabbit.Mood = Mood.Happy;
        if (battle is { HasGift: true, Settings.Gift: { } gift } && items is not null)
            _ = items.Run(() => items.Bring(Game.Content.Get<Item>(gift), rabbit.Cell));
        // It leaves the battle, and the child needn't wait until it is out of sight.
        if (battle.BattleBoard.ContainsPiece(rabbit)) battle.BattleBoard.RemovePiece(rabbit);
        rabbit.GameObject.MoveTo(battle.World.GameObject);
        _ = rabbit.Run(() => RunHome(rabbit));
    }

    /// <summary>Side by side, so that one sees both.</summary>
    private static async Task Hug(BoardPiece rabbit, BoardPiece? friend)
    {
        var place = rabbit.Cell.Centre;
        rabbit.Animator?.LookAt(place + Home);
        if (friend is not null) (friend.Mood, friend.GameObject.Scale) = (Mood.Happy, Vector2.One);
        friend?.Animator?.LookAt(place - Home);
        await Tween(0.25, Ease.BackOut, t =>
        {
            rabbit.GameObject.WorldPosition = place + Beside * t;
            if (friend.IfAlive() is { } other) other.GameObject.WorldPosition = place - Beside * t;
        });
    }

    /// <summary>The bandage is a thing of its own, or a part of the puppet, which then knows how to lose it.</summary>
    private static async Task LoseBandage(GameObject rabbit)
    {
        if (rabbit.Descendant("Bandage") is { } bandage) await FlyOff(bandage);
        else if (rabbit.FindBelow<Animator>() is { } animator)
        {
            _ = animator.Play("Healed");
            await Seconds(UntilHealed);
        }
        foreach (var puppet in rabbit.AllBelow<Puppet>()) puppet.Show("bandage", false);
    }

    private static async Task FlyOff(GameObject bandage)
    {
        var angle = bandage.Rotation;
        await Tween(1, t =>
        {
            bandage.Rotation = angle + (1080 - angle) * t * t;
            // It grows until the last quarter, in which it vanishes.
            bandage.Scale = new Vector2(t < 0.75f ? 1 + t / 0.75f * (t / 0.75f) : 2 * (1 - t) / 0.25f);
        });
    }

    private static async Task RunHome(BoardPiece rabbit)
    {
        var place = rabbit.GameObject.WorldPosition;
        if (rabbit.Animator is { } animator) await animator.Move(place, place + Home);
        rabbit.GameObject.Destroy();
    }
}
