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

    [Inject] private readonly BeaconSystem beaconSystem = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private readonly TutorialManager? tutorials = null;
    [Inject(Optional = true)] private readonly BoardTrail? trail = null;
    [Inject(Optional = true)] private readonly ControlsInFront? controls = null;

    private BeaconGroup? group;
    private (Cell, string, int)? situation;
    private IReadOnlyList<Cell> stops = [];
    private double nextLook;

    /// <summary>Makes a beacon with its look.</summary>
    public required Func<Thing> Template { get; init; }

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
        return IsCovered(stops[^1]) ? stops.LastOrDefault(stop => IsInView(stop) && !IsCovered(stop), stops[^1]) : stops[^1];

        bool IsInView(Cell cell) => Game.Display.Camera?.Sees(cell.Centre) == true;

        bool IsCovered(Cell cell) => IsInView(cell) && controls?.Cover(cell.Centre) == true;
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
        if (group is null) return;
        var arrow = group.Thing.FindBelow<BoardBeaconRenderer>(asleepToo: true)!;
        var place = new ArrowPlace(Goal!.Value, players.Player!.BoardPiece);
        arrow.Orientation = place.FindSide(Game.Display.Camera?.View, FindCovered());
        arrow.Thing.WorldPosition = place.TipAt(arrow.Orientation);
    }

    /// <summary>What an arrow must not lie below, in the world.</summary>
    private IEnumerable<SKRect> FindCovered() => Game.Display.Camera is { } camera && controls is not null ? controls.BoxesIn(camera.View) : [];

    private BeaconGroup Open(Cell cell)
    {
        var step = new BeaconGroup();
        var beacon = Template();
        beacon.Position = cell.Centre;
        Thing.Add(new Thing($"To {cell}", step) { beacon });
        return step;
    }

    private static async Task Forget(Thing step)
    {
        await Seconds(FadingTime);
        step.Destroy();
    }
}
