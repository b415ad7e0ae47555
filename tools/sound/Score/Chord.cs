namespace Pawnhollow.Sound;

/// <summary>A chord in a score: start and length in beats, its bass note, three voices. "-" silences all patterns.</summary>
internal sealed record Chord(double Start, double Length, string Name, int Bass, int[] Voices)
{
    public bool IsSilence => Name == "-";

    /// <summary>
    /// Returns the note for a letter of a pattern: b is the bass, f its fifth, o its octave; 1, 2 and 3 are the voices from low to high.
    /// </summary>
    public int Note(char sign) => sign switch
    {
        'b' => Bass,
        'f' => Bass + (Voices.Any(voice => (voice - Bass + 120) % 12 == 7) ? (Bass > 43 ? -5 : 7) : 0),
        'o' => Bass + (Bass < 46 ? 12 : -5),
        '1' or '2' or '3' => Voices[sign - '1'],
        _ => throw new FormatException($"\"{sign}\" is no note of a pattern; expected b, f, o, 1, 2 or 3")
    };
}
