using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Lets a beacon stand where the way leads, and when that is reached, the next one. In a fight it stands at what one can win there. Lessons and
/// the hand come first: then there is none.
/// </summary>
/// <param name="finder">Knows the way.</param>
/// <param name="hint">Shows the next touch now and then.</param>
public sealed class ObjectiveMarker(HintFinder finder, IdleHint hint) : Component
{
    /// <summary>The view may have moved.</summary>
    private const double BetweenLooks = 0.5;
    private const double FadingTime = 0.5;

    /// <summary>A view that has moved by less from one look to the next has arrived, in units.</summary>
    private const float Stillness = 0.01f;

    [Inject] private readonly BeaconSystem beaconSystem = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject(Optional = true)] private readonly TutorialManager? tutorials = null;
    [Inject(Optional = true)] private readonly BoardSequence? sequence = null;
    [Inject(Optional = true)] private readonly HudObstacles? obstacles = null;
    [Inject(Optional = true)] private readonly CameraSystem? camera = null;
    [Inject(Optional = true)] private readonly InventorySystem? inventorySystem = null;

    private BeaconGroup? group;
    private (Cell, string, int)? situation;
    private IReadOnlyList<Cell> stops = [];
    private double nextLook;
    private Vector2 view;
    private bool isInFight;
    private BoardPiece? prize;
    private GameObject[] rewards = [];

    /// <summary>Makes a beacon with its look.</summary>
    public required Func<GameObject> Template { get; init; }

    /// <summary>Where it stands, or would if the child wanted it.</summary>
    public Cell? Goal { get; private set; }

    private bool IsFree => tutorials is not { CurrentTuto: not null } && !hint.IsPointing && sequence is not { IsMapOpen: true };

    /// <summary>Whoever has never won one can't know what a fight is for.</summary>
    private bool HasNoCrown => inventorySystem?.Inventory.Count(Game.Content.Get<Item>("crown")) == 0;

    protected override void OnStarted() => rewards = [.. GameObject.Scene.All<IVisibleReward>(includeInactive: true).Cast<Component>().Select(one => one.GameObject)];

    protected override void Update()
    {
        if (players.Player.IfAlive()?.GameObject is { } king && king.Find<BeaconAgent>() is null) king.Add(new BeaconAgent());
        if (finder.IsFighting != isInFight)
        {
            isInFight = !isInFight;
            (situation, prize, nextLook) = (null, null, 0);
            GoTo(null);
        }
        if (isInFight) LookAtFight();
        else if (beaconSystem.Silent) LetSee(null);
        else Look();
        if (group is not null) group.Enabled = IsFree && (prize is null || IsWaiting(prize));
    }

    /// <summary>Whether it still is where the arrow points, and no piece of the child lands there just now.</summary>
    private bool IsWaiting(BoardPiece piece) => piece.IsAwake && piece.Cell == Goal
        && !(piece.GameObject.FindAbove<Board>()?.Controller?.Switcher.PlayerMoves is [.., var move] && move.To == Goal);

    private void LookAtFight()
    {
        if (Game.Clock.Time < nextLook) return;
        nextLook = Game.Clock.Time + BetweenLooks;
        prize = finder.FindBattleObjective();
        GoTo(prize?.Cell);
    }

    /// <summary>The search takes longer than anything else in a frame, so it is made once in each turn.</summary>
    private void Look()
    {
        var now = finder.StateKey;
        var isNew = now != situation;
        situation = now;
        if (now is null || !isNew && Game.Clock.Time < nextLook) return;
        if (isNew) stops = finder.FindPath();
        nextLook = Game.Clock.Time + BetweenLooks;
        var before = view;
        view = Game.Display.Camera?.GameObject.WorldPosition ?? default;
        LetSee(stops.Count > 0 ? stops[^1] : null);
        GoTo(Choose(isViewStill: !isNew && Vector2.Distance(view, before) < Stillness));
    }

    /// <summary>The view makes room for it, if it can.</summary>
    private void LetSee(Cell? goal)
    {
        if (camera is not null) camera.Destination = goal;
    }

    /// <summary>The end of the way. When a button lies over it, and the view can't move aside any further, the last stop before that.</summary>
    private Cell? Choose(bool isViewStill)
    {
        if (stops.Count == 0) return null;
        if (!IsCovered(stops[^1])) return stops[^1];
        if (isViewStill) return stops.LastOrDefault(stop => IsInView(stop) && !IsCovered(stop), stops[^1]);
        return Goal is { } goal && stops.Contains(goal) ? goal : null;

        bool IsInView(Cell cell) => Game.Display.Camera?.Sees(cell.Centre) == true;

        bool IsCovered(Cell cell) => IsInView(cell) && obstacles?.Covers(cell.Centre) == true;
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
                _ = Run(() => Forget(before.GameObject));
            }
        }
        if (group is null) return;
        var arrow = group.GameObject.FindBelow<BoardBeaconRenderer>(includeInactive: true)!;
        var placement = prize is null ? PlaceOnWay(Goal!.Value, players.Player!.BoardPiece) : PlaceAt(prize);
        arrow.Orientation = placement.FindSide(Game.Display.Camera?.View, FindCovered());
        arrow.GameObject.WorldPosition = placement.TipAt(arrow.Orientation);
    }

    private static ArrowPlacement PlaceOnWay(Cell goal, BoardPiece king) => new(goal, king.GameObject.FindAbove<Board>()!.Root, [king]);

    /// <summary>In a fight, where everybody has to be seen.</summary>
    private static ArrowPlacement PlaceAt(BoardPiece prize)
    {
        var field = prize.GameObject.FindAbove<Board>()!;
        return new(prize.Cell, field, [.. field.Pieces.Where(piece => piece != prize && piece.Type == BoardPieceType.Chess && piece.IsAwake)]);
    }

    /// <summary>What an arrow must not lie below, in the world.</summary>
    private IEnumerable<SKRect> FindCovered() =>
    [
        .. rewards.Where(reward => reward.IsActiveInTree).Select(reward => ArrowPlacement.Cover(reward, Cell.At(reward.WorldPosition))),
        .. Game.Display.Camera is { } camera && obstacles is not null ? obstacles.GetBounds(camera.View) : [],
    ];

    private BeaconGroup Open(Cell cell)
    {
        var step = new BeaconGroup { IsForEverybody = isInFight && HasNoCrown };
        var beacon = Template();
        beacon.Position = cell.Centre;
        GameObject.Add(new GameObject($"To {cell}", step) { beacon });
        return step;
    }

    private static async Task Forget(GameObject step)
    {
        await Seconds(FadingTime);
        step.Destroy();
    }
}
