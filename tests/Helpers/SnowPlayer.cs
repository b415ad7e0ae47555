namespace Pawnhollow.Tests;

/// <summary>Plays the third chapter, the snow, and knows its solution.</summary>
public sealed class SnowPlayer(string? folder = null) : ChapterDriver(nameof(Content.SnowChapter), Rows, folder)
{
    public const int Rows = 25;

    /// <summary>The shortest path over each board, up to the first cell of the next one.</summary>
    public static readonly IReadOnlyList<Action<ChapterDriver>> Boards =
    [
        child =>
        {
            child.Step("3,0");
            child.Walk("8,4 9,4 10,4 11,4");
        },
        child => child.Walk("12,4 13,5 14,6 15,5 16,6 17,5 18,4 19,4 20,4"),
        child =>
        {
            // A detour to the mitten behind the stall.
            child.Walk("21,3 21,2 21,1 21,2 22,3 22,4 23,5 24,4 25,4 26,4 27,4 28,4 29,4 30,5 31,6 31,7");
        },
        child =>
        {
            child.WalkAs("b", "27,11 24,8");
            child.WalkAs("k", "23,8 22,8");
        },
        child =>
        {
            child.WalkAs("b", "19,11");
            child.WalkAs("k", "18,11");
            child.WalkAs("b", "15,14");
            child.WalkAs("k", "14,14 13,14");
        },
        child =>
        {
            child.Walk("12,15 11,14 10,14");
            child.UsePassage("9,14", "47,6");
            child.WalkAs("b", "45,8 41,4");
            child.UsePassage("39,6", "7,14");
            child.WalkAs("k", "6,14 5,15 4,16 4,17");
        },
        child => child.Walk("4,18 5,19 6,20 7,21 8,22 9,21 10,22 11,21 12,22 13,21 14,21"),
        child =>
        {
            child.EnterBattle("15,21", "snow-8-battle");
            child.PlayBattleMoves("15,22-17,20 17,20-18,19");
            child.Walk("17,20 18,21 19,21 20,21 21,21");
        },
        child =>
        {
            child.Walk("21,20");
            child.WalkAs("b", "24,17");
            child.WalkAs("r", "28,17");
            child.WalkAs("n", "30,18");
        },
    ];

    public static Cell At(string place) => ParseCell(place, Rows);
}
