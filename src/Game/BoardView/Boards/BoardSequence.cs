using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// The boards of a chapter in the order in which one walks over them. One sees that of the child's piece with all that is on it, and the
/// ground of the others through tracing paper. Where the child has been not long ago, also friends shine through the paper.
/// </summary>
[Stored("BoardTrail")]
public sealed class BoardSequence : Component
{
    private const double LiftingTime = 0.6;

    [Inject] private readonly PlayerPieceSystem players = null!;

    private Stretch[] stretches = [];

    /// <summary>The number of the board to which the way is open; it counts as long as that is the next one.</summary>
    private int opened = -1;

    public IReadOnlyList<Board> Boards { get; set; } = [];

    /// <summary>Where the child's piece is.</summary>
    public Board? Current => CurrentIndex < 0 ? null : Boards[CurrentIndex];

    /// <summary>The number of that board, from 0; less before the child has come.</summary>
    public int CurrentIndex { get; private set; } = -1;

    /// <summary>The number of the farthest board on which it has been, from 0.</summary>
    [Stored("reached")] public int FarthestIndex { get; private set; }

    /// <summary>As on a map: one sees the ground of all boards, and those where the child has been without paper.</summary>
    public bool IsMapOpen
    {
        get;
        set
        {
            field = value;
            if (CurrentIndex >= 0) ShowBoards(LiftingTime);
        }
    }

    /// <summary>Its squares, with those of the fields of battle that lie on it.</summary>
    public IReadOnlySet<Cell> CurrentCells => CellsOf(CurrentIndex);

    /// <summary>Those of the board to which the way leads.</summary>
    public IReadOnlySet<Cell> NextCells => CellsOf(CurrentIndex + 1);

    /// <summary>Whether one comes to the next board there: on a square of it right beside the child's board.</summary>
    public bool IsEntryOfNextBoard(Cell cell) => NextCells.Contains(cell)
        && CurrentCells.Any(own => (own - cell).Steps == 1);

    /// <summary>The child's piece has come to another board, or to the first one.</summary>
    public event Action<Board>? Changed;

    /// <summary>Takes the paper off the next board, as a sign that the way is open.</summary>
    public void RevealNext()
    {
        opened = CurrentIndex + 1;
        ShowBoards(LiftingTime);
    }

    private HashSet<Cell> CellsOf(int number) => CurrentIndex >= 0 && number < stretches.Length ? stretches[number].Cells : [];

    protected override void OnCreated()
    {
        stretches = [.. Boards.Select(board => new Stretch(board))];
        foreach (var stretch in stretches) stretch.SpreadPlain(stretches.Except([stretch]).SelectMany(other => other.Land).Select(square => square.Cell));
        // Among the layers of its board, with which it is hidden while the child is in a house.
        foreach (var (board, stretch) in Boards.Zip(stretches)) board.GameObject.Child("Layers")!.Add(new GameObject("Paper", [stretch.Paper, .. stretch.Far]));
    }

    protected override void Update()
    {
        if (players.Player.IfAlive()?.BoardPiece.Cell is not { } cell || CurrentIndex >= 0 && stretches[CurrentIndex].Cells.Contains(cell)) return;
        var now = Array.FindIndex(stretches, stretch => stretch.Cells.Contains(cell));
        if (now < 0) return;
        var seconds = CurrentIndex < 0 ? 0 : LiftingTime;
        CurrentIndex = now;
        FarthestIndex = Math.Max(FarthestIndex, now);
        ShowBoards(seconds);
        Changed.Raise(Boards[now]);
    }

    private void ShowBoards(double seconds)
    {
        StopRoutines();
        for (var i = 0; i < stretches.Length; i++)
        {
            var isNear = IsMapOpen || Math.Abs(i - CurrentIndex) <= 2;
            var isBare = i == CurrentIndex || i == opened && i == CurrentIndex + 1 || IsMapOpen && i <= FarthestIndex;
            stretches[i].Show(this, isNear ? 1 : 0, isBare ? 1 : 0, seconds);
        }
    }

    /// <summary>One board with the fields of battle that lie on it.</summary>
    private sealed class Stretch
    {
        /// <summary>How much of all that stands on a board shines through the paper.</summary>
        private const float Shine = 0.85f;

        private readonly BoardRenderer[] renderers;
        private bool isKnown;
        private float nearness = 1;
        private float life = 1;

        public Stretch(Board board)
        {
            Board[] boards = [.. board.SelfAndSubBoards];
            renderers = [.. boards.Select(one => one.Renderer).OfType<BoardRenderer>()];
            Cells = [.. boards.SelectMany(one => one.Navigation)];
            var tiles = renderers.SelectMany(renderer => renderer.Layers).SelectMany(layer => layer.Tiles).ToArray();
            // Water stays as dark as the sea around it.
            Paper = new InactiveBoardOverlay(Cells.Except(tiles.Where(tile => tile.Value.IsWater).Select(tile => tile.Key)));
            Land = [.. tiles.Where(tile => tile.Value.Shore is not null).Select(tile => (tile.Key, tile.Value.Shore!.Flat))];
        }

        public HashSet<Cell> Cells { get; }

        public InactiveBoardOverlay Paper { get; }

        /// <summary>Its squares on land, with the colour of the plain around them.</summary>
        public IReadOnlyList<(Cell Cell, SKColor Plain)> Land { get; }

        public IReadOnlyList<GroundHorizonFade> Far { get; private set; } = [];

        /// <param name="others">The land of the other boards.</param>
        public void SpreadPlain(IEnumerable<Cell> others) =>
            Far = [.. Land.GroupBy(square => square.Plain, square => square.Cell).Select(land => GroundHorizonFade.Of([.. land], others, land.Key))];

        /// <param name="owner">To whom the work belongs.</param>
        /// <param name="toNearness">From 0 to 1. On boards that are far away nothing shines through the paper.</param>
        /// <param name="toLife">How much of it is in play; the rest lies under paper.</param>
        /// <param name="seconds">How long that takes.</param>
        public void Show(BoardSequence owner, float toNearness, float toLife, double seconds)
        {
            var (fromNearness, fromLife) = (nearness, life);
            if (seconds == 0) Set(toNearness, toLife);
            else if (fromNearness != toNearness || fromLife != toLife)
            {
                _ = owner.Run(async () => await Tween(seconds, Ease.QuadInOut,
                    t => Set(fromNearness + (toNearness - fromNearness) * t, fromLife + (toLife - fromLife) * t)));
            }
        }

        private void Set(float nextNearness, float nextLife)
        {
            (nearness, life) = (nextNearness, nextLife);
            isKnown |= life == 1;
            Paper.Opacity = 1 - life;
            foreach (var land in Far) land.Opacity = 1 - life;
            var things = isKnown ? nearness * float.Lerp(Shine, 1, life) : life;
            foreach (var layer in renderers.SelectMany(renderer => renderer.Layers))
            {
                if (layer.Layer == BoardLayer.Ground || layer.Layer == BoardLayer.GroundOver)
                {
                    // What lies flat on the ground, such as a price, belongs to who stands beside it.
                    foreach (var one in layer.ObjectRenderers) one.Alpha = things;
                    continue;
                }
                layer.Alpha = layer.Layer == BoardLayer.Pieces ? things : life;
            }
        }
    }
}
