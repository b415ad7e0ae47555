/*
 * Turns a text score into a timed list of notes, and that list into a loop. TextList hands over
 * the lines one by one and each takes effect at once: settings, patterns and section parts are
 * only stored, while a play line turns a section into notes and moves the position on. So whatever
 * a play line uses must stand above it. Rendering waits until the delegate in the sound definition
 * is called.
 */
namespace Pawnhollow.Sound;

/// <summary>
/// A piece of music: sections with melodies and chords, patterns that follow the chords, and the instruments for each section.
/// </summary>
internal sealed class Score
{
    private readonly Dictionary<string, string> patterns = [];
    private readonly Dictionary<string, Dictionary<string, string>> sections = [];
    private readonly List<Note> notes = [];
    private Dictionary<string, string>? section;
    private string name = "";
    private double room = 0.22;
    /// <summary>
    /// Beats per minute. Notes use the value at their play line, the loop length the last one, so
    /// set it before the first play line and keep it.
    /// </summary>
    private double tempo = 100;
    private double swing;
    /// <summary>
    /// Beats covered by the play lines so far: where the next section starts and, in the end, the
    /// length of the loop.
    /// </summary>
    private double beats;

    /// <summary>Beats in a bar.</summary>
    private double metre = 4;

    public static SoundDefinition Read(string file)
    {
        var score = new Score { name = Path.GetFileNameWithoutExtension(file) };
        TextList.Read(file, score.ParseLine);
        return new SoundDefinition("music", score.name, 2, -20, Loops: true, score.Play);
    }

    private Stereo Play() => Mixer.Loop(notes, beats * 60 / tempo, room, name);

    private void ParseLine(string text)
    {
        var word = text.Split(' ', 2, StringSplitOptions.TrimEntries);
        var rest = word.Length > 1 ? word[1] : "";
        switch (word[0])
        {
            case "tempo": tempo = double.Parse(rest); break;
            case "metre": metre = double.Parse(rest); break;
            case "swing": swing = double.Parse(rest); break;
            case "room": room = double.Parse(rest); break;
            case "pattern":
                var pattern = rest.Split(' ', 2);
                patterns[pattern[0]] = pattern[1];
                break;
            case "section": sections[rest] = section = []; break;
            case "play": Play(rest.Split(' ', StringSplitOptions.RemoveEmptyEntries)); break;
            case string part:
                if (section == null) throw new FormatException($"\"{part}\" stands before the first section");
                // Several lines for one part join into one text, so a note length set in one
                // carries on into the next.
                section[part] = section.TryGetValue(part, out var before) ? before + " " + rest : rest;
                break;
        }
    }

    /// <summary>
    /// Reads "A tune=piano,-3,12": a section, and for each part its instrument, gain in decibels and transposition in semitones.
    /// </summary>
    private void Play(string[] words)
    {
        if (!sections.TryGetValue(words[0], out var parts)) throw new FormatException($"no section {words[0]}");
        var chords = Chords(parts["chords"]);
        var length = chords[^1].Start + chords[^1].Length;
        foreach (var word in words.Skip(1))
        {
            string[] pair = word.Split('='), how = pair[1].Split(',');
            double gain = Signal.Gain(how.Length > 1 ? double.Parse(how[1]) : 0), shift = how.Length > 2 ? double.Parse(how[2]) : 0;
            var isPattern = patterns.TryGetValue(pair[0], out var text);
            if (!isPattern && !parts.TryGetValue(pair[0], out text))
                throw new FormatException($"no part \"{pair[0]}\" in section {words[0]}");
            double at = 0;
            do
            {
                foreach (var (sign, lasts, accent) in ParseNotes(text!, 1))
                {
                    // A pattern repeats until the chords end, and its last round is cut here. The
                    // margin of 1e-6 absorbs rounding when fractions of beats add up.
                    if (at >= length - 1e-6) break;
                    var noteIndex = 0;
                    // A pattern takes the latest chord begun by this beat; a melody gets null.
                    // Letters such as "b13" give three notes on one beat, numbered for strumming.
                    foreach (var pitch in Pitches(sign, isPattern ? chords.Last(chord => chord.Start <= at + 1e-6) : null))
                        Add(how[0], new Tone(beats + at, lasts, pitch + shift), gain * accent, noteIndex++);
                    at += lasts;
                }
            } while (isPattern && at < length - 1e-6);
            if (Math.Abs(at - length) > 1e-6 && !isPattern) throw new FormatException($"{pair[0]} in {words[0]} has {at} beats, its chords {length}");
        }
        // Moves on only after the last part, since all parts of a section start together.
        beats += length;
    }

    private void Add(string instrument, Tone tone, double loudness, int noteIndex)
    {
        double second = 60 / tempo, half = tone.Beat - Math.Floor(tone.Beat);
        // Swung half beats are late, and chords are strummed from the lowest note.
        var late = (Math.Abs(half - 0.5) < 0.01 ? swing * second : 0) + noteIndex * (instrument == "lute" ? 0.014 : 0.004);
        // The first beat of a bar is slightly louder, and the loudness rises and falls once every four bars.
        var emphasis = Math.Abs(tone.Beat % metre) < 0.01 ? 1.06 : 1;
        // With a metre of 4, this factor rises from 0.92 at beat 0 to 1.08 at beat 8 and is back
        // at beat 16.
        emphasis *= 0.92 + 0.16 * Math.Sin(Math.PI * (tone.Beat / metre / 4 % 1));
        // Lateness comes off the length, so the end stays put unless the minimum of 0.08 s
        // applies. At tempo 100 and swing 0.1, a one-beat note on a half beat starts 0.06 s late
        // and lasts 0.564 - 0.06 = 0.504 s.
        notes.Add(new Note(tone.Beat * second + late, Math.Max(0.08, tone.Length * second * 0.94 - late), tone.Pitch, tone.Pitch,
            loudness * emphasis, instrument));
    }

    /// <summary>
    /// Parses "G4:1.5 A4! | -?": notes with their length in beats, which applies until the next length; "!" is an accent, "?" is soft.
    /// </summary>
    private IEnumerable<(string Sign, double Length, double Accent)> ParseNotes(string text, double length)
    {
        double sum = 0;
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (word == "|")
            {
                // The remainder may lie just above 0 or just below the metre, as rounding goes
                // either way.
                var over = sum % metre;
                if (over > 1e-6 && metre - over > 1e-6) throw new FormatException($"a bar line after {sum} beats in: {text}");
                continue;
            }
            var pair = word.Split(':');
            if (pair.Length > 1) length = double.Parse(pair[1]);
            sum += length;
            yield return (pair[0].TrimEnd('!', '?'), length, pair[0].EndsWith('!') ? 1.35 : pair[0].EndsWith('?') ? 0.65 : 1);
        }
    }

    private static IEnumerable<double> Pitches(string sign, Chord? chord)
    {
        // Must come before the lookup: a silent chord has no voices, so the letters 1, 2 and 3
        // would fail.
        if (sign == "-" || chord is { IsSilence: true }) return [];
        if (sign == "x") return [Pitch.None];
        return chord == null
            ? sign.Split('+').Select(name => (double)Pitch.Parse(name))
            : sign.Select(letter => (double)chord.Note(letter));
    }

    /// <summary>Parses "G Em:1.5 D7/F#": one chord per bar unless a length is given.</summary>
    private List<Chord> Chords(string text)
    {
        var chords = new List<Chord>();
        // A new instance for each play line gives a section the same voices whatever was played
        // before it.
        var harmony = new Harmony();
        double at = 0;
        foreach (var (sign, length, _) in ParseNotes(text, metre))
        {
            // Silence bypasses the harmony, so the next chord moves on from the last one that
            // sounded.
            chords.Add(sign == "-" ? new Chord(at, length, sign, 0, []) : harmony.Find(sign, at, length));
            at += length;
        }
        return chords;
    }
}
