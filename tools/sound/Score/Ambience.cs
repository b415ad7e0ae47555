namespace Pawnhollow.Sound;

/// <summary>
/// The background sound of a place: calls that repeat at slightly irregular intervals. A line "bird A5,B5-D5 9 .1 .3" contains the
/// instrument, the calls to choose from (each a note or a sequence of notes), the seconds between two calls, the length of a note, and its
/// loudness.
/// </summary>
internal sealed class Ambience
{
    private readonly List<Note> notes = [];
    private double seconds;
    private double room;

    public static SoundDefinition Read(string file)
    {
        var name = Path.GetFileNameWithoutExtension(file);
        var ambience = new Ambience();
        var random = new Random(Signal.Seed(name));
        TextList.Read(file, text => ambience.ParseLine(text.Split(' ', StringSplitOptions.RemoveEmptyEntries), random));
        return new SoundDefinition("ambience", name, 1, -26, Loops: true, () => ambience.Play(name));
    }

    /// <summary>
    /// Starts the loop at its quietest moment, where the encoder leaves the smallest seam. Ambience has no first bar, so any start will do.
    /// </summary>
    private Stereo Play(string name)
    {
        var sound = Mixer.Loop(notes, seconds, room, name);
        var step = Signal.Rate / 20;
        var start = step * Enumerable.Range(1, sound.Length / step - 1).MinBy(moment =>
            sound.Sides.Max(side => side.AsSpan((moment - 1) * step, 2 * step).ToArray().Max(MathF.Abs)));
        var turned = new Stereo(sound.Length);
        foreach (var (from, to) in sound.Sides.Zip(turned.Sides))
        {
            from.AsSpan(start).CopyTo(to);
            from.AsSpan(0, start).CopyTo(to.AsSpan(to.Length - start));
        }
        return turned;
    }

    private void ParseLine(string[] word, Random random)
    {
        if (word[0] == "seconds") seconds = double.Parse(word[1]);
        else if (word[0] == "room") room = double.Parse(word[1]);
        else AddCalls(word[0], word[1].Split(','), double.Parse(word[2]), double.Parse(word[3]), double.Parse(word[4]), random);
    }

    private void AddCalls(string instrument, string[] calls, double every, double length, double loudness, Random random)
    {
        var count = Math.Max(1, (int)Math.Round(seconds / every));
        for (var i = 0; i < count; i++)
        {
            double start = (i + 0.5 + 0.35 * random.Noise()) * seconds / count, loud = loudness * (1 + 0.3 * random.Noise());
            foreach (var call in calls[random.Next(calls.Length)].Split('-'))
            {
                notes.Add(EffectList.ReadNote(instrument, call, start, length, loud));
                start += 1.3 * length;
            }
        }
    }
}
