using System.Numerics;

namespace Pawnhollow;

/// <summary>Plays the end of a hunt: the captured rabbit is hugged, loses its bandage, gives a heart and runs home.</summary>
public sealed class RabbitRescue : Component
{
    /// <summary>Seconds until the bandage is off. Play continues before the clip ends.</summary>
    private const double BandageTime = 1.2;

    /// <summary>Offset by which the rabbit runs until it is out of sight, in units.</summary>
    private static readonly Vector2 Home = new(-7, 0);

    /// <summary>Offset of the rabbit from the centre of its cell during the hug, in units.</summary>
    private static readonly Vector2 Beside = new(0.3f, 0);

    [Inject] private readonly AudioSystem audio = null!;
    [Inject(Optional = true)] private BoardPieceItemSystem? items = null;

    public AudioEvent? AudioEventHug { get; init; }

    /// <summary>Creates the hearts around the rabbit.</summary>
    public Func<GameObject>? RabbitHugExplosion { get; init; }

    /// <summary>Plays the scene. Does nothing if the captured piece is not a friend.</summary>
    public async Task EndHuntBattle(BattleRuler battle, BattleCamera camera)
    {
        if (battle.LastPieceCaught.IfAlive() is not { IsFriend: true } rabbit) return;
        audio.PlayAtCamera(AudioEventHug);
        rabbit.GameObject.Active = true;
        rabbit.GameObject.Scale = Vector2.One;
        var hearts = RabbitHugExplosion?.Invoke();
        if (hearts is not null) rabbit.GameObject.Add(hearts);
        camera.ZoomIn(rabbit.GameObject.WorldPosition);
        await Hug(rabbit, battle.GetSide(player: true).Find(piece => piece.Cell == rabbit.Cell));
        await RemoveBandage(rabbit.GameObject);
        rabbit.Mood = Mood.Happy;
        if (battle is { HasGift: true, Settings.Gift: { } gift } && items is not null)
            _ = items.Run(() => items.AnimatePickUp(Game.Content.Get<Item>(gift), rabbit.Cell));
        // Move the rabbit from the battle to the world, so that the player need not wait until it is out of sight.
        if (battle.BattleBoard.ContainsPiece(rabbit)) battle.BattleBoard.RemovePiece(rabbit);
        rabbit.GameObject.MoveTo(battle.World.GameObject);
        _ = rabbit.Run(() => RunHome(rabbit));
    }

    /// <summary>Places the rabbit and its friend side by side, so that both are visible.</summary>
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

    private static async Task RemoveBandage(GameObject rabbit)
    {
        _ = rabbit.FindBelow<Animator>()?.Play("Healed");
        await Seconds(BandageTime);
        foreach (var puppet in rabbit.AllBelow<Puppet>()) puppet.Show("bandage", false);
    }

    private static async Task RunHome(BoardPiece rabbit)
    {
        var place = rabbit.GameObject.WorldPosition;
        if (rabbit.Animator is { } animator) await animator.Move(place, place + Home);
        rabbit.GameObject.Destroy();
    }
}
