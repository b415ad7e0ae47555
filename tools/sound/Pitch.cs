namespace Pawnhollow.Sound;

/// <summary>Pitches are numbered in semitones, as in MIDI: 60 is middle C, 69 is the A at 440 Hz.</summary>
internal static class Pitch
{
    /// <summary>Pitch number of sounds without a pitch, such as drums.</summary>
    public const int None = 60;

    private const string Names = "C D EF G A B";

    public static double Hertz(double pitch) => 440 * Math.Pow(2, (pitch - 69) / 12);

    /// <summary>Parses "F#4" or "Bb3".</summary>
    public static int Parse(string name)
    {
        int pitch = name.Length > 1 ? Names.IndexOf(name[0]) : -1, next = 1;
        if (pitch < 0) throw new FormatException($"\"{name}\" is no note; expected something like F#4 or Bb3");
        for (; next < name.Length && name[next] is '#' or 'b'; next++) pitch += name[next] == '#' ? 1 : -1;
        if (!int.TryParse(name[next..], out var octave))
            throw new FormatException($"\"{name}\" has no octave; expected something like F#4");
        return pitch + 12 * (octave + 1);
    }

    public static string Name(int pitch)
    {
        var step = pitch % 12;
        return (Names[step] == ' ' ? Names[step - 1] + "#" : Names[step].ToString()) + (pitch / 12 - 1);
    }
}
