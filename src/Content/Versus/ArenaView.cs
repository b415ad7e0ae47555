using SkiaSharp;

namespace Pawnhollow.Content;

/// <summary>All that stands round the board: it follows the arena that is chosen, and who plays on which side.</summary>
internal sealed class ArenaView : Group
{
    /// <summary>Seconds between two moments in which a friend does something by itself.</summary>
    private const float ShortestQuiet = 25;
    private const float LongestQuiet = 40;

    private const double ChangingTime = 0.3;

    private static readonly SKColor Paper = new(0xff, 0xf6, 0xe0);

    [Inject] private readonly MultiplayerSettings settings = null!;
    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly ArenaScenery scenery = null!;

    private readonly Group things = new("Things");
    private readonly Cover veil = new(name: "Veil") { Colour = Paper };
    private Routine? changing;
    private Onlooker[] creatures = [];
    private (ArenaDecor, ArenaCorner, ArenaCorner)? shown;

    public ArenaView() : base("Arena")
    {
        Touchable = false;
        this.Holding(things, veil.Faded(0));
    }

    protected override void Created()
    {
        settings.SideChanged += _ => Refresh();
        settings.ArenaChanged += arena =>
        {
            changing?.Stop();
            changing = Run(() => Change(arena));
        };
        controller.MatchEnded += winner =>
        {
            foreach (var creature in creatures) creature.JoinIn();
            return Task.CompletedTask;
        };
        scenery.Show(settings.Arena);
        Refresh();
    }

    protected override void Started() => _ = Run(async () =>
    {
        while (true)
        {
            await Seconds(Game.Random.Float(ShortestQuiet, LongestQuiet));
            // A child that thinks, or sees somebody move, is left in peace.
            if (controller.IsMoving) await Until(() => !controller.IsMoving);
            if (creatures.Length > 0) Game.Random.Pick(creatures).ShowHabit();
        }
    });

    /// <summary>The whole world becomes another one behind a veil of paper.</summary>
    private async Task Change(BattleArena arena)
    {
        await Until(Game.Display.Pictures.Load([.. ArenaLand.FirstSeen(Arenas.PlaceOf(arena))]));
        await veil.FadeTo(1, ChangingTime / 2);
        scenery.Show(arena);
        Refresh();
        await veil.FadeTo(0, ChangingTime / 2);
    }

    private void Refresh()
    {
        var decor = Arenas.Of(settings.Arena);
        var (left, right) = decor.For(settings.White, settings.Black);
        if (shown == (decor, left, right)) return;
        shown = (decor, left, right);
        foreach (var old in things.Elements.ToArray()) old.Thing.DestroyNow();
        var place = Arenas.PlaceOf(settings.Arena);
        if (decor.HasSea) things.Add(new SeaView());
        foreach (var far in decor.Far) things.Add(new Onlooker(far, place).Stand(far.Place, null, null));
        Add(left, place);
        Add(right, place);
        foreach (var (flag, x, squareX) in new[] { ("flag-day", -5f, -4.95f), ("flag-night", 4.45f, 4.4f) })
            things.Add(new Onlooker(new(flag, x, 3.9f), place).Stand(new(x, 3.9f), new(squareX, 2.5f), null));
        creatures = [.. things.Elements.OfType<Onlooker>().Where(one => one.IsCreature)];
    }

    private void Add(ArenaCorner corner, string place)
    {
        var side = corner.IsLeft ? -1 : 1;
        Put(corner.Tall, new(side * 5.7f, -2.1f, 0.55f), corner.IsLeft ? new(-4.1f, 7, 0.8f) : new(4, -5, 0.9f));
        Put(corner.First, new(side * 5.5f, 2.5f, 0.75f), corner.IsLeft ? new(3.7f, 5.9f) : null);
        if (corner.Second is { } second) Put(second, null, corner.IsLeft ? new(3.8f, 7.7f) : null);
        Put(corner.Friend, new(side * 5.4f, 4, corner.Friend.Place.Size), corner.IsLeft
            ? new(2.7f, 7.5f, corner.Friend.Place.Size * 1.15f) : new(0.3f, -4.75f, corner.Friend.Place.Size));

        void Put(Bystanding who, Spot? square, Spot? upright) => things.Add(new Onlooker(who, place).Stand(who.Place, square, upright));
    }
}
