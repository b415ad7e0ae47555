namespace Pawnhollow.Tests;

/// <summary>What is touched, one after the other, to come from a sheet to another one.</summary>
/// <param name="Controls">Their paths.</param>
/// <param name="Accepted">So many touches the services answer as they should. Whatever comes then, they refuse.</param>
internal sealed record SheetPath(IReadOnlyList<string> Controls, int Accepted = int.MaxValue)
{
    public int Length => Controls.Count;

    public SheetPath Then(string control) => this with { Controls = [.. Controls, control] };

    /// <summary>The same, when the services refuse what is asked of them by this touch.</summary>
    public SheetPath ThenRefused(string control) => Then(control) with { Accepted = Math.Min(Accepted, Length) };

    /// <summary>The names by which a reader finds it.</summary>
    public string Describe(Type sheet) => string.Join(" > ", Controls.Select((path, index) => path.Split('/')[^1] + (index < Accepted ? "" : " (refused)")).Prepend(sheet.Name));
}
