namespace Pawnhollow.Sound;

/// <summary>
/// Synthesises a voice that hums without words: partials through three moving formants. The mouth opens from "mm" to "oo" and closes again.
/// </summary>
/// <param name="Size">Factor for the formant frequencies: small heads have high ones.</param>
/// <param name="Lips">How far the lips open.</param>
/// <param name="Air">Loudness of the breath.</param>
/// <param name="Sway">Depth of the vibrato on long notes.</param>
/// <param name="Glide">Share of the note that a glide to another pitch takes.</param>
/// <param name="Dark">How much quieter each higher partial is. Low for deep voices: small loudspeakers play only their overtones.</param>
internal sealed record Voice(double Size, double Lips, double Air, double Sway, double Glide, double Dark = 1.85)
{
    private const int Partials = 28;

    public float[] Hum(Stroke stroke)
    {
        var note = stroke.Note;
        var random = stroke.Random;
        var sound = new float[Signal.Samples(note.Length + 0.12)];
        double phase = 0, drift = 0, rate = 5.1 + 0.5 * random.Noise();
        var loud = new double[Partials + 1];
        var breath = new Resonator(7500, Air, 3 / 7500.0);
        var throat = new Resonator(1100 * Size, Air * 0.3, 3 / 1100.0);
        for (var i = 0; i < sound.Length; i++)
        {
            double t = (double)i / Signal.Rate, part = t / note.Length;
            var move = Math.Clamp((part - 0.5 + Glide / 2) / Glide, 0, 1);
            // As in a real voice, each note starts slightly below its pitch, and the pitch is never quite steady.
            var pitch = note.Pitch + (note.To - note.Pitch) * (0.5 - 0.5 * Math.Cos(Math.PI * move)) - 0.6 * Math.Exp(-t / 0.035);
            drift += 0.0006 * (random.Noise() - drift * 0.5);
            var tremble = Sway * Math.Clamp((t - 0.2) / 0.3, 0, 1) * Math.Sin(2 * Math.PI * rate * t);
            var hertz = Pitch.Hertz(pitch) * (1 + tremble + 0.2 * drift + 0.002 * random.Noise());
            var open = Lips * Math.Clamp(Math.Sin(Math.PI * Math.Clamp(part, 0, 1)) * 1.6, 0, 1);
            if (i % 64 == 0)
                for (var k = 1; k <= Partials; k++) loud[k] += (Loudness(k, k * hertz, open) - loud[k]) * (i == 0 ? 1 : 0.3);
            phase += 2 * Math.PI * hertz / Signal.Rate;
            double sum = 0, noise = random.Noise();
            for (var k = 1; k <= Partials; k++)
                if (loud[k] > 1e-5)
                    sum += loud[k] * Math.Sin(k * phase);
            double start = Math.Min(1, t / 0.05), end = Math.Clamp((note.Length + 0.1 - t) / 0.16, 0, 1);
            var body = sum * (1 + 5 * drift) + breath.Next(noise) + throat.Next(noise);
            sound[i] = (float)(body * (0.5 - 0.5 * Math.Cos(Math.PI * start)) * end * end * (3 - 2 * end));
        }
        return sound;
    }

    private double Loudness(int partial, double hertz, double open)
    {
        if (hertz > 7000) return 0;
        return Math.Pow(partial, -Dark) * (Peak(hertz, Size * (250 + 80 * open), 250)
            + (0.2 + 1.2 * open) * Peak(hertz, Size * (1000 + 200 * open), 115)
            + (0.1 + 0.3 * open) * Peak(hertz, Size * 3350, 1100));
    }

    private static double Peak(double hertz, double at, double wide) => 1 / (1 + Math.Pow((hertz - at) / wide, 2));
}
