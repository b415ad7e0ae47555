namespace Pawnhollow.Content;

/// <summary>All that stands round the board: it follows the arena that is chosen, and who plays on which side.</summary>
internal sealed class ArenaView : Group
{
    /// <summary>Seconds between two moments in which a friend does something by itself.</summary>
    private const float ShortestQuiet = 25;
    private const float LongestQuiet = 40;

    [Inject] private readonly MultiplayerSettings settings = null!;
    [Inject] private readonly MultiplayerController controller = null!;

    private Bystander[] creatures = [];
    private (ArenaDecor, ArenaCorner, ArenaCorner)? shown;

    public ArenaView() : base("Arena") => Touchable = false;

    protected override void Created()
    {
        settings.SideChanged += _ => Refresh();
        settings.ArenaChanged += _ => Refresh();
        controller.MatchEnded += winner =>
        {
            foreach (var creature in creatures) creature.JoinIn();
            return Task.CompletedTask;
        };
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

    private void Refresh()
    {
        var decor = Arenas.Of(settings.Arena);
        var (left, right) = decor.For(settings.White, settings.Black);
        if (shown == (decor, left, right)) return;
        shown = (decor, left, right);
        foreach (var old in Elements.ToArray()) old.Thing.DestroyNow();
        var place = Arenas.PlaceOf(settings.Arena);
        foreach (var far in decor.Far) Add(new Bystander(far, place).Stand(far.Place, null, null));
        Add(left, place);
        Add(right, place);
        foreach (var (flag, x, squareX) in new[] { ("flag-day", -5f, -4.95f), ("flag-night", 4.45f, 4.4f) })
            Add(new Bystander(new(flag, x, 3.9f), place).Stand(new(x, 3.9f), new(squareX, 2.5f), null));
        creatures = [.. Elements.OfType<Bystander>().Where(one => one.IsCreature)];
    }

    private void Add(ArenaCorner corner, string place)
    {
        var side = corner.IsLeft ? -1 : 1;
        Put(corner.Tall, new(side * 5.7f, -2.1f, 0.55f), corner.IsLeft ? new(-4, 5.9f) : new(4, -4.7f));
        Put(corner.First, new(side * 5.5f, 2.5f, 0.75f), corner.IsLeft ? new(3.7f, 6.3f) : null);
        if (corner.Second is { } second) Put(second, new(side * 4.5f, 4, 0.8f), corner.IsLeft ? new(3.8f, 7.7f) : null);
        Put(corner.Friend, new(side * 5.4f, 4, corner.Friend.Place.Size), corner.IsLeft
            ? new(2.7f, 7.5f, corner.Friend.Place.Size * 1.15f) : new(0.3f, -4.2f, corner.Friend.Place.Size));

        void Put(Bystanding who, Spot square, Spot? upright) => Add(new Bystander(who, place).Stand(who.Place, square, upright));
    }
}
