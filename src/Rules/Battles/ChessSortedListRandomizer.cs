namespace Pawnhollow.Rules;

/// <summary>A bag of moves that are made at random and others that are thought out. Over each bag the share is exact.</summary>
/// <param name="random">The chance of the game.</param>
/// <param name="listSize">How many moves are in the bag.</param>
/// <param name="randomSize">How many of them are made at random.</param>
public sealed class ChessSortedListRandomizer(RandomNumbers random, int listSize, int randomSize)
{
    private readonly List<bool> left = [];

    /// <summary>Whether the next move is made at random.</summary>
    public bool IsRandom()
    {
        if (left.Count == 0) left.AddRange(Enumerable.Range(0, listSize).Select(index => index < randomSize));
        var index = random.Int(0, left.Count);
        var drawn = left[index];
        left.RemoveAt(index);
        return drawn;
    }
}
