namespace Pawnhollow.Engine;

/// <summary>The one source of chance in a game: the same seed and the same taps give the same frames.</summary>
public sealed class RandomNumbers(int seed)
{
    private readonly Random random = new(seed);

    /// <summary>A number from lowest to highest.</summary>
    public float Float(float lowest = 0, float highest = 1) => lowest + (highest - lowest) * random.NextSingle();

    /// <summary>A whole number from lowest up to, but not including, end. An empty range gives its lower end.</summary>
    public int Int(int lowest, int end) => end <= lowest ? lowest : random.Next(lowest, end);

    /// <summary>The same things in another order, each order as likely as the others.</summary>
    public T[] Shuffle<T>(params IEnumerable<T> items)
    {
        T[] mixed = [.. items];
        random.Shuffle(mixed);
        return mixed;
    }

    public T Pick<T>(IReadOnlyList<T> list) => list.Count > 0
        ? list[random.Next(list.Count)]
        : throw new ArgumentException("There is nothing to pick from: the list is empty.", nameof(list));
}
