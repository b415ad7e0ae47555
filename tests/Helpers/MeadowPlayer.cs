namespace Pawnhollow.Tests;

/// <summary>Solution of the second chapter, the meadow.</summary>
public static class MeadowPlayer
{
    /// <summary>The shortest path over each board, up to the first cell of the next one.</summary>
    public static readonly IReadOnlyList<Action<ChapterDriver>> Boards =
    [
        child =>
        {
            child.WalkAs("r", "6,21");
            // The knight hops to one of these cells, meets the king there, and joins the player.
            child.WalkAs("k", "6,22 7,22");
            child.WalkAs("n", "9,21");
            child.WalkAs("k", "10,21 11,21");
        },
        child =>
        {
            child.WalkAs("k", "12,21");
            child.WalkAs("n", "13,23 15,22 17,21 19,22");
            child.WalkAs("k", "20,21 21,21");
        },
        child =>
        {
            child.WalkAs("k", "22,21 23,21");
            child.WalkAs("n", "25,20 27,19 29,18");
            child.WalkAs("k", "29,17");
        },
        child =>
        {
            child.WalkAs("r", "29,15");
            // A creature wanders around here and could block a long rook move, so the king walks cell by cell.
            child.WalkAs("k", "28,14 27,14 26,14 25,14 24,14 23,14 22,14 21,14 20,14");
        },
        child =>
        {
            child.WalkAs("r", "17,14");
            child.WalkAs("n", "15,13");
            child.WalkAs("k", "15,14");
            child.WalkAs("r", "13,14");
            child.WalkAs("k", "12,14");
        },
        child =>
        {
            child.WalkAs("n", "10,13");
            child.WalkAs("p", "10,12");
            child.WalkAs("n", "9,10");
            child.WalkAs("r", "9,8");
            child.WalkAs("k", "9,7");
        },
        child =>
        {
            child.EnterBattle("9,6", "meadow-7-battle");
            child.PlayBattleMoves("9,6-9,4 9,4-9,3 9,3-14,3");
            child.WalkAs("k", "15,4 16,4");
        },
        child =>
        {
            child.EnterBattle("17,4", "meadow-8-battle");
            child.PlayBattleMoves("19,5-20,3 20,3-19,1");
            child.WalkAs("k", "20,2 21,3 22,4 23,4 24,4");
        },
        child => child.WalkAs("r", "24,7 32,7 32,4"),
    ];
}
