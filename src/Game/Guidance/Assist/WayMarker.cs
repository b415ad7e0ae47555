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
    /// <summary>Something may have changed that is no move, such as a piece that has found its seat.</summary>
    private const double BetweenLooks = 0.5;
    private const double FadingTime = 0.5;

    /// <summary>Of an arrow, in units.</summary>
    private const float Length = 0.85f;
    private const float Width = 0.8f;

    /// <summary>From the middle of a square to the tip of an arrow on it.</summary>
    private static readonly Vector2 Tip = new(0, -18 / Units.PixelsPerUnit);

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
        if (!beaconSystem.Silent && Game.Clock.Time >= nextLook && next.IsOnWay)
        {
            nextLook = Game.Clock.Time + BetweenLooks;
            GoTo(next.FindGoal());
        }
        if (group is not null) group.Enabled = IsFree;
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
        var goal = FindThing(cell) ?? SKRect.Create((cell.Centre + Tip).X, (cell.Centre + Tip).Y, 0, 0);
        var taken = Obstacles().ToList();
        if (players.Player.Alive() is { } king) taken.Add(king.Thing.DrawnBounds());
        var view = Game.Display.Camera?.View;
        var side = Sides.FirstOrDefault(IsRoom, BoardBeaconOrientation.South);
        if (arrow.Orientation != side) arrow.Orientation = side;
        arrow.Thing.WorldPosition = TipAt(side);

        bool IsRoom(BoardBeaconOrientation one)
        {
            var middle = TipAt(one) - WayOf(one) * Length / 2;
            var box = SKRect.Create(middle.X - Width / 2, middle.Y - Width / 2, Width, Width);
            return view?.Contains(box) != false && !taken.Exists(box.IntersectsWith);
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
    private SKRect? FindThing(Cell cell)
    {
        var board = players.Player.Alive()?.Thing.FindAbove<Board>()?.Root;
        var bounds = board?.GetPieces(cell, includeSubBoards: true)
            .Where(piece => piece != players.Player!.BoardPiece && piece.IsAwake && piece.Thing.Find<BoardTradingSpot>() is null)
            .Select(piece => piece.Thing.DrawnBounds()).Where(one => one.Height > 0).ToArray();
        return bounds is [var first, ..] ? bounds.Aggregate(first, SKRect.Union) : null;
    }
}
