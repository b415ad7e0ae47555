namespace Pawnhollow.Sound;

/// <summary>Renders a list of notes with reverb, and normalises the loudness.</summary>
internal static class Mixer
{
    /// <summary>Number of silent samples before an effect. Without them the encoder would smear the first knock into a click.</summary>
    private const int LeadSamples = 100;

    /// <summary>Renders a loop: notes and reverb that ring beyond the end continue at the start.</summary>
    public static Stereo Loop(IReadOnlyList<Note> notes, double seconds, double room, string name)
    {
        var dry = new Stereo(Signal.Samples(seconds));
        AddNotes(dry, notes, name, 0.007, true);
        return new Reverb().Play(dry, room, Math.Min(dry.Length, 4 * Signal.Rate));
    }

    /// <summary>Renders a single sound, and cuts it off where it has faded.</summary>
    public static Stereo Once(IReadOnlyList<Note> notes, double room, string name)
    {
        var dry = new Stereo(Signal.Samples(notes.Max(n => n.Start + n.Length) + 2.5));
        AddNotes(dry, notes, name, 0.001, false);
        var wet = new Reverb().Play(dry, room, 0);
        var quiet = wet.Peak * 0.003;
        var end = wet.Length - 1;
        while (end > 0 && Math.Abs(wet.Left[end]) < quiet && Math.Abs(wet.Right[end]) < quiet) end--;
        var fade = Signal.Samples(0.06);
        var length = Math.Min(wet.Length, end + fade);
        var cut = new Stereo(LeadSamples + length);
        for (var i = 0; i < length; i++)
        {
            var gain = (float)Signal.Swell((length - 1.0 - i) / fade);
            cut.Left[LeadSamples + i] = wet.Left[i] * gain;
            cut.Right[LeadSamples + i] = wet.Right[i] * gain;
        }
        return cut;
    }

    /// <summary>
    /// Normalises a sound to a loudness in LUFS, of the whole sound or of its loudest 0.4 seconds. Soft clipping limits rare peaks.
    /// </summary>
    public static void Level(Stereo sound, double lufs, bool whole)
    {
        for (var pass = 0; pass < 3; pass++)
        {
            // A knock seems louder than its 0.4 s average, so short effects stay up to 2 LU lower.
            var brief = whole ? 0 : Math.Min(2, (Loudness.Loudest(sound, 0.1) - Loudness.Loudest(sound)) / 3);
            var gain = (float)Signal.Gain(lufs - brief - (whole ? Loudness.Whole(sound) : Loudness.Loudest(sound)));
            foreach (var side in sound.Sides)
                for (var i = 0; i < side.Length; i++)
                    side[i] = SoftClip(side[i] * gain);
        }
    }

    /// <summary>
    /// Adds all notes, with small random variations in time and loudness. The name is the seed, so the result is always the same.
    /// </summary>
    private static void AddNotes(Stereo mix, IReadOnlyList<Note> notes, string name, double loose, bool loops)
    {
        var seed = Signal.Seed(name);
        var played = new (float[] Sound, double Late)[notes.Count];
        Parallel.For(0, notes.Count, i =>
        {
            var random = new Random(seed + i * 7919);
            double late = loose * (1 + random.Noise()), loudness = 1 + 0.09 * random.Noise();
            var note = notes[i] with { Loudness = notes[i].Loudness * loudness };
            played[i] = (InstrumentBank.Get(note.Instrument).Play(note, random), late);
        });
        for (var i = 0; i < notes.Count; i++)
            mix.Add(played[i].Sound, Signal.Samples(notes[i].Start + played[i].Late), InstrumentBank.Get(notes[i].Instrument).Place, loops);
    }

    private static float SoftClip(float sample)
    {
        const float straight = 0.55f, room = 0.27f;
        var size = Math.Abs(sample);
        return size < straight ? sample : Math.Sign(sample) * (straight + room * MathF.Tanh((size - straight) / room));
    }
}
