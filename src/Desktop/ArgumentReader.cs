using System.Text;

namespace Pawnhollow.Desktop;

/// <summary>
/// Parses command line arguments. Each query for an option includes its description, so that the help is always complete.
/// </summary>
internal sealed class ArgumentReader
{
    private readonly List<string> left;
    private readonly StringBuilder help = new();

    public ArgumentReader(string[] arguments)
    {
        // Ignore everything after a link: a website could add options to it.
        var link = Array.FindIndex(arguments, DeepLinks.IsLink);
        left = [.. link < 0 ? arguments : arguments[..(link + 1)]];
    }

    /// <summary>Help text with a line for each option that was queried so far.</summary>
    public string Help => help.ToString();

    /// <summary>The remaining arguments, which match no option, such as the link that opened the game.</summary>
    public IReadOnlyList<string> Left => left;

    /// <summary>
    /// The first invalid argument, such as a misspelled option. Null if there is none. Links and arguments added by the system are valid.
    /// </summary>
    public string? Unknown => left.Find(argument => argument.Trim().Length > 0 && !DeepLinks.IsLink(argument) && !IsAddedBySystem(argument));

    public bool Has(string name, string description)
    {
        AddHelp(name, description);
        return left.RemoveAll(argument => argument == name) > 0;
    }

    /// <summary>Returns the value after the equals sign, or null if the option or its value is missing.</summary>
    public string? Find(string name, string value, string description)
    {
        var start = name + "=";
        AddHelp(start + value, description);
        var found = left.FindLast(argument => argument.StartsWith(start, StringComparison.Ordinal));
        left.RemoveAll(argument => argument.StartsWith(start, StringComparison.Ordinal));
        return found is null || found.Length == start.Length ? null : found[start.Length..];
    }

    /// <summary>macOS adds a process number when a program is started by a double click.</summary>
    private static bool IsAddedBySystem(string argument) => argument.StartsWith("-psn_", StringComparison.Ordinal);

    private void AddHelp(string option, string description) => help.Append($"  {option,-21}{description}\n");
}
