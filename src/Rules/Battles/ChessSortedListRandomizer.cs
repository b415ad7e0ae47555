namespace Pawnhollow.Rules;

/// <summary>Decides which moves are random. It draws without replacement, so the share is exact in each series of moves.</summary>
/// <param name="listSize">Number of moves in a series.</param>
/// <param name="randomSize">Number of random moves in a series.</param>
public sealed class ChessSortedListRandomizer(RandomNumbers random, int listSize, int randomSize)
{
    private readonly List<bool> left = [];

    /// <summary>Returns whether the next move is random.</summary>
    public bool IsRandom()
    {
        if (left.Count == 0) left.AddRange(Enumerable.Range(0, listSize).Select(index => index < randomSize));
        return random.Take(left);
    }
}
