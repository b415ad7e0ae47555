using System.Numerics;

namespace Pawnhollow.Content;

/// <summary>Somebody who fell into the sea, liked it there, and drifts along while the king walks from board to board.</summary>
public sealed class Swimmer : Component
{
    /// <summary>Above the shores, below the sky.</summary>
    private const int Order = -25;

    /// <summary>In units a second.</summary>
    private const float Speed = 0.5f;

    /// <summary>So far outside of the view nobody sees how it takes a short cut.</summary>
    private const float Unseen = 1.5f;

    [Inject] private readonly PlayerPieceSystem players = null!;
    
    private bool isSwimming;

    /// <summary>The places where it likes to be, one after the other along the way of the king.</summary>
    public required IReadOnlyList<Cell> Route { get; init; }

    /// <summary>Lets it fly from a board to the first of its places.</summary>
    public static Thing Make(Vector2 from, IReadOnlyList<Cell> route)
    {
        var pawn = new Puppet("pieces/pawn") { Colours = "night", Without = ["shadow"] };
        pawn.Show("foot-left", false);
        pawn.Show("foot-right", false);
        var swimmer = new Thing("Swimmer", new Swimmer { Route = route }, new SortingGroup { Order = Order }) { Position = from };
        swimmer.Add(Ring("Behind", "shadow", "back"));
        swimmer.Add(new Thing("Pawn", pawn, new Animator(new("Idle", "idle"), new("Wave", "happy") { Then = "Idle" })) { Position = new Vector2(0, -0.1f) });
        swimmer.Add(Ring("Before", "front", "ripples"));
        return swimmer;
    }

    protected override void Started() => _ = Run(FallIn);

    protected override void Step()
    {
        if (!isSwimming || players.Player.Alive() is not { } king || Game.Display.Camera is not { } camera) return;
        var here = Thing.WorldPosition;
        var place = Route.MinBy(cell => Vector2.DistanceSquared(cell.Centre, king.Thing.WorldPosition)).Centre;
        var way = place - here;
        var view = camera.View;
        view.Inflate(Unseen, Unseen);
        if (!view.Contains(here.X, here.Y) && view.Contains(place.X, place.Y))
        {
            // It comes in from the side from which the king came.
            Thing.WorldPosition = new Vector2(here.X < place.X ? view.Left : view.Right, place.Y);
            return;
        }
        if (way.Length() > 0.02f) Thing.WorldPosition += way / way.Length() * Math.Min(way.Length(), Speed * Game.Clock.Delta);
    }

    private async Task FallIn()
    {
        var (from, to) = (Thing.WorldPosition, Route[0].Centre);
        var rings = new[] { "Behind", "Before" }.Select(name => Thing.Child(name)!).ToArray();
        foreach (var ring in rings) ring.Active = false;
        var pawn = Thing.Child("Pawn")!;
        await Tween(0.6, t =>
        {
            Thing.WorldPosition = Vector2.Lerp(from, to, t) + new Vector2(0, 4 * 1.1f * t * (1 - t));
            pawn.Turn = -360 * t;
        });
        pawn.Turn = 0;
        pawn.Active = false;
        Game.Sounds.PlayAt(to, "splash");
        Thing.Scene.Burst(to, new Particles("effects/drop", "effects/foam")
        {
            Order = Order + 1, Burst = 16, Speed = (1.2f, 2.8f), Direction = (50, 130), Pull = new(0, -6), Life = (0.5f, 0.9f),
        });
        await Seconds(0.5);
        foreach (var ring in rings) ring.Active = true;
        pawn.Active = true;
        await Tween(0.35, Ease.BackOut, t => Thing.Scale = new Vector2(1, t));
        Game.Sounds.PlayAt(to, "hum-pawn");
        await pawn.Get<Animator>().Play("Wave");
        isSwimming = true;
    }

    /// <summary>Its drawing has no feet, so that it is put where it belongs on the sheet of the pawn.</summary>
    private static Thing Ring(string name, params string[] parts) => new(name, new Puppet("beach/ring") { Only = parts }, new Animator())
    {
        Position = new Vector2(-100, 240) * 0.45f / Units.PixelsPerUnit,
        Scale = new Vector2(0.45f),
    };
}
