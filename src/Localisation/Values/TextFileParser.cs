namespace Pawnhollow.Localisation;

/// <summary>
/// The form of all text files: a line for each text, "key=value", taken exactly as written. "\n" stands for a new line. Lines
/// that begin with # or // are remarks.
/// </summary>
public static class TextFileParser
{
    /// <summary>The texts in the order of the file. A faulty line or a repeated key is logged, and the others are read.</summary>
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

    /// <summary>A spreadsheet wraps what it saves in quotes and doubles those inside.</summary>
    private static string Unquote(string content)
    {
        if (content.StartsWith('"')) content = content[1..Math.Max(1, content.LastIndexOf('"'))];
        return content.Replace("\"\"", "\"");
    }
}
