using System.Runtime.CompilerServices;
using System.Text.RegularExpressions;

namespace Pawnhollow.Tests;

/// <summary>The rules of play know nothing of how play looks: matches, tutorials and tests use them without all that.</summary>
public sealed partial class RoomTests
{
    [Fact]
    public void TheRulesNameNothingThatOneSees()
    {
        // One type lies in each file, which is named after it.
        var seen = Files("BoardView").Select(file => Path.GetFileNameWithoutExtension(file)!).ToHashSet();
        Assert.Contains(nameof(BoardRenderer), seen);
        var named = Files("Board").SelectMany(file => Types().Matches(Code(file)).Select(match => match.Value).Where(seen.Contains)
            .Select(type => $"{Path.GetFileName(file)} names {type}"));
        Assert.Empty(named);
    }

    private static IEnumerable<string> Files(string room) =>
        Directory.EnumerateFiles(Path.Combine(Here(), "../../src/Game", room), "*.cs", SearchOption.AllDirectories);

    /// <summary>Without remarks and texts, which may speak of anything.</summary>
    private static string Code(string file) => RemarksAndTexts().Replace(File.ReadAllText(file), "");

    private static string Here([CallerFilePath] string path = "") => Path.GetDirectoryName(path)!;

    /// <summary>Members that bear the name of a type stand behind a dot.</summary>
    [GeneratedRegex(@"(?<![\w.])[A-Z]\w+")]
    private static partial Regex Types();

    [GeneratedRegex("//.*|\"[^\"\n]*\"")]
    private static partial Regex RemarksAndTexts();
}
