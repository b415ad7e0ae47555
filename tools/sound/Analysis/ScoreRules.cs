/*
 * Judges a score partly by its sound and partly by its notes. Check puts the measured Balance and
 * ClashShare into a Review, together with the messages from Faults, which also runs Clashes and
 * Parallels. Except for Balance, the rules compare pitches in semitones and times in beats; a
 * pitch modulo 12 is the note regardless of octave.
 */
namespace Pawnhollow.Sound;

/// <summary>Checks that a child can sing the melodies of a score, and that effects fit it.</summary>
internal static class ScoreRules
{
    /// <summary>Pitch classes that effects may use. They are in the scale of every piece of music.</summary>
    public static readonly int[] EffectPitchClasses = [.. new[] { "G4", "A4", "B4", "D4", "E4" }.Select(name => Pitch.Parse(name) % 12)];

    public static Review Check(Score score)
    {
        double balance = Balance(score), rubs = ClashShare(score);
        var review = new Review($"melody {balance:+0.0} dB, {rubs:0.0} % rub");
        review.Faults.AddRange(Faults(score));
        review.Expect(balance is > 4 and < 10, "the melody should stand 4 to 10 dB above the others");
        review.Expect(rubs < 13, "effects would rub against it too often");
        return review;
    }

    private static IEnumerable<string> Faults(Score score)
    {
        // Lines without tones are left out, because Min and Max throw on an empty list.
        foreach (var line in score.Lines.Where(line => line.IsMelody && line.Tones.Count > 0))
        {
            double low = line.Tones.Min(tone => tone.Pitch), high = line.Tones.Max(tone => tone.Pitch);
            // A major tenth is 16 semitones, so exactly 16 still passes.
            if (high - low > 16) yield return $"{line} spans {high - low} semitones, more than a tenth";
            if (line.Part != "tune") continue;
            if (low < Pitch.Parse("D4") || high > Pitch.Parse("A5")) yield return $"{line} leaves D4 to A5";
            // Pairs each tone with the next. A remainder of 6 also catches a tritone plus octaves,
            // such as 18. A rest excuses the leap: after a tone at beat 0 with length 1, a tone at
            // beat 1 counts, one at beat 1.5 does not.
            foreach (var (one, two) in line.Tones.Zip(line.Tones.Skip(1)))
                if (Math.Abs(one.Pitch - two.Pitch) % 12 == 6 && two.Beat - one.Beat <= one.Length)
                    yield return $"{line} leaps a tritone at beat {two.Beat - line.Start}";
        }
        var scale = score.Lines.Where(line => line.HasPitch).SelectMany(line => line.Tones).Select(Step).ToHashSet();
        // The message needs a name without octave, so 60 lifts the class into a real octave and
        // the last character, the octave digit, is cut off.
        foreach (var note in EffectPitchClasses)
            if (!scale.Contains(note))
                yield return $"{Pitch.Name(note + 60)[..^1]} is missing, which effects use";
        // Several bass lines with the same start can give the same message, hence Distinct.
        foreach (var fault in Clashes(score).Concat(Parallels(score)).Distinct()) yield return fault;
    }

    /// <summary>Returns the share of the time, in percent, in which an effect's note would be a semitone from a sounding note.</summary>
    private static double ClashShare(Score score)
    {
        double sum = 0;
        var moments = 0;
        // Max throws if there is no tone at all, so a score needs at least one.
        var end = score.Lines.SelectMany(line => line.Tones).Max(tone => tone.Beat + tone.Length);
        // Starts at 0.1 so that the quarter-beat samples fall inside notes and not on the borders
        // between them.
        for (var beat = 0.1; beat < end; beat += 0.25)
        {
            var sounding = Sounding(score, beat).Select(Step).ToHashSet();
            // Adding 11 means one semitone down without a negative remainder: for class 4, the
            // neighbours are 5 and 15 % 12 = 3. A note with both neighbours sounding counts once.
            sum += EffectPitchClasses.Count(note => sounding.Contains((note + 1) % 12) || sounding.Contains((note + 11) % 12));
            moments += EffectPitchClasses.Length;
        }
        return 100 * sum / moments;
    }

    /// <summary>Returns how much louder the melodies are than the accompaniment in the range of voices, in decibels.</summary>
    private static double Balance(Score score)
    {
        double Energy(bool melody) => Spectrum.Energy(score.Play(line => line.IsMelody == melody), 280, 1100);
        // Energies are already squares, so the factor is 10, not 20: four times the energy is
        // about 6 dB.
        return 10 * Math.Log10(Energy(true) / Energy(false));
    }

    private static IEnumerable<string> Clashes(Score score)
    {
        // Only tones on the first beat of a bar are tested, against a semitone (1) and a minor
        // ninth (13). The tone finds itself among the sounding ones too, but with a difference of
        // 0.
        foreach (var line in score.Lines.Where(line => line.IsMelody))
            foreach (var tone in line.Tones.Where(tone => tone.Beat % score.Metre == 0))
                if (Sounding(score, tone.Beat + 0.01).Any(other => Math.Abs(other.Pitch - tone.Pitch) is 1 or 13))
                    yield return $"{line} rubs against another note at beat {tone.Beat - line.Start}";
    }

    /// <summary>Finds parallel octaves between tune and bass, which make the two sound like one voice.</summary>
    private static IEnumerable<string> Parallels(Score score)
    {
        foreach (var tune in score.Lines.Where(line => line.Part == "tune"))
            foreach (var bass in score.Lines.Where(line => line.Instrument == "bass" && line.Start == tune.Start))
                foreach (var (one, two) in tune.Tones.Zip(tune.Tones.Skip(1)))
                {
                    // Takes the latest bass tone begun by then, which relies on the tones being in
                    // order of time.
                    var low = bass.Tones.LastOrDefault(tone => tone.Beat <= one.Beat);
                    var next = bass.Tones.FirstOrDefault(tone => tone.Beat == two.Beat);
                    // Both voices must move together: the bass starts a tone exactly with the
                    // tune's second one, and the tune changes pitch without a rest between.
                    var direct = next != default && one.Pitch != two.Pitch && two.Beat - one.Beat <= one.Length;
                    if (!direct || !IsOctave(one, low) || !IsOctave(two, next)) continue;
                    // Tune 67 to 69 over bass 43 to 45 is reported, as both rise 24 semitones
                    // apart. Opposite directions pass.
                    if (Math.Sign(two.Pitch - one.Pitch) == Math.Sign(next.Pitch - low.Pitch))
                        yield return $"{tune} runs in octaves with the bass at beat {two.Beat - tune.Start}";
                }
    }

    private static int Step(Tone tone) => (int)tone.Pitch % 12;

    private static bool IsOctave(Tone tune, Tone bass) => (tune.Pitch - bass.Pitch) % 12 == 0;

    /// <summary>
    /// The end is exclusive, so a tone that ends at beat 2 does not clash with one that starts
    /// there.
    /// </summary>
    private static IEnumerable<Tone> Sounding(Score score, double beat) => score.Lines.Where(line => line.HasPitch)
        .SelectMany(line => line.Tones).Where(tone => tone.Beat <= beat && beat < tone.Beat + tone.Length);
}
