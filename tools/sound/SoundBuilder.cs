using System.Runtime.CompilerServices;

namespace Pawnhollow.Sound;

/// <summary>
/// Renders the music, ambience and effects in this folder, and writes them as Ogg Vorbis files. Uses no recordings: the same lists always give
/// the same files.
/// </summary>
internal static class SoundBuilder
{
    /// <summary>Creates the sounds whose names contain one of the words, or all sounds if there are no words.</summary>
    public static void Run(string[] words)
    {
        string home = Path.GetDirectoryName(SourcePath())!, target = Path.GetFullPath(Path.Combine(home, "../../src/Content/assets/sounds"));
        List<SoundDefinition> definitions =
        [
            .. Directory.GetFiles(Path.Combine(home, "music")).Order(StringComparer.Ordinal).Select(Score.Read),
            .. Directory.GetFiles(Path.Combine(home, "ambience")).Order(StringComparer.Ordinal).Select(Ambience.Read),
            .. EffectList.Read(Path.Combine(home, "effects.txt"))
        ];
        foreach (var definition in definitions)
        {
            var name = $"{definition.Folder}/{definition.Name}";
            if (words.Length > 0 && !words.Any(name.Contains)) continue;
            Console.WriteLine(name);
            var path = Path.Combine(target, name + ".ogg");
            var sound = definition.Play();
            Mixer.Level(sound, definition.Loudness, definition.Loops);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            OggFile.Write(sound, path, definition.Quality);
        }
    }

    private static string SourcePath([CallerFilePath] string path = "") => path;
}
