using System.Numerics;

namespace Pawnhollow;

/// <summary>The end of a hunt: the hurt rabbit is hugged, its bandage flies off, and it gives a heart and runs home.</summary>
public sealed class RabbitRescue : Component
{
    /// <summary>How near the camera comes: half the height that it shows.</summary>
    private const float CloseUp = 3;

    /// <summary>How far the rabbit runs before it is out of sight.</summary>
    private static readonly Vector2 Home = new(-7, 0);

    [Inject(Optional = true)] private AudioSystem? audio = null;
    [Inject(Optional = true)] private BoardPieceItemSystem? items = null;

    public AudioEvent? AudioEventHug { get; init; }

    /// <summary>Makes the hearts round the rabbit.</summary>
    public Func<Thing>? RabbitHugExplosion { get; init; }

    /// <summary>The heart that the child gets.</summary>
    public Item? SpawnHearthItem { get; init; }

    /// <summary>Does nothing on a board without a rabbit.</summary>
    public async Task EndHuntBattle(BattleRuler battle)
    {
        if (battle.BattleBoard.Thing.Descendant("rabbit")?.Find<BoardPiece>() is not { } rabbit) return;
        if (AudioEventHug is not null) audio?.PlayAtCamera(AudioEventHug);
        rabbit.Thing.Active = true;
        rabbit.Thing.Scale = Vector2.One;
        rabbit.Animator?.LookAt(rabbit.Thing.WorldPosition + Home);
        var hearts = RabbitHugExplosion?.Invoke();
        if (hearts is not null) rabbit.Thing.Add(hearts);
        if (battle.Camera is { } camera) _ = camera.Run(() => ComeClose(camera, rabbit.Thing.WorldPosition));
        SetOrder(rabbit, 55);
        await rabbit.Scale(to: 2, over: 0.5, Ease.QuadIn);
        await LoseBandage(rabbit.Thing);
        rabbit.Mood = Mood.Happy;
        await Seconds(0.5);
        await rabbit.Scale(to: 1, over: 0.5, Ease.BackIn);
        SetOrder(rabbit, 50);
        if (SpawnHearthItem is { } heart && items is not null)
            _ = items.Run(() => items.SpawnAndPickUp(heart, rabbit.Cell));
        await RunHome(rabbit);
        hearts?.Destroy();
    }

    /// <summary>Stays near until the camera is switched off; then it looks as before.</summary>
    private static async Task ComeClose(VirtualCamera camera, Vector2 place)
    {
        var (from, size) = (camera.Thing.WorldPosition, camera.OrthographicSize);
        try
        {
            await Tween(1, Ease.QuadIn, t =>
            {
                camera.Thing.WorldPosition = Vector2.Lerp(from, place, t);
                camera.OrthographicSize = size + (CloseUp - size) * t;
            });
            await Until(() => false);
        }
        finally
        {
            if (camera.IsAlive) camera.Thing.WorldPosition = from;
            camera.OrthographicSize = size;
        }
    }

    /// <summary>The bandage is a thing of its own, or a part of the puppet, which then knows how to lose it.</summary>
    private static async Task LoseBandage(Thing rabbit)
    {
        if (rabbit.Descendant("Bandage") is { } bandage) await FlyOff(bandage);
        else if (rabbit.FindBelow<Animator>() is { } animator) await animator.Play("Healed");
        foreach (var puppet in rabbit.AllBelow<Puppet>()) puppet.Show("bandage", false);
    }

    private static async Task FlyOff(Thing bandage)
    {
        var angle = bandage.Turn;
        await Tween(1, t =>
        {
            bandage.Turn = angle + (1080 - angle) * t * t;
            // It grows until the last quarter, in which it vanishes.
            bandage.Scale = new Vector2(t < 0.75f ? 1 + t / 0.75f * (t / 0.75f) : 2 * (1 - t) / 0.25f);
        });
    }

    private static async Task RunHome(BoardPiece rabbit)
    {
        var place = rabbit.Thing.WorldPosition;
        if (rabbit.Animator is { } animator) await animator.Move(place, place + Home);
        rabbit.Thing.Active = false;
        rabbit.Mood = Mood.Calm;
        rabbit.Thing.WorldPosition = place;
        await Seconds(0.5);
    }

    private static void SetOrder(BoardPiece rabbit, int order)
    {
        if (rabbit.Thing.FindBelow<SortingGroup>(true) is { } group) group.Order = order;
    }
}
