namespace Pawnhollow.Localisation;

/// <summary>
/// Parses text files: one "key=value" per line, with all spaces kept. "\n" stands for a line break. Lines that begin with # or // are
/// comments.
/// </summary>
public static class TextFileParser
{
    /// <summary>Returns the texts in the order of the file. Logs and skips invalid lines and duplicate keys.</summary>
    public static OrderedDictionary<string, string> Parse(string content, Log log)
    {
        var result = new OrderedDictionary<string, string>();
        using var lines = new StringReader(Unquote(content));
        while (lines.ReadLine() is { } line)
        {
            if (line.StartsWith('#') || line.StartsWith("//", StringComparison.Ordinal) || string.IsNullOrWhiteSpace(line)) continue;
            var at = line.IndexOf('=');
            if (at < 0) log.Info($"Failed to parse <{line}>");
            else if (!result.TryAdd(line[..at], line[(at + 1)..].Replace("\\n", "\n")))
                log.Info($"Key already in dictionary : {line[..at]}");
        }
        return result;
    }

    /// <summary>Removes the quotes that spreadsheet programs add around the text, and unescapes doubled quotes.</summary>
    private static string Unquote(string content)
    {
        if (content.StartsWith('"')) content = content[1..Math.Max(1, content.LastIndexOf('"'))];
        return content.Replace("\"\"", "\"");
    }
}
