namespace Pawnhollow.Sound;

/// <summary>
/// Reads the list of effects: "name | instrument pitch start length loudness | ...". "D4>G4" glides, "x" has no pitch. A line "limits 0.7
/// 2" applies to the effects after it: their maximum length in seconds, and the maximum share of their energy above 5 kHz in percent.
/// </summary>
internal static class EffectList
{
    private const double Loudness = -20;
    private const double Room = 0.10;

    public static List<SoundDefinition> Read(string file)
    {
        var effects = new List<SoundDefinition>();
        var limits = new Limits(Loudness, false, 0, 0);
        TextList.Read(file, text =>
        {
            var parts = text.Split('|', StringSplitOptions.TrimEntries);
            if (parts.Length == 1)
            {
                var word = text.Split(' ', StringSplitOptions.RemoveEmptyEntries);
                if (word[0] != "limits") throw new FormatException($"\"{text}\" is neither an effect nor limits");
                limits = limits with { Seconds = double.Parse(word[1]), Sharpness = double.Parse(word[2]) };
                return;
            }
            List<Note> notes = [.. parts.Skip(1).Select(part => part.Split(' ', StringSplitOptions.RemoveEmptyEntries))
                .Select(word => ReadNote(word[0], word[1], double.Parse(word[2]), double.Parse(word[3]), double.Parse(word[4])))];
            effects.Add(new SoundDefinition("effects", parts[0], 3, limits, () => Mixer.Once(notes, Room, parts[0])));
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
        if (!ScoreRules.EffectPitchClasses.Contains(pitch % 12) || pitch > Pitch.Parse("G6"))
            throw new FormatException($"{name} may clash with the music; effects have G A B D E up to G6");
        return pitch;
    }
}
