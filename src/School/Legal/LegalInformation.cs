using System.Text;

namespace Pawnhollow.School;

/// <summary>Third-party components of the game and their licences. The build collects them from the packages.</summary>
public sealed class LegalInformation(string folder)
{
    private static readonly string Line = new('-', 25);

    /// <summary>Names and licence texts, sorted by name.</summary>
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
