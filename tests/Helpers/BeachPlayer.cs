namespace Pawnhollow.Tests;

/// <summary>Plays the first chapter, the beach, and knows its solution.</summary>
public sealed class BeachPlayer(string? folder = null, bool fromTitle = false)
    : ChapterDriver(nameof(Content.BeachChapter), Rows, folder, fromTitle)
{
    public const int Rows = 20;

    /// <summary>The shortest path over each board, up to the first cell of the next one.</summary>
    public static readonly IReadOnlyList<Action<ChapterDriver>> Boards =
    [
        child => child.Walk("9,16 10,16 11,17 12,17 13,16 14,16 15,16"),
        child => child.Walk("16,17 17,16 18,16 19,16 20,16 21,16 22,16 23,16"),
        child => child.Walk("24,16 25,16 25,15 25,14 25,13 25,12 26,11 26,10"),
        child => child.Walk("25,9 24,8 23,8 22,8 21,8 20,8 19,9 18,9"),
        child => child.Walk("17,9 16,10 16,9 15,9 14,9 13,9 12,9 11,9 10,9 9,9"),
        child =>
        {
            child.SwitchPiece("r");
            child.Walk("5,9 5,6 2,6 2,5");
            child.SwitchPiece("k");
            child.Walk("2,4");
        },
        child => child.Walk("3,3 4,3 5,3 6,2 7,2 8,2 9,2 10,2 11,2"),
        child =>
        {
            child.EnterBattle("12,2", "beach-8-battle");
            child.PlayBattleMoves("12,1-15,1 15,1-15,2 15,2-16,2");
            child.Walk("17,2 18,2");
        },
        child =>
        {
            child.EnterBattle("19,2", "beach-9-hunt");
            child.PlayBattleMoves("19,3-20,3 20,3-20,4 20,4-23,4");
            child.Walk("24,3 25,2");
        },
    ];

    public static Cell At(string place) => ParseCell(place, Rows);
}
