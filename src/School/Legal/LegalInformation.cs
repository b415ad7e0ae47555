using System.Text;

namespace Pawnhollow.School;

/// <summary>The work of others with which this game is made, and what they say one may do with it. The build collects it from the packages.</summary>
public sealed class LegalInformation(string folder)
{
    private static readonly string Line = new('-', 25);

    /// <summary>Their names and texts, in the order of the names.</summary>
    public IReadOnlyList<(string Name, string Text)> ThirdPartyComponents { get; } = !Directory.Exists(folder) ? [] :
    [
        .. Directory.EnumerateFiles(folder, "*.txt").Order(StringComparer.OrdinalIgnoreCase)
            .Select(file => (Path.GetFileNameWithoutExtension(file), File.ReadAllText(file))),
    ];

    public string GetLegalInfoContent(string header)
    {
        var content = new StringBuilder(header);
        foreach (var (name, _) in ThirdPartyComponents) content.Append("\n* ").Append(name);
        content.Append("\n\n\n");
        foreach (var (name, text) in ThirdPartyComponents) content.Append('\n').Append(Line).Append('\n').Append(name).Append("\n\n").Append(text);
        return content.ToString();
    }
}
