namespace Pawnhollow.Tests;

/// <summary>Solution of the last chapter, the castle.</summary>
public static class CastlePlayer
{
    /// <summary>The shortest path over each board, up to the first cell of the next one.</summary>
    public static readonly IReadOnlyList<Action<ChapterDriver>> Boards =
    [
        child =>
        {
            child.WalkAs("n", "2,24 4,23");
            child.WalkAs("r", "6,23");
            child.WalkAs("n", "4,24");
            child.WalkAs("r", "4,19 4,18");
        },
        child =>
        {
            child.WalkAs("n", "6,17");
            child.WalkAs("k", "7,17");
            // The spikes block every attempt until the piece has moved elsewhere first.
            child.TryBlockedMove("8,17");
            child.TryBlockedMove("8,17");
            child.Walk("7,16 8,17 9,16 9,15 9,14 9,13");
        },
        child =>
        {
            child.WalkAs("k", "8,12 7,11 7,12 7,11 6,10 5,9 4,8 3,8 2,7");
        },
        child =>
        {
            child.Walk("2,6 2,5");
            child.Step("2,4");
            child.Step("7,3");
            child.Walk("13,3 14,3");
        },
        child =>
        {
            // Wait until the mouse has come round its barrel.
            child.Walk("15,3 16,3 16,2 16,3 16,2 16,3 17,3");
            child.Walk("17,2 18,2 19,2 20,3 21,3");
            child.Game.Wait(1.5);
            child.Walk("22,3 23,3 24,3");
        },
        child =>
        {
            child.WalkAs("q", "28,3 31,6 31,7 31,8");
        },
        child =>
        {
            child.WinBattle("31,9");
            child.SwitchPiece("q");
            child.GoTo("27,11");
            child.WalkAs("r", "26,11 25,11 25,13 25,14");
        },
        child =>
        {
            child.SwitchPiece("r");
            child.TryBlockedMove("25,17");
            child.Walk("25,15");
            child.WalkAs("n", "26,17");
            child.WalkAs("r", "21,17 20,17");
        },
        child =>
        {
            child.WalkAs("r", "20,22 18,22");
            child.WinBattle("17,22");
            child.SwitchPiece("q");
            child.GoTo("15,20");
        },
        child =>
        {
            child.WinBattle("15,19");
            child.SwitchPiece("q");
            child.GoTo("15,14");
        },
        child =>
        {
            child.WalkAs("q", "15,13 15,8");
            child.WinBattle("15,7");
        },
    ];
}
