namespace Pawnhollow.Sound;

/// <summary>Synthesises flutes.</summary>
internal static class WindSynth
{
    /// <summary>Plays a note that starts slightly low, rises above its pitch and settles, with breath noise.</summary>
    /// <param name="stroke">The note.</param>
    /// <param name="attack">Seconds until the note is at full loudness. The higher partials come first.</param>
    /// <param name="partials">Loudness of each partial at C5.</param>
    /// <param name="pure">Decibels that the second partial loses per octave above C5. Higher ones lose more.</param>
    /// <param name="breath">Frequency and loudness of the breath noise, and its extra strength at the start.</param>
    public static float[] Play(Stroke stroke, double attack, double[] partials, double pure,
        (double Hertz, double Loudness, double Puff) breath)
    {
        var note = stroke.Note;
        var random = stroke.Random;
        double release = 0.09, length = note.Length, hertz = stroke.Hertz, phase = 0, sway = random.NextDouble() * 6, drift = 0;
        var sound = new float[Signal.Samples(length + release + 0.05)];
        var loud = partials.Select((p, k) => p * Signal.Gain(-pure * Math.Sqrt(k) * (note.Pitch - 72) / 12)).ToArray();
        var air = new Resonator(breath.Hertz, breath.Loudness, 3 / breath.Hertz);
        for (var i = 0; i < sound.Length; i++)
        {
            var t = (double)i / Signal.Rate;
            var open = 0.5 - 0.5 * Math.Cos(Math.PI * Math.Min(1, t / attack));
            var early = 0.5 - 0.5 * Math.Cos(Math.PI * Math.Min(1, t / attack / 0.7));
            var end = 0.5 + 0.5 * Math.Cos(Math.PI * Math.Clamp((t - length) / release, 0, 1));
            var wave = Math.Clamp((t - 0.3) / 0.5, 0, 1) * Math.Sin(2 * Math.PI * 4.9 * t + sway);
            drift += 0.0004 * (random.Noise() - drift * 0.5);
            if (note.To != note.Pitch) hertz = Pitch.Hertz(note.Pitch + (note.To - note.Pitch) * Math.Min(1, t / length));
            var scoop = -0.03 * Math.Exp(-t / 0.012) + 0.009 * Math.Exp(-t / 0.1);
            phase += 2 * Math.PI * hertz * (1 + 0.0025 * wave + 0.15 * drift + scoop) / Signal.Rate;
            double tone = open * loud[0] * Math.Sin(phase), bright = early * (1 + Math.Exp(-t / 0.03)) * (1 + 0.2 * wave);
            for (var k = 1; k < loud.Length; k++) tone += bright * loud[k] * Math.Sin((k + 1) * phase);
            var puff = early * random.Noise() * (1 + breath.Puff * Math.Exp(-t / 0.008));
            sound[i] = (float)(end * (tone * (1 + 0.06 * wave + 4 * drift) + air.Next(puff)));
        }
        return sound;
    }
}
