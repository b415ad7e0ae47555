namespace Pawnhollow.Sound;

/// <summary>Reads the list of effects: "name | instrument pitch start length loudness | ...". "D4>G4" glides, "x" has no pitch.</summary>
internal static class EffectList
{
    private const double Loudness = -20;
    private const double Room = 0.10;

    /// <summary>Pitch classes of effects. They are in the scale of every piece of music.</summary>
    private static readonly int[] PitchClasses = [.. new[] { "G4", "A4", "B4", "D4", "E4" }.Select(name => Pitch.Parse(name) % 12)];

    public static List<SoundDefinition> Read(string file)
    {
        var effects = new List<SoundDefinition>();
        TextList.Read(file, text =>
        {
            var parts = text.Split('|', StringSplitOptions.TrimEntries);
            List<Note> notes = [.. parts.Skip(1).Select(part => part.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                .Select(word => ReadNote(word[0], word[1], double.Parse(word[2]), double.Parse(word[3]), double.Parse(word[4])))];
            effects.Add(new SoundDefinition("effects", parts[0], 3, Loudness, Loops: false, () => Mixer.Once(notes, Room, parts[0])));
        });
        return effects;
    }

    /// <summary>Creates a note with the pitch "D4", "D4>G4" or "x". Throws if the pitch does not fit all music.</summary>
    public static Note ReadNote(string instrument, string pitch, double start, double length, double loudness)
    {
        var ends = pitch.Split('>');
        return new Note(start, length, ReadPitch(ends[0]), ReadPitch(ends[^1]), loudness, instrument);
    }

    private static int ReadPitch(string name)
    {
        if (name == "x") return Pitch.None;
        var pitch = Pitch.Parse(name);
        if (!PitchClasses.Contains(pitch % 12) || pitch > Pitch.Parse("G6"))
            throw new FormatException($"{name} may clash with the music; effects have G A B D E up to G6");
        return pitch;
    }
}
