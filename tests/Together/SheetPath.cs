namespace Pawnhollow.Tests;

/// <summary>The controls to tap, in order, to get from one sheet to another.</summary>
/// <param name="Controls">Paths of the controls.</param>
/// <param name="Accepted">Number of taps for which the services answer normally. They refuse all later requests.</param>
internal sealed record SheetPath(IReadOnlyList<string> Controls, int Accepted = int.MaxValue)
{
    public int Length => Controls.Count;

    public SheetPath Then(string control) => this with { Controls = [.. Controls, control] };

    /// <summary>Adds a tap for which the services refuse the request.</summary>
    public SheetPath ThenRefused(string control) => Then(control) with { Accepted = Math.Min(Accepted, Length) };

    /// <summary>Path with readable names, for failure messages.</summary>
    public string Describe(Type sheet) =>
        string.Join(" > ", Controls.Select((path, index) => path.Split('/')[^1] + (index < Accepted ? "" : " (refused)")).Prepend(sheet.Name));
}
