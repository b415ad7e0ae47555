using System.Numerics;
using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// Shows an arrow at the end of the recommended path or, in a battle, at the piece that it is about. Hidden while a tutorial or the hint
/// hand is active.
/// </summary>
/// <param name="finder">Finds the path.</param>
/// <param name="hint">The hint hand, which has priority.</param>
public sealed class ObjectiveMarker(HintFinder finder, IdleHint hint) : Component, IGoalMarker
{
    /// <summary>Time between two updates in seconds, because the camera may have moved.</summary>
    private const double UpdateInterval = 0.5;
    private const double FadeTime = 0.5;

    /// <summary>Maximum camera movement between two updates that counts as standing still, in units.</summary>
    private const float Stillness = 0.01f;

    [Inject] private readonly BeaconSystem beaconSystem = null!;
    [Inject] private readonly PlayerPieceSystem players = null!;
    [Inject] private readonly TutorialManager tutorials = null!;
    [Inject(Optional = true)] private readonly BoardSequence? sequence = null;
    [Inject] private readonly HudObstacles obstacles = null!;
    [Inject] private readonly CameraSystem cameras = null!;
    [Inject] private readonly InventorySystem inventorySystem = null!;

    private BeaconGroup? group;
    private (Cell, string, int, int)? situation;
    private IReadOnlyList<Cell> stops = [];
    private double nextUpdate;
    private Vector2 view;
    private bool isInBattle;
    private BoardPiece? prize;
    private GameObject[] rewards = [];

    /// <summary>The last touch if it was on the arrow or the compass, and the cell that they marked then.</summary>
    private (Vector2 Point, Cell? Goal)? lastTouch;

    /// <summary>Creates the object of the beacon.</summary>
    public required Func<GameObject> Template { get; init; }

    /// <summary>The marked cell. While the player has switched the markers off, it is updated only in battles.</summary>
    public Cell? Goal { get; private set; }

    private bool IsFree => !tutorials.IsExplaining && !hint.IsPointing && sequence is not { IsMapOpen: true };

    /// <summary>
    /// Whether the player has no crown yet and so does not know the aim of a battle. The marker is then shown in battles even if it is
    /// switched off.
    /// </summary>
    private bool HasNoCrown => inventorySystem.Inventory.Count(Game.Content.Get<Item>("crown")) == 0;

    public Cell? FindStep(Vector2 point)
    {
        if (lastTouch is not var (touched, goal) || touched != point) return null;
        // Stay if the piece has reached the goal since the touch, which was the second one of a double tap.
        return players.Player?.BoardPiece.Cell == goal ? goal : finder.FindNextCell();
    }

    protected override void OnStarted()
    {
        rewards = [.. GameObject.Scene.All<IVisibleReward>(includeInactive: true).Cast<Component>().Select(one => one.GameObject)];
        var compass = GameObject.Scene.Find<BeaconCompass>(includeInactive: true);
        // Compare at the touch: when the piece can move again, the arrow may be elsewhere.
        foreach (var board in GameObject.Scene.All<Board>(includeInactive: true))
            board.CellTouched += touch => lastTouch = IsMarked(touch.Point) ? (touch.Point, Goal) : null;

        bool IsMarked(Vector2 point) => !beaconSystem.Silent
            && (Cell.At(point) == Goal || FindArrow()?.Covers(point) == true || compass?.Covers(point) == true);
    }

    protected override void Update()
    {
        if (players.Player?.GameObject is { } player && player.Find<BeaconAgent>() is null) player.Add(new BeaconAgent());
        if (finder.IsInBattle != isInBattle)
        {
            isInBattle = !isInBattle;
            (situation, prize, nextUpdate) = (null, null, 0);
            SetGoal(null);
        }
        if (isInBattle) UpdateBattleGoal();
        else if (beaconSystem.Silent) cameras.Destination = null;
        else UpdatePathGoal();
        if (group is not null) group.Enabled = IsFree && (prize is null || IsWaiting(prize));
    }

    /// <summary>Whether the piece is still on the marked cell and no piece of the player is about to land there.</summary>
    private bool IsWaiting(BoardPiece piece) => piece.IsAwake && piece.Cell == Goal
        && !(piece.GameObject.FindAbove<Board>()?.Controller?.Switcher.PlayerMoves is [.., var move] && move.To == Goal);

    private void UpdateBattleGoal()
    {
        if (Game.Clock.Time < nextUpdate) return;
        nextUpdate = Game.Clock.Time + UpdateInterval;
        prize = finder.FindBattleObjective();
        SetGoal(prize?.Cell);
    }

    /// <summary>
    /// Updates the path once per turn, because the search is expensive, and the marker every <see cref="UpdateInterval"/>.
    /// </summary>
    private void UpdatePathGoal()
    {
        var now = finder.StateKey;
        var isNew = now != situation;
        situation = now;
        if (now is null || !isNew && Game.Clock.Time < nextUpdate) return;
        if (isNew) stops = finder.FindPath();
        nextUpdate = Game.Clock.Time + UpdateInterval;
        var before = view;
        view = Game.Display.Camera?.GameObject.WorldPosition ?? default;
        cameras.Destination = stops.Count > 0 ? stops[^1] : null;
        SetGoal(Choose(isViewStill: !isNew && Vector2.Distance(view, before) < Stillness));
    }

    /// <summary>
    /// The last stop of the path. If a HUD control covers it and the camera can't move any further, the last visible stop before it.
    /// </summary>
    private Cell? Choose(bool isViewStill)
    {
        if (stops.Count == 0) return null;
        if (!IsCovered(stops[^1])) return stops[^1];
        if (isViewStill) return stops.LastOrDefault(stop => IsInView(stop) && !IsCovered(stop), stops[^1]);
        return Goal is { } goal && stops.Contains(goal) ? goal : null;

        bool IsInView(Cell cell) => Game.Display.Camera?.Sees(cell.Centre) == true;

        bool IsCovered(Cell cell) => IsInView(cell) && obstacles.Covers(cell.Centre);
    }

    private void SetGoal(Cell? goal)
    {
        if (goal != Goal)
        {
            Goal = goal;
            var before = group;
            group = goal is { } cell ? Open(cell) : null;
            if (before is not null)
            {
                before.Accomplished = true;
                _ = Run(() => DestroyAfterFade(before.GameObject));
            }
        }
        if (FindArrow() is not { } arrow) return;
        var placement = prize is null ? PlaceOnPath(Goal!.Value, players.Player!.BoardPiece) : PlaceAt(prize);
        arrow.Orientation = placement.FindSide(Game.Display.Camera?.View, FindCovered());
        arrow.GameObject.WorldPosition = placement.TipAt(arrow.Orientation);
    }

    private BoardBeaconRenderer? FindArrow() => group?.GameObject.FindBelow<BoardBeaconRenderer>(includeInactive: true);

    private static ArrowPlacement PlaceOnPath(Cell goal, BoardPiece player) => new(goal, player.GameObject.FindAbove<Board>()!.Root, [player]);

    /// <summary>Places the arrow in a battle, where it must not hide any piece.</summary>
    private static ArrowPlacement PlaceAt(BoardPiece prize)
    {
        var board = prize.GameObject.FindAbove<Board>()!;
        return new(prize.Cell, board, [.. board.Pieces.Where(piece => piece != prize && piece.Type == BoardPieceType.Chess && piece.IsAwake)]);
    }

    /// <summary>World rectangles that the arrow must avoid.</summary>
    private IEnumerable<SKRect> FindCovered() =>
    [
        .. rewards.Where(reward => reward.IsActiveInTree).Select(reward => ArrowPlacement.Cover(reward, Cell.At(reward.WorldPosition))),
        .. Game.Display.Camera is { } camera ? obstacles.GetBounds(camera.View) : [],
    ];

    private BeaconGroup Open(Cell cell)
    {
        var step = new BeaconGroup { IgnoresSilence = isInBattle && HasNoCrown };
        var beacon = Template();
        beacon.Position = cell.Centre;
        GameObject.Add(new GameObject($"To {cell}", step) { beacon });
        return step;
    }

    private static async Task DestroyAfterFade(GameObject step)
    {
        await Seconds(FadeTime);
        step.Destroy();
    }
}
