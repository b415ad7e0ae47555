using Pawnhollow.Content;

namespace Pawnhollow.Tests;

/// <summary>What tests need to know of a chapter, for the search for dead ends, the solver, random taps and killed processes.</summary>
/// <param name="Chapter">Name of the chapter's scene.</param>
/// <param name="Rows">Height of the map, in rows.</param>
/// <param name="Goals">Cells at which the chapter ends, as "column,row" from the top left corner of the map.</param>
public sealed record ChapterTestData(string Chapter, int Rows, string Goals)
{
    public static readonly ChapterTestData Beach = new(nameof(BeachChapter), BeachPlayer.Rows, "25,2")
    {
        BoardStarts = "8,16 15,16 23,16 26,10 18,9 9,9 2,4 11,2 18,2",
        Boards = BeachPlayer.Boards,
        KillAfter = 5,
        CreateModel = piece => piece.GameObject.Find<PinchingCrab>() is null ? null : new CrabModel(piece),
    };

    public static readonly ChapterTestData Meadow = new(nameof(MeadowChapter), 24, "31,3 31,4 32,4")
    {
        BoardStarts = "1,21 11,21 21,21 29,17 20,14 12,14 9,7 16,4 24,4",
        Boards = MeadowPlayer.Boards,
        KillAfter = 5,
        CreateModel = piece => piece.GameObject.Find<BreakfastGuest>() is not null ? new BreakfastKnightModel(piece)
            : piece.GameObject.Find<NightRook>() is not null ? new NightRookModel(piece)
            : null,
    };

    public static readonly ChapterTestData Snow = new(nameof(SnowChapter), SnowPlayer.Rows, "30,18 30,17 31,18")
    {
        BoardStarts = "8,4 11,4 20,4 31,7 22,8 13,14 4,17 14,21 21,21",
        Boards = SnowPlayer.Boards,
        KillAfter = 8,
        CreateModel = piece => piece.GameObject.Find<Sledge>() is not null ? new SledgeModel(piece)
            : piece.GameObject.Find<WaltzingPenguin>() is not null ? new PenguinModel(piece)
            : null,
    };

    /// <summary>Ends with the final battle.</summary>
    public static readonly ChapterTestData Castle = new(nameof(CastleChapter), 28, "15,7")
    {
        BoardStarts = "4,25 4,18 9,13 2,7 14,3 24,3 31,7 25,14 20,17 15,20 15,14",
        Boards = CastlePlayer.Boards,
        CreateModel = piece => piece.GameObject.Find<Drawbridge>() is not null ? new DrawbridgeModel(piece)
            : piece.GameObject.Find<Guard>() is not null ? new GuardModel(piece)
            : piece.GameObject.Find<Sleepwalker>() is not null ? new SleepwalkerModel(piece)
            : piece.GameObject.Find<Mouse>() is not null ? new MouseModel(piece)
            : null,
    };

    /// <summary>All chapters in the order of the story.</summary>
    public static IReadOnlyList<ChapterTestData> Story { get; } = [Beach, Meadow, Snow, Castle];

    /// <summary>The chapters by the names of their scenes.</summary>
    public static IReadOnlyDictionary<string, ChapterTestData> All { get; } = Story.ToDictionary(book => book.Chapter);

    /// <summary>The scene names, for tests that play each chapter.</summary>
    public static TheoryData<string> Names => [.. All.Keys];

    /// <summary>The first cell of each board.</summary>
    public required string BoardStarts { get; init; }

    /// <summary>The shortest path over each board, up to the first cell of the next one.</summary>
    public required IReadOnlyList<Action<ChapterDriver>> Boards { get; init; }

    /// <summary>
    /// Number of boards after which the short form of <c>KillTests</c> kills the process, such as after a purchase or a won battle. By default
    /// all boards.
    /// </summary>
    public int KillAfter { get => field == 0 ? Boards.Count : field; init; }

    /// <summary>
    /// Creates the model of a creature whose reactions can't be read from its components. <see cref="GenericPieceModel"/> covers the
    /// others.
    /// </summary>
    public Func<BoardPiece, PieceModel?> CreateModel { get; init; } = _ => null;

    public bool IsGoal(Cell cell) => Goals.Split(' ').Any(goal => ChapterDriver.ParseCell(goal, Rows) == cell);

    /// <summary>
    /// Whether the chapter is finished: all battles are won and, unless it ends with the final battle, the piece is on a goal.
    /// </summary>
    public bool IsFinished(ChapterDriver child)
    {
        var fights = child.Scene.All<BattleRuler>(includeInactive: true).ToArray();
        return Array.TrueForAll(fights, fight => fight.IsWon)
            && (IsGoal(child.PlayerPiece.Cell) || Array.Exists(fights, fight => fight.IsFinalBattle));
    }

    public ChapterDriver Open(string? folder = null, bool fromTitle = false) => new(Chapter, Rows, folder, fromTitle);
}
