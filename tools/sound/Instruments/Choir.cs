namespace Pawnhollow.Sound;

/// <summary>The pieces humming together: one voice in front and two softer ones, slightly out of tune and late.</summary>
internal static class Choir
{
    public static float[] Hum(Stroke stroke)
    {
        var note = stroke.Note;
        var random = stroke.Random;
        var sound = new float[Signal.Samples(note.Length + 0.16)];
        for (var voice = 0; voice < 3; voice++)
        {
            var late = voice == 0 ? 0 : Signal.Samples(0.03 * random.NextDouble());
            double off = 0.12 * random.Noise() * Math.Min(voice, 1), pitch = note.Pitch + off;
            // High notes get the resonances of a smaller head.
            var singer = new Voice(Math.Pow(Pitch.Hertz(pitch) / 330, 0.33), 1, 0.015, 0.005, 0.1);
            var one = singer.Hum(new Stroke(note with { Pitch = pitch, To = note.To + off }, random));
            for (var i = 0; i < one.Length; i++) sound[i + late] += one[i] * (voice == 0 ? 1 : 0.35f);
        }
        return sound;
    }
}
