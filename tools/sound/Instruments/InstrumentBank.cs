/*
 * Maps each name to an Instrument whose function turns a Stroke into raw samples. Mixer.AddNotes
 * looks up the instrument of each note with Get, first in a parallel loop to render the note, then
 * again to read its Place for the stereo mix. One function may therefore run on several threads at
 * once, so an entry must keep no state between calls: random numbers come from the Stroke, and the
 * Voice objects, created once, hold only parameters. Instrument.Play normalises the result, so
 * within an entry only the proportions between modes and noise matter, not the overall level.
 */
namespace Pawnhollow.Sound;

/// <summary>
/// The instruments, by the names in scores and lists. Their parameters imitate the partials, decay and noise of real instruments.
/// </summary>
internal static class InstrumentBank
{
    /// <summary>
    /// A number as second argument is the stereo place; entries with the function second give the
    /// place last, or get 0. Contact times are capped at a share of the period, because a push
    /// lasting several periods would hardly excite the mode. The lute at 262 Hz and loudness 1 gets
    /// min(0.0002, 0.2 / 262 = 0.00076) = 0.0002 s; its cap takes over near 3,800 Hz. Damping must
    /// end within the rendered time: the piano is 60 decibels down at Length + 0.16, of Length +
    /// 0.6. ToDictionary throws on a duplicate name, and then the class cannot be initialised.
    /// </summary>
    private static readonly Dictionary<string, Instrument> Instruments = new Instrument[]
    {
        // A wooden bar over a tube. Its second vibration mode is tuned two octaves above the first.
        new("marimba", 0.3, s => StruckSynth.Play(s.Random, 1.6 * s.Ring, Math.Min(0.00018 * s.Soft, 0.6 / s.Hertz), 0.2,
            [(s.Hertz, 1, s.Ring), (s.Hertz * 4, 0.25, 0.44 * s.Ring), (s.Hertz * 9.5, 0.06, 0.3 * s.Ring), (2200, 0.12, 0.02)],
            (850, 0.16 * s.Hard, 0.01))),
        // A steel tongue on a small box, plucked with a thumb.
        new("kalimba", -0.35, s => StruckSynth.Play(s.Random, 1.6, Math.Min(0.00018 * s.Soft, 0.5 / s.Hertz), 0.2,
            [(s.Hertz, 1, 1.1), (s.Hertz * 5.3, 0.2, 0.2 * s.Ring), (700, 0.12, 0.12), (1110, 0.12, 0.12), (2050, 0.17, 0.09)],
            (4700, 0.45 * s.Hard, 0.01))),
        // Small metal plates over wood, struck with felt hammers.
        new("celesta", 0.4, s => StruckSynth.Damp(StruckSynth.Play(s.Random, s.Length + 0.9, Math.Min(0.0002 * s.Soft, 0.25 / s.Hertz), 0.2,
            [(s.Hertz, 1, 1.95), (s.Hertz * 2.76, 0.06, 0.35 * s.Ring), (s.Hertz * 5.4, 0.28, 0.33 * s.Ring)],
            (3900, 0.26 * s.Hard, 0.01)), s.Length + 0.15, 0.5)),
        new("piano", -0.15, s => StruckSynth.Damp(StruckSynth.Play(s.Random, s.Length + 0.6, Math.Min(0.0002 * s.Soft, 0.55 / s.Hertz), 0.2,
            [.. StruckSynth.String(s.Hertz, 3.6 * s.Ring, 0.1, 0.355, 0.66, 0.0003), (125, 0.02, 0.12), (172, 0.13, 0.2), (440, 0.09, 0.09)],
            (4700, 0.045 * s.Hard, 0.01)), s.Length, 0.16)),
        new("lute", -0.3, s => StruckSynth.Damp(StruckSynth.Play(s.Random, s.Length + 0.8, Math.Min(0.0002 * s.Soft, 0.2 / s.Hertz), 0.2,
            [.. StruckSynth.String(s.Hertz, 3.4 * s.Ring, 0.15, 0.15, 1.45, 0.00004, 1020),
                (195, 0.15, 0.1), (245, 0.15, 0.1), (305, 0.03, 0.09)],
            (5000, 0.075 * s.Hard, 0.01)), s.Length + 0.25, 0.25)),
        new("bass", 0, s => StruckSynth.Damp(StruckSynth.Play(s.Random, s.Length + 0.7, Math.Min(0.00034 * s.Soft, 0.2 / s.Hertz), 0.2,
            [.. StruckSynth.String(s.Hertz, 2.6 * s.Ring, 0.45, 0.05, 2.95, 0.00004), (93, 0.1, 0.1), (113, 0.04, 0.2), (142, 0.04, 0.07)],
            (2200, 0.017 * s.Hard, 0.009)), s.Length, 0.18)),

        // A shell on a string.
        new("chime", 0.2, s => StruckSynth.Play(s.Random, 1.8, Math.Min(0.0003 * s.Soft, 0.35 / s.Hertz), 0.2,
            [(s.Hertz * 0.9993, 0.8, 1.3), (s.Hertz * 1.0007, 0.8, 1.1), (s.Hertz * 2.74, 0.2, 0.5 * s.Ring),
                (s.Hertz * 5.2, 0.07, 0.25 * s.Ring)],
            (3300, 0.12 * s.Hard, 0.008))),

        new("recorder", 0.1, s =>
            WindSynth.Play(s, 0.05, [1, 0.14, 0.2, 0.015, 0.01, 0.007, 0.007, 0.005], 5, (2500, 0.01, 6)), IsSustained: true),
        new("whistle", 0.1, s => WindSynth.Play(s, 0.035, [1, 0.005, 0.13, 0.002, 0.03, 0.012], 7, (3200, 0.013, 8)), IsSustained: true),
        // The horn of a lighthouse: round and soft, so that it does not sound like a warning.
        new("horn", 0, s => WindSynth.Play(s, 0.09, [1, 0.7, 0.4, 0.16, 0.07, 0.03, 0.015], 0, (700, 0.02, 2)), IsSustained: true),

        new("king", 0, new Voice(0.85, 0.9, 0.015, 0.009, 0.10, 0.9).Hum),
        new("queen", 0, new Voice(1.18, 0.95, 0.02, 0.008, 0.06).Hum),
        new("rook", 0, new Voice(0.76, 0.7, 0.015, 0.005, 0.14, 0.8).Hum),
        new("bishop", 0, new Voice(0.93, 0.7, 0.02, 0.009, 0.75).Hum),
        new("knight", 0, new Voice(1.05, 1.1, 0.025, 0.0, 0.05).Hum),
        new("pawn", 0, new Voice(1.3, 0.9, 0.02, 0.005, 0.08).Hum),
        new("rabbit", 0, new Voice(1.4, 1.0, 0.03, 0, 0.08).Hum),
        new("urchin", 0, new Voice(1.5, 1.15, 0.03, 0, 0.25).Hum),
        new("seller", 0, new Voice(1.1, 0.85, 0.03, 0.006, 0.2).Hum),
        new("villain", 0, new Voice(0.9, 1.15, 0.015, 0.012, 0.35).Hum),
        new("hum", 0, Choir.Hum, IsSustained: true),

        new("drum", s => StruckSynth.Play(s.Random, 0.6, 0.00056, 0.3,
            [(247, 1, 0.34), (202, 0.43, 0.4), (403, 0.06, 0.4), (642, 0.125, 0.23)], (3100, 0.17 * s.Hard, 0.01)), -0.1),
        new("block", s => StruckSynth.Play(s.Random, 0.3, 0.0002, 0.3,
            [(784, 1, 0.11), (1640, 0.4, 0.08), (3600, 0.45, 0.04), (4200, 0.45, 0.04)], (5200, 0.5, 0.008)), 0.35),
        new("clock", s => StruckSynth.Play(s.Random, 0.3, 0.0002, 0.3,
            [(587, 1, 0.14), (1230, 0.4, 0.1), (2700, 0.45, 0.05), (3150, 0.45, 0.05)], (4200, 0.45, 0.008)), -0.4),
        new("shaker", s => GrainSynth.Grains(s.Random, 0.16, 0.015, 7900, 0.35, 0.9), 0.45),

        new("tap", s => StruckSynth.Play(s.Random, 0.2, 0.0009, 0.3, [(440, 1, 0.13), (1150, 0.5, 0.06), (2050, 0.2, 0.03), (220, 0.5, 0.12)])),
        new("felt", s => StruckSynth.Play(s.Random, 0.35, 0.004, 0.6, [(98, 1, 0.16), (147, 0.8, 0.13), (231, 0.5, 0.09), (370, 0.2, 0.06)])),
        new("wood", s => StruckSynth.Play(s.Random, 0.4, 0.0011, 0.5, [(196, 1, 0.16), (330, 0.7, 0.11), (587, 0.35, 0.07), (905, 0.2, 0.04)])),
        new("stone", s => StruckSynth.Play(s.Random, 0.25, 0.0008, 0.6,
            [(s.Vary(520), 1, 0.08), (s.Vary(840), 0.7, 0.07), (s.Vary(1390), 0.35, 0.05), (s.Vary(150), 1, 0.11)])),
        new("sand", s => GrainSynth.Grains(s.Random, s.Length, 0.03, s.Vary(1500), 0.5, 0.8)),
        new("grass", s => GrainSynth.Grains(s.Random, s.Length, 0.05, s.Vary(2200), 0.5, 0.35)),
        new("leaves", s => GrainSynth.Grains(s.Random, s.Length, s.Length * 0.45, s.Vary(2600), 0.6, 0.5)),
        new("snow", s => GrainSynth.Grains(s.Random, s.Length, s.Length * 0.3, s.Vary(1150), 0.45, 0.12)),
        new("paper", s => GrainSynth.Grains(s.Random, s.Length, s.Length * 0.45, 2200, 0.5, 0.6)),
        new("tin", s => StruckSynth.Play(s.Random, 0.5, 0.0007, 0.5,
            [(s.Vary(480), 1, 0.2), (s.Vary(1130), 0.8, 0.22), (s.Vary(1720), 0.7, 0.18), (s.Vary(2600), 0.5, 0.12), (190, 0.6, 0.07)],
            (3400, 0.3, 0.008))),
        new("creak", s => SpringSynth.Creak(s.Random, s.Length, 35, 110)),
        new("spring", 0, SpringSynth.Boing),

        new("drop", 0, BubbleSynth.Drop),
        new("splash", s => BubbleSynth.Bubbles(s.Random, s.Length, 220, 260, 2600, false)),
        new("brook", s => BubbleSynth.Bubbles(s.Random, s.Length, 45, 420, 1900, true)),
        new("puff", s => NoiseSweepSynth.Play(s.Random, s.Length, 0.12, 500, 1100, 0.9)),
        new("whoosh", s => NoiseSweepSynth.Play(s.Random, s.Length, 0.55, 350, 1300, 0.7)),
        new("wind", s => NoiseSweepSynth.Play(s.Random, s.Length, 0.5, 220, 520, 0.5, 0.5)),
        new("surf", s => NoiseSweepSynth.Play(s.Random, s.Length, 0.35, 180, 1300, 1.5, 0.2)),
        new("foam", s => GrainSynth.Grains(s.Random, s.Length, s.Length * 0.3, 2600, 0.9, 0.9)),
    }.ToDictionary(instrument => instrument.Name);

    /// <summary>
    /// Hands out the dictionary's own value collection, not a copy, with the same Instrument
    /// objects that Get returns. Dictionary does not guarantee an order of enumeration, so a caller
    /// that needs a stable listing must sort it, for example by Name.
    /// </summary>
    public static IEnumerable<Instrument> All => Instruments.Values;

    /// <summary>
    /// The match is exact and case-sensitive, so "Piano" does not find "piano". An unknown name
    /// throws a FormatException that lists the known names, which helps to correct a misspelt
    /// score; a null name fails earlier, with the ArgumentNullException of TryGetValue. When
    /// Mixer.AddNotes calls this inside Parallel.For, the exception reaches its caller wrapped in
    /// an AggregateException, so catching FormatException there is not enough. Parallel calls are
    /// possible because the dictionary is only read once it has been built.
    /// </summary>
    public static Instrument Get(string name) => Instruments.TryGetValue(name, out var instrument)
        ? instrument
        : throw new FormatException($"no instrument \"{name}\"; there are {string.Join(", ", Instruments.Keys)}");
}
