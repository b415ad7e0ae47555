namespace Pawnhollow.Content;

/// <summary>Everything that stands around the board. It depends on the chosen arena and on who plays on which side.</summary>
internal sealed class ArenaView : Group
{
    /// <summary>Limits of the time between two idle animations of creatures, in seconds.</summary>
    private const float ShortestPause = 25;
    private const float LongestPause = 40;

    private const double ChangingTime = 0.3;

    /// <summary>The longest delay of an object in the front row, in seconds, so that they don't all appear at once.</summary>
    private const float LongestDelay = 0.5f;

    [Inject] private readonly MultiplayerSettings settings = null!;
    [Inject] private readonly MultiplayerController controller = null!;
    [Inject] private readonly ArenaScenery scenery = null!;

    private readonly Group behind = new("Behind");
    private readonly Group inFront = new("In front");
    private readonly DimLayer dimLayer = new(name: "Veil");
    private BattleArena arena = null!;
    private Routine? changing;
    private DecorationView[] creatures = [];
    private (ArenaDecor, ArenaCorner, ArenaCorner)? shown;

    public ArenaView() : base("Arena")
    {
        dimLayer.Touchable = false;
        this.Holding(behind, inFront, dimLayer.Faded(0));
        inFront.GameObject.Active = false;
    }

    /// <summary>Whether a newly chosen arena is still loading or fading in.</summary>
    public bool IsChanging => changing is { IsRunning: true };

    protected override void OnCreated()
    {
        settings.SideChanged += _ => Refresh();
        settings.ArenaChanged += chosen =>
        {
            changing?.Stop();
            changing = Run(() => Change(chosen));
        };
        controller.MatchEnded += _ =>
        {
            foreach (var creature in creatures) creature.Celebrate();
            return Task.CompletedTask;
        };
        Show(settings.Arena);
    }

    protected override void OnStarted() => _ = Run(async () =>
    {
        while (true)
        {
            await Seconds(Game.Random.Float(ShortestPause, LongestPause));
            // Wait until a move has been shown, so as not to distract the player from it.
            if (controller.IsMoving) await Until(() => !controller.IsMoving);
            if (creatures.Length > 0) Game.Random.Pick(creatures).PlayIdle();
        }
    });

    /// <summary>Shows the front row only during a match, because the setup screen leaves no room for it.</summary>
    protected override void Update()
    {
        var isPlaying = controller.Board is not null;
        if (inFront.GameObject.Active == isPlaying) return;
        inFront.GameObject.Active = isPlaying;
        if (!isPlaying) return;
        foreach (var one in inFront.Elements.OfType<DecorationView>()) one.Appear(after: Game.Random.Float(0, LongestDelay));
    }

    /// <summary>Changes the arena behind a dim layer in the colour of the new one.</summary>
    private async Task Change(BattleArena chosen)
    {
        await Until(Game.Display.Pictures.Load([.. ArenaBackground.FirstSeen(Landscapes.Of(chosen).Name)]));
        dimLayer.Colour = chosen.Colour;
        await dimLayer.FadeTo(1, ChangingTime / 2);
        Show(chosen);
        await dimLayer.FadeTo(0, ChangingTime / 2);
    }

    private void Show(BattleArena chosen)
    {
        arena = chosen;
        scenery.Show(chosen);
        Refresh();
    }

    private void Refresh()
    {
        var (landscape, decor) = (Landscapes.Of(arena).Name, Landscapes.Of(arena).Arena);
        var (left, right) = decor.For(settings.White, settings.Black);
        if (shown == (decor, left, right)) return;
        shown = (decor, left, right);
        foreach (var old in behind.Elements.Concat(inFront.Elements).ToArray()) old.GameObject.DestroyNow();
        if (decor.HasSea) behind.Add(new SeaView());
        foreach (var far in decor.Background) behind.Add(new DecorationView(far, landscape).Stand(far.Place, null, null));
        var isHumanOnRight = !settings.White.IsHuman;
        Add(left, landscape, isNear: !isHumanOnRight);
        Add(right, landscape, isNear: isHumanOnRight);
        foreach (var (flag, x, squareX) in new[] { ("flag-day", -5f, -4.95f), ("flag-night", 4.45f, 4.4f) })
            inFront.Add(new DecorationView(new(flag, x, 3.9f), landscape).Stand(new(x, 3.9f), new(squareX, 2.5f), null));
        creatures = [.. inFront.Elements.OfType<DecorationView>().Where(one => one.IsCreature)];
    }

    /// <summary>
    /// Adds what stands in a corner. In a portrait window that is at the near or the far end of the board, where there is less room.
    /// </summary>
    private void Add(ArenaCorner corner, string landscape, bool isNear)
    {
        var side = corner.IsLeft ? -1 : 1;
        Put(behind, corner.Tall, new(side * 5.7f, -2.1f, 0.55f), isNear ? new(-4.1f, 7, 0.8f) : new(4, -5, 0.9f));
        Put(inFront, corner.First, new(side * 5.5f, 2.5f, 0.75f), isNear ? new(3.7f, 5.9f) : null);
        if (corner.Second is { } second) Put(inFront, second, null, isNear ? new(3.8f, 7.7f) : null);
        Put(inFront, corner.Creature, new(side * 5.4f, 4, corner.Creature.Place.Size), isNear
            ? new(2.7f, 7.5f, corner.Creature.Place.Size * 1.15f) : new(0.3f, -4.75f, corner.Creature.Place.Size));

        void Put(Group group, Decoration decoration, ArenaPosition? square, ArenaPosition? upright) =>
            group.Add(new DecorationView(decoration, landscape).Stand(decoration.Place, square, upright));
    }
}
