using System.Text;
using Pawnhollow.Engine;

namespace Pawnhollow.Desktop;

/// <summary>
/// What stood behind the program's name. The caller that asks for an option also says what it does, so that the help lists all that are asked for.
/// </summary>
internal sealed class ArgumentReader
{
    private readonly List<string> left;
    private readonly StringBuilder help = new();

    public ArgumentReader(string[] arguments)
    {
        // A link that opens the game may have options behind it, written by a stranger. They don't count.
        var link = Array.FindIndex(arguments, DeepLinks.IsLink);
        left = [.. link < 0 ? arguments : arguments[..(link + 1)]];
    }

    /// <summary>A line for each option that was asked for so far.</summary>
    public string Help => help.ToString();

    /// <summary>What was no option of the program, such as the link that opened the game.</summary>
    public IReadOnlyList<string> Left => left;

    /// <summary>What was no option of the program, and is nothing that a system adds by itself: an option with a slip of the pen in it.</summary>
    public string? Unknown => left.Find(argument => argument.Trim().Length > 0 && !DeepLinks.IsLink(argument) && !IsOfSystem(argument));

    public bool Has(string name, string meaning)
    {
        Explain(name, meaning);
        return left.RemoveAll(argument => argument == name) > 0;
    }

    /// <summary>What stands behind the equals sign; null without the option, or when nothing stands there.</summary>
    public string? Find(string name, string value, string meaning)
    {
        var start = name + "=";
        Explain(start + value, meaning);
        var found = left.FindLast(argument => argument.StartsWith(start, StringComparison.Ordinal));
        left.RemoveAll(argument => argument.StartsWith(start, StringComparison.Ordinal));
        return found is null || found.Length == start.Length ? null : found[start.Length..];
    }

    /// <summary>A Mac numbers what is started by a double click.</summary>
    private static bool IsOfSystem(string argument) => argument.StartsWith("-psn_", StringComparison.Ordinal);

    private void Explain(string option, string meaning) => help.Append($"  {option,-21}{meaning}\n");
}
