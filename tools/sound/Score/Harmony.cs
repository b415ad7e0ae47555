/*
 * Turns chord names into a bass and three voices, trying each allowed triple in a fixed range and
 * keeping the cheapest. Each result is the starting point of the next search, so the chords of a
 * passage must be looked up in playing order on one instance.
 */
namespace Pawnhollow.Sound;

/// <summary>Finds the voices of chords: those nearest to the previous chord, so that they move as little as possible.</summary>
internal sealed class Harmony
{
    private int[] last = [55, 59, 62];

    /// <summary>Parses "G", "Em7" or "D7/F#".</summary>
    public Chord Find(string name, double start, double length)
    {
        var slash = name.Split('/');
        var letters = slash[0].Length > 1 && slash[0][1] is '#' or 'b' ? 2 : 1;
        // The loops below move the bass into 40 to 51, exactly one octave: D2 is 38 and becomes
        // 50.
        int root = Pitch.Parse(slash[0][..letters] + "2"), bass = slash.Length > 1 ? Pitch.Parse(slash[1] + "2") : root;
        while (bass < 40) bass += 12;
        while (bass > 51) bass -= 12;
        int[] sounds = [.. Steps(slash[0][letters..]).Select(step => (root + step) % 12)];
        return new Chord(start, length, name, bass, last = Voices(sounds));
    }

    /// <summary>
    /// Three steps per kind, one for each voice: "7", "m7" and "maj7" give up the fifth, "add9" the
    /// root.
    /// </summary>
    private static int[] Steps(string kind) => kind switch
    {
        "" => [0, 4, 7],
        "m" => [0, 3, 7],
        "7" => [0, 4, 10],
        "m7" => [0, 3, 10],
        "maj7" => [0, 4, 11],
        "sus" => [0, 5, 7],
        "sus7" => [0, 5, 10],
        "m6" => [0, 3, 9],
        "add9" => [2, 4, 7],
        "dim" => [0, 3, 6],
        _ => throw new FormatException($"no chord of the kind \"{kind}\"")
    };

    private int[] Voices(int[] sounds)
    {
        var best = last;
        var least = double.MaxValue;
        for (var a = 52; a <= 64; a++)
            for (var b = a + 2; b <= 69; b++)
                for (var c = b + 2; c <= Math.Min(71, a + 14); c++)
                {
                    if (!sounds.All(sound => a % 12 == sound || b % 12 == sound || c % 12 == sound)) continue;
                    double distance = Math.Abs(a - last[0]) + Math.Abs(b - last[1]) + Math.Abs(c - last[2]);
                    // A middle voice far from 60 and neighbours two semitones apart cost extra.
                    // From 55, 59, 62 to C, the voices 55, 60, 64 win with 0 + 1 + 2 = 3.
                    distance += 0.15 * Math.Abs(b - 60) + (b - a == 2 || c - b == 2 ? 1 : 0);
                    if (distance >= least) continue;
                    least = distance;
                    best = [a, b, c];
                }
        return best;
    }
}
