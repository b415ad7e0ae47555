using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Lets a beacon stand where the way leads, and when that is reached, the next one. Lessons, the hand and fights come first: then there is
/// none.
/// </summary>
/// <param name="next">Knows the way.</param>
/// <param name="hand">Shows the next touch now and then.</param>
public sealed class WayMarker(WhatNext next, HelpingHand hand) : Component
{
    /// <summary>The view may have moved.</summary>
    private const double BetweenLooks = 0.5;
    private const double FadingTime = 0.5;

    /// <summary>Of an arrow, in units.</summary>
    private const float Length = 0.85f;
    private const float Width = 0.6f;

    /// <summary>From the middle of a square to the tip of an arrow on it.</summary>
    private static readonly Vector2 Tip = new(0, -18 / Units.PixelsPerUnit);
    private static readonly Vector2 UpperHalf = new(0, 0.36f);

    /// <summary>Of a chess piece, from its feet to the top.</summary>
    private const float BodyHeight = 1.35f;

    /// <summary>It comes from above, if nothing is in its way there.</summary>
    private static readonly BoardBeaconOrientation[] Sides =
    [
        BoardBeaconOrientation.South, BoardBeaconOrientation.SouthEast, BoardBeaconOrientation.SouthWest, BoardBeaconOrientation.East,
        BoardBeaconOrientation.West, BoardBeaconOrientation.NorthEast, BoardBeaconOrientation.NorthWest, BoardBeaconOrientation.North,
    ];

    [Inject] private readonly BeaconSystem beaconSystem = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private readonly TutorialManager? tutorials = null;
    [Inject(Optional = true)] private readonly BoardTrail? trail = null;

    private BeaconGroup? group;
    private (Cell, string, int)? situation;
    private IReadOnlyList<Cell> stops = [];
    private double nextLook;

    /// <summary>Makes a beacon with its look.</summary>
    public required Func<Thing> Template { get; init; }

    /// <summary>What an arrow must not lie below, in the world.</summary>
    public Func<IEnumerable<SKRect>> Obstacles { get; init; } = () => [];

    /// <summary>Where it stands, or would if the child wanted it.</summary>
    public Cell? Goal { get; private set; }

    private bool IsFree => tutorials is not { CurrentTuto: not null } && !hand.IsPointing && !next.IsFighting
        && trail is not { IsSeenFromAfar: true };

    protected override void Step()
    {
        if (players.Player.Alive()?.Thing is { } king && king.Find<BeaconAgent>() is null) king.Add(new BeaconAgent());
        if (!beaconSystem.Silent) Look();
        if (group is not null) group.Enabled = IsFree;
    }

    /// <summary>The search takes longer than anything else in a frame, so it is made once in each turn.</summary>
    private void Look()
    {
        var now = next.Situation;
        var isNew = now != situation;
        situation = now;
        if (now is null || !isNew && Game.Clock.Time < nextLook) return;
        if (isNew) stops = next.FindStops();
        nextLook = Game.Clock.Time + BetweenLooks;
        GoTo(Choose());
    }

    /// <summary>The end of the way; when a button lies over it, the last stop before that.</summary>
    private Cell? Choose()
    {
        if (stops.Count == 0) return null;
        var view = Game.Display.Camera?.View ?? default;
        SKRect[] taken = [.. Obstacles()];
        return IsCovered(stops[^1]) ? stops.LastOrDefault(stop => IsInView(stop) && !IsCovered(stop), stops[^1]) : stops[^1];

        bool IsInView(Cell cell) => view.Contains(cell.Centre.X, cell.Centre.Y);

        bool IsCovered(Cell cell) => IsInView(cell) && Array.Exists(taken, one => one.Contains(cell.Centre.X, cell.Centre.Y));
    }

    private void GoTo(Cell? goal)
    {
        if (goal != Goal)
        {
            Goal = goal;
            var before = group;
            group = goal is { } cell ? Open(cell) : null;
            if (before is not null)
            {
                before.Accomplished = true;
                _ = Run(() => Forget(before.Thing));
            }
        }
        if (group is not null) Turn(group.Thing.FindBelow<BoardBeaconRenderer>(asleepToo: true)!, Goal!.Value);
    }

    private BeaconGroup Open(Cell cell)
    {
        var step = new BeaconGroup();
        var beacon = Template();
        var thing = new Thing($"To {cell}", step) { beacon };
        beacon.Position = cell.Centre + Tip;
        Thing.Add(thing);
        return step;
    }

    private static async Task Forget(Thing step)
    {
        await Seconds(FadingTime);
        step.Destroy();
    }

    /// <summary>Lets the arrow point to the square, or to what is there, from a side where it covers nothing.</summary>
    private void Turn(BoardBeaconRenderer arrow, Cell cell)
    {
        var king = players.Player!.BoardPiece;
        // Of the square behind it one sees the upper half, and an arrow from above would seem to mean its crown.
        var isBehind = cell == king.Cell + new Cell(0, 1);
        var middle = cell.Centre + (isBehind ? UpperHalf : Tip);
        var goal = FindThing(cell, king) ?? SKRect.Create(middle.X, middle.Y, 0, 0);
        if (isBehind) goal = SKRect.Create(middle.X - 0.3f, middle.Y, 0.6f, 0);
        SKRect[] taken = [.. Obstacles(), Cover(king)];
        var view = Game.Display.Camera?.View;
        var side = Sides.Skip(isBehind ? 3 : 0).FirstOrDefault(IsRoom, BoardBeaconOrientation.South);
        if (arrow.Orientation != side) arrow.Orientation = side;
        arrow.Thing.WorldPosition = TipAt(side);

        bool IsRoom(BoardBeaconOrientation one)
        {
            var centre = TipAt(one) - WayOf(one) * Length / 2;
            var box = SKRect.Create(centre.X - Width / 2, centre.Y - Width / 2, Width, Width);
            return view?.Contains(box) != false && !Array.Exists(taken, box.IntersectsWith);
        }

        Vector2 TipAt(BoardBeaconOrientation one) =>
            new Vector2(goal.MidX, goal.MidY) - WayOf(one) * new Vector2(goal.Width, goal.Height) / 2;
    }

    private static Vector2 WayOf(BoardBeaconOrientation side)
    {
        var (sin, cos) = MathF.SinCos((int)side * MathF.PI / 4);
        return new Vector2(sin, cos);
    }

    /// <summary>What stands there, as far as one sees it above the ground.</summary>
    private static SKRect? FindThing(Cell cell, BoardPiece king)
    {
        var bounds = king.Thing.FindAbove<Board>()!.Root.GetPieces(cell, includeSubBoards: true)
            .Where(piece => piece != king && piece.IsAwake && piece.Thing.Find<BoardTradingSpot>() is null)
            .Select(Cover).Where(one => one.Height > 0).ToArray();
        return bounds is [var first, ..] ? bounds.Aggregate(first, SKRect.Union) : null;
    }

    /// <summary>Its body, without light and shadow that reach further.</summary>
    private static SKRect Cover(BoardPiece piece)
    {
        var centre = piece.Cell.Centre;
        return SKRect.Intersect(piece.Thing.DrawnBounds(), SKRect.Create(centre.X - 0.45f, centre.Y - 0.35f, 0.9f, BodyHeight));
    }
}
