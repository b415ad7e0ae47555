namespace Pawnhollow.Engine;

/// <summary>The only source of random numbers in a game, so that the same seed and the same input give the same frames.</summary>
public sealed class RandomNumbers(int seed)
{
    private readonly Random random = new(seed);

    /// <summary>Returns a number from lowest up to, but not including, highest.</summary>
    public float Float(float lowest = 0, float highest = 1) => lowest + (highest - lowest) * random.NextSingle();

    /// <summary>Returns an integer from lowest up to, but not including, end. Returns lowest if the range is empty.</summary>
    public int Int(int lowest, int end) => end <= lowest ? lowest : random.Next(lowest, end);

    /// <summary>Returns the items in random order. All orders are equally likely.</summary>
    public T[] Shuffle<T>(params IEnumerable<T> items)
    {
        T[] shuffled = [.. items];
        random.Shuffle(shuffled);
        return shuffled;
    }

    public T Pick<T>(IReadOnlyList<T> list) => list.Count > 0
        ? list[random.Next(list.Count)]
        : throw new ArgumentException("Can't pick from an empty list.", nameof(list));
}
