using SkiaSharp;

namespace Pawnhollow;

/// <summary>
/// The boards of a chapter in walking order. Shows the board of the player's piece in full and covers the others with a translucent
/// overlay. On nearby boards that the player has visited, the pieces show through it.
/// </summary>
[Stored("BoardTrail")]
public sealed class BoardSequence : Component
{
    private const double LiftingTime = 0.6;

    [Inject] private readonly PlayerPieceSystem players = null!;

    private readonly HashSet<Cell> lookouts = [];
    private Section[] sections = [];
    private bool isAtLookout;

    public IReadOnlyList<Board> Boards { get; set; } = [];

    /// <summary>The board of the player's piece; null until the piece has appeared on one.</summary>
    public Board? Current => CurrentIndex < 0 ? null : Boards[CurrentIndex];

    /// <summary>Index of <see cref="Current"/>; -1 if that is null.</summary>
    public int CurrentIndex { get; private set; } = -1;

    /// <summary>Index of the farthest board that the player's piece has reached.</summary>
    [Stored("reached")] public int FarthestIndex { get; private set; }

    /// <summary>Whether the map is open. If so, all boards that the player has reached are shown without the overlay.</summary>
    public bool IsMapOpen
    {
        get;
        set
        {
            field = value;
            if (CurrentIndex >= 0) ShowBoards(LiftingTime);
        }
    }

    /// <summary>Cells of the current board, including the battle boards on it.</summary>
    public IReadOnlySet<Cell> CurrentCells => CellsOf(CurrentIndex);

    /// <summary>Cells of the next board, including the battle boards on it.</summary>
    public IReadOnlySet<Cell> NextCells => CellsOf(CurrentIndex + 1);

    /// <summary>Returns whether the cell belongs to the next board and lies right beside the current one.</summary>
    public bool IsEntryOfNextBoard(Cell cell) => NextCells.Contains(cell)
        && CurrentCells.Any(own => (own - cell).Steps == 1);

    /// <summary>Raised when the player's piece reaches another board, or the first one.</summary>
    public event Action<Board>? Changed;

    /// <summary>
    /// Removes the overlay from the next board while the player's piece stands on this cell, as a sign that the exit is open.
    /// </summary>
    public void AddLookout(Cell cell) => lookouts.Add(cell);

    private HashSet<Cell> CellsOf(int number) => CurrentIndex >= 0 && number < sections.Length ? sections[number].Cells : [];

    protected override void OnCreated()
    {
        sections = [.. Boards.Select(board => new Section(board))];
        foreach (var section in sections) section.CreateHorizonFades(sections.Except([section]).SelectMany(other => other.Land).Select(square => square.Cell));
        // Add the overlay to the layers of its board, so that it is hidden with them while the player is in a house.
        foreach (var (board, section) in Boards.Zip(sections))
            board.GameObject.Child("Layers")!.Add(new GameObject("Paper", [section.Overlay, .. section.HorizonFades]));
    }

    protected override void Update()
    {
        if (players.Player?.BoardPiece.Cell is not { } cell) return;
        var isNewBoard = !CurrentCells.Contains(cell);
        var now = isNewBoard ? Array.FindIndex(sections, section => section.Cells.Contains(cell)) : CurrentIndex;
        if (now < 0 || !isNewBoard && lookouts.Contains(cell) == isAtLookout) return;
        var seconds = CurrentIndex < 0 ? 0 : LiftingTime;
        (CurrentIndex, isAtLookout) = (now, lookouts.Contains(cell));
        FarthestIndex = Math.Max(FarthestIndex, now);
        ShowBoards(seconds);
        if (isNewBoard) Changed.Raise(Boards[now]);
    }

    private void ShowBoards(double seconds)
    {
        StopRoutines();
        for (var i = 0; i < sections.Length; i++)
        {
            var isNear = IsMapOpen || Math.Abs(i - CurrentIndex) <= 2;
            var isRevealed = i == CurrentIndex || isAtLookout && i == CurrentIndex + 1 || IsMapOpen && i <= FarthestIndex;
            sections[i].IsKnown = i <= FarthestIndex;
            sections[i].Show(this, isNear ? 1 : 0, isRevealed ? 1 : 0, seconds);
        }
    }

    /// <summary>A board with the battle boards on it.</summary>
    private sealed class Section
    {
        /// <summary>Opacity of pieces and objects below the overlay.</summary>
        private const float CoveredOpacity = 0.85f;

        private readonly BoardRenderer[] renderers;
        private float nearness = 1;
        private float reveal = 1;

        public Section(Board board)
        {
            Board[] boards = [.. board.SelfAndSubBoards];
            renderers = [.. boards.Select(one => one.Renderer).OfType<BoardRenderer>()];
            Cells = [.. boards.SelectMany(one => one.Navigation)];
            var tiles = renderers.SelectMany(renderer => renderer.Layers).SelectMany(layer => layer.Tiles).ToArray();
            // Leave water uncovered, so that it looks like the sea around it.
            Overlay = new InactiveBoardOverlay(Cells.Except(tiles.Where(tile => tile.Value.IsWater).Select(tile => tile.Key)));
            Land = [.. tiles.Where(tile => tile.Value.Shore is not null).Select(tile => (tile.Key, tile.Value.Shore!.Flat))];
        }

        public HashSet<Cell> Cells { get; }

        public InactiveBoardOverlay Overlay { get; }

        /// <summary>Land cells, with the colour of the open land around them.</summary>
        public IReadOnlyList<(Cell Cell, SKColor Plain)> Land { get; }

        public IReadOnlyList<GroundHorizonFade> HorizonFades { get; private set; } = [];

        /// <summary>Whether the player has been on the board. Its pieces show through the overlay from then on.</summary>
        public bool IsKnown { get; set; }

        /// <param name="others">Land cells of the other boards, which the horizon fades must not cover.</param>
        public void CreateHorizonFades(IEnumerable<Cell> others) =>
            HorizonFades = [.. Land.GroupBy(square => square.Plain, square => square.Cell)
                .Select(land => GroundHorizonFade.FromCells([.. land], others, land.Key))];

        /// <param name="owner">Component that runs the animation.</param>
        /// <param name="toNearness">Opacity factor of the pieces: 1 on nearby boards, 0 on distant ones, where nothing shows through the
        /// overlay.</param>
        /// <param name="toReveal">1 shows the board in full, 0 covers it with the overlay.</param>
        /// <param name="seconds">Duration; 0 applies the change at once.</param>
        public void Show(BoardSequence owner, float toNearness, float toReveal, double seconds)
        {
            var (fromNearness, fromReveal) = (nearness, reveal);
            if (seconds == 0) Set(toNearness, toReveal);
            else if (fromNearness != toNearness || fromReveal != toReveal)
            {
                // Use real time, because an open map pauses the game.
                _ = owner.Run(async () => await RealTween(seconds, Ease.QuadInOut,
                    t => Set(fromNearness + (toNearness - fromNearness) * t, fromReveal + (toReveal - fromReveal) * t)));
            }
        }

        private void Set(float nextNearness, float nextReveal)
        {
            (nearness, reveal) = (nextNearness, nextReveal);
            Overlay.Opacity = 1 - reveal;
            foreach (var land in HorizonFades) land.Opacity = 1 - reveal;
            var objectOpacity = IsKnown ? nearness * float.Lerp(CoveredOpacity, 1, reveal) : reveal;
            foreach (var layer in renderers.SelectMany(renderer => renderer.Layers))
            {
                if (layer.Layer == BoardLayer.Ground || layer.Layer == BoardLayer.GroundOver)
                {
                    // Flat objects on the ground, such as a price, belong to a piece beside them and fade with it.
                    foreach (var one in layer.ObjectRenderers) one.Alpha = objectOpacity;
                    continue;
                }
                layer.Alpha = layer.Layer == BoardLayer.Pieces ? objectOpacity : reveal;
            }
        }
    }
}
