using System.Runtime.CompilerServices;

namespace Pawnhollow.Sound;

/// <summary>
/// Renders the music, ambience and effects in this folder, writes them as Ogg Vorbis files and measures the result. Uses no recordings: the
/// same lists always give the same files.
/// </summary>
internal static class SoundBuilder
{
    /// <summary>Maximum size of all sounds together, in bytes.</summary>
    private const long MaxTotalSize = 10_000_000;

    /// <summary>
    /// Creates the sounds whose names contain one of the words, or all sounds if there are no words. Returns the number of broken rules.
    /// </summary>
    public static int Run(string[] words)
    {
        string home = Path.GetDirectoryName(SourcePath())!, target = Path.GetFullPath(Path.Combine(home, "../../src/Content/assets/sounds"));
        List<SoundDefinition> definitions =
        [
            .. Directory.GetFiles(Path.Combine(home, "music")).Order(StringComparer.Ordinal).Select(Score.Read),
            .. Directory.GetFiles(Path.Combine(home, "ambience")).Order(StringComparer.Ordinal).Select(Ambience.Read),
            .. EffectList.Read(Path.Combine(home, "effects.txt"))
        ];
        var all = words.Length == 0;
        var faults = definitions.Where(soundDefinition => all || words.Any($"{soundDefinition.Folder}/{soundDefinition.Name}".Contains))
            .Sum(soundDefinition => Make(soundDefinition, target));
        if (!all) return faults;
        faults += InstrumentBank.All.Where(instrument => instrument.HasPitch).Sum(instrument => Print("", Tuning.Check(instrument)));
        return faults + Print("", CheckFolder(target, definitions));
    }

    private static string SourcePath([CallerFilePath] string path = "") => path;

    private static int Make(SoundDefinition soundDefinition, string target)
    {
        var path = Path.Combine(target, soundDefinition.Folder, soundDefinition.Name + ".ogg");
        var sound = soundDefinition.Play();
        Mixer.Level(sound, soundDefinition.Limits.Loudness, soundDefinition.Limits.Loops);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        OggFile.Write(sound, path, soundDefinition.Quality);
        var decoded = OggFile.Read(path);
        var review = soundDefinition.Limits.Check(decoded);
        review.Expect(decoded.Length == sound.Length, $"has {decoded.Length} samples in place of {sound.Length}");
        return Print(soundDefinition.Name, review) + (soundDefinition.CheckScore == null ? 0 : Print("", soundDefinition.CheckScore()));
    }

    private static Review CheckFolder(string target, List<SoundDefinition> definitions)
    {
        var files = Directory.GetFiles(target, "*.ogg", SearchOption.AllDirectories);
        var size = files.Sum(file => new FileInfo(file).Length);
        var review = new Review($"{files.Length} files, {size / 1e6:0.0} MB");
        review.Expect(size < MaxTotalSize, $"more than {MaxTotalSize / 1e6:0} MB");
        foreach (var file in files.Select(file => Path.ChangeExtension(Path.GetRelativePath(target, file), null)))
            review.Expect(definitions.Any(soundDefinition => Path.Combine(soundDefinition.Folder, soundDefinition.Name) == file), $"nothing here makes {file}");
        return review;
    }

    private static int Print(string name, Review review)
    {
        Console.WriteLine($"{(review.Faults.Count > 0 ? "!" : " ")} {name,-15}{review.Measures}");
        foreach (var fault in review.Faults) Console.WriteLine($"{"",17}{fault}");
        return review.Faults.Count;
    }
}
