using System.Runtime.CompilerServices;

namespace Pawnhollow.Sound;

/// <summary>
/// Plays the scores, places and effects that lie beside this file, writes them as the game ships them, and measures what it has written.
/// Nothing is sampled: the same lists always give the same files.
/// </summary>
internal static class Workshop
{
    /// <summary>All sounds together, in bytes.</summary>
    private const long Most = 10_000_000;

    /// <summary>Makes the sounds whose names hold one of the given words, or all of them. Gives the number of faults.</summary>
    public static int Run(string[] words)
    {
        string home = Path.GetDirectoryName(Here())!, target = Path.GetFullPath(Path.Combine(home, "../../src/Content/assets/sounds"));
        List<Recipe> recipes =
        [
            .. Directory.GetFiles(Path.Combine(home, "music")).Order(StringComparer.Ordinal).Select(Score.Read),
            .. Directory.GetFiles(Path.Combine(home, "ambience")).Order(StringComparer.Ordinal).Select(Ambience.Read),
            .. EffectList.Read(Path.Combine(home, "effects.txt"))
        ];
        var all = words.Length == 0;
        var faults = recipes.Where(recipe => all || words.Any($"{recipe.Folder}/{recipe.Name}".Contains))
            .Sum(recipe => Make(recipe, target));
        if (!all) return faults;
        faults += Band.All.Where(instrument => instrument.HasPitch).Sum(instrument => Tell("", Tuning.Check(instrument)));
        return faults + Tell("", CheckFolder(target, recipes));
    }

    private static string Here([CallerFilePath] string path = "") => path;

    private static int Make(Recipe recipe, string target)
    {
        var path = Path.Combine(target, recipe.Folder, recipe.Name + ".ogg");
        var sound = recipe.Play();
        Mixer.Level(sound, recipe.Limits.Loudness, recipe.Limits.Loops);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        OggFile.Write(sound, path, recipe.Quality);
        var heard = OggFile.Read(path);
        var review = recipe.Limits.Check(heard);
        review.Expect(heard.Length == sound.Length, $"has {heard.Length} samples in place of {sound.Length}");
        return Tell(recipe.Name, review) + (recipe.Proofread == null ? 0 : Tell("", recipe.Proofread()));
    }

    private static Review CheckFolder(string target, List<Recipe> recipes)
    {
        var files = Directory.GetFiles(target, "*.ogg", SearchOption.AllDirectories);
        var size = files.Sum(file => new FileInfo(file).Length);
        var review = new Review($"{files.Length} files, {size / 1e6:0.0} MB");
        review.Expect(size < Most, $"more than {Most / 1e6:0} MB");
        foreach (var file in files.Select(file => Path.ChangeExtension(Path.GetRelativePath(target, file), null)))
            review.Expect(recipes.Any(recipe => Path.Combine(recipe.Folder, recipe.Name) == file), $"nothing here makes {file}");
        return review;
    }

    private static int Tell(string name, Review review)
    {
        Console.WriteLine($"{(review.Faults.Count > 0 ? "!" : " ")} {name,-15}{review.Measures}");
        foreach (var fault in review.Faults) Console.WriteLine($"{"",17}{fault}");
        return review.Faults.Count;
    }
}
