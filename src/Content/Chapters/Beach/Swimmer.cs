using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>
/// A piece that fell into the sea and liked it there. When the player goes to another board, it dives and comes up beside that one.
/// </summary>
public sealed class Swimmer : Component
{
    /// <summary>Drawing order in front of the drops of its own splash.</summary>
    private const int Order = Effects.OnWater + 1;

    /// <summary>Distance by which it drifts to both sides, in units, and duration of one cycle, in seconds.</summary>
    private const float Reach = 0.25f;
    private const double Period = 9;

    /// <summary>Scale relative to the pieces in play, because it is farther away.</summary>
    private const float Size = 0.8f;

    /// <summary>Rotation while it falls, in degrees.</summary>
    private const float Lean = 25;

    private readonly GameObject behind = Ring("Behind", "shadow", "back");
    private readonly GameObject pawn = Pawn();
    private readonly GameObject before = Ring("Before", "front", "ripples");

    [Inject] private readonly BoardSequence sequence = null!;

    private Cell place;
    private Cell next;
    private bool isSwimming;

    /// <summary>The cells where it swims while the player is on the first board, on the second, and so on.</summary>
    public required IReadOnlyList<Cell> Places { get; init; }

    /// <summary>Whether it fell into the water in an earlier session.</summary>
    public bool StartsInWater { get; init; }

    /// <summary>Creates a piece that flies from a board into the water.</summary>
    public static GameObject Make(Vector2 from, IReadOnlyList<Cell> places, bool isWet = false) =>
        new("Swimmer", new Swimmer { Places = places, StartsInWater = isWet }, new SortingGroup { Order = Order }) { Position = from };

    /// <summary>Lets it dive, come up beside the current board and wave. Ignored while it is not swimming.</summary>
    public void Dive()
    {
        if (!isSwimming) return;
        isSwimming = false;
        _ = Run(async () =>
        {
            await Tween(0.25, Ease.BackIn, t => GameObject.Scale = Size * new Vector2(1, 1 - t));
            await Surface();
        });
    }

    protected override void OnCreated()
    {
        foreach (var part in (GameObject[])[behind, pawn, before]) GameObject.Add(part);
        sequence.Changed += ChoosePlace;
    }

    protected override void OnDestroyed() => sequence.Changed -= ChoosePlace;

    protected override void OnStarted()
    {
        if (sequence.Current is { } board) ChoosePlace(board);
        _ = Run(StartsInWater ? Surface : FallIn);
    }

    protected override void Update()
    {
        if (!isSwimming) return;
        if (next != place) Dive();
        else GameObject.WorldPosition = place.Centre + new Vector2(Reach * MathF.Sin((float)(Game.Clock.Ambient.Time / Period * Math.Tau)), 0);
    }

    private async Task FallIn()
    {
        var from = GameObject.WorldPosition;
        var to = next.Centre;
        behind.Active = before.Active = false;
        // Let the pawn fly in an arc around the piece that took its place, leaning back, with its arms up.
        var side = from.X <= to.X ? 1 : -1;
        _ = pawn.Get<Animator>().PlayOnce("happy");
        await Tween(0.6, t =>
        {
            GameObject.WorldPosition = Vector2.Lerp(from, to, t) + 4 * t * (1 - t) * new Vector2(0.7f * side, 1);
            pawn.Rotation = side * Lean * MathF.Sin(MathF.PI / 2 * Math.Min(1, 3 * t));
            GameObject.Scale = new Vector2(float.Lerp(1, Size, t));
        });
        pawn.Rotation = 0;
        GameObject.Scene.Splash(GameObject.WorldPosition, 16, 1);
        await Surface();
    }

    private void ChoosePlace(Board board) => next = Places[Math.Min(sequence.CurrentIndex, Places.Count - 1)];

    private async Task Surface()
    {
        GameObject.Scale = default;
        await Seconds(0.6);
        place = next;
        GameObject.WorldPosition = place.Centre;
        behind.Active = before.Active = true;
        GameObject.Scene.Splash(GameObject.WorldPosition, 6, 0.4f);
        await Tween(0.35, Ease.BackOut, t => GameObject.Scale = Size * new Vector2(1, t));
        Game.Sounds.PlayAt(place.Centre, "hum-pawn", 0.6f);
        isSwimming = true;
        await pawn.Get<Animator>().PlayOnce("happy");
    }

    private static GameObject Pawn()
    {
        var puppet = new Puppet("pieces/pawn") { Colours = "night", Without = ["shadow"] };
        puppet.Show("foot-left", false);
        puppet.Show("foot-right", false);
        return new GameObject("Pawn", puppet, new Animator())
        {
            Position = new Vector2(0, -0.1f),
        };
    }

    /// <summary>
    /// Creates a part of the swimming ring. Its drawing does not start at the feet, so it is moved to its place on the pawn.
    /// </summary>
    private static GameObject Ring(string name, params string[] parts) => new(name, new Puppet("beach/ring") { Only = parts }, new Animator())
    {
        Position = new Vector2(-100, 240) * 0.45f / Units.PixelsPerUnit,
        Scale = new Vector2(0.45f),
    };
}
