namespace Pawnhollow.Tests;

/// <summary>A child who plays the second chapter.</summary>
public static class MeadowPlayer
{
    /// <summary>The shortest ways over the boards, each to the first square of the next.</summary>
    public static readonly IReadOnlyList<Action<ChapterPlayer>> Boards =
    [
        child =>
        {
            child.As("r", "6,21");
            // He has just hopped there.
            child.As("k", "6,22 7,22");
            child.As("n", "9,21");
            child.As("k", "10,21 11,21");
        },
        child =>
        {
            child.As("k", "12,21");
            child.As("n", "13,23 15,22 17,21 19,22");
            child.As("k", "20,21 21,21");
        },
        child =>
        {
            child.As("k", "22,21 23,21");
            child.As("n", "25,20 27,19 29,18");
            child.As("k", "29,17");
        },
        child =>
        {
            child.As("r", "29,15");
            // Somebody may stroll about there.
            child.As("k", "28,14 27,14 26,14 25,14 24,14 23,14 22,14 21,14 20,14");
        },
        child =>
        {
            child.As("r", "17,14");
            child.As("n", "15,13");
            child.As("k", "15,14");
            child.As("r", "13,14");
            child.As("k", "12,14");
        },
        child =>
        {
            child.As("n", "10,13");
            child.As("p", "10,12");
            child.As("n", "9,10");
            child.As("r", "9,8");
            child.As("k", "9,7");
        },
        child =>
        {
            child.Enter("9,6", "meadow-7-battle");
            child.Fight("9,6-9,4 9,4-9,3 9,3-14,3");
            child.As("k", "15,4 16,4");
        },
        child =>
        {
            child.Enter("17,4", "meadow-8-battle");
            child.Fight("19,5-20,3 20,3-19,1");
            child.As("k", "20,2 21,3 22,4 23,4 24,4");
        },
        child => child.As("r", "24,7 32,7 32,4"),
    ];
}
