namespace Pawnhollow.Tests;

/// <summary>Where the child's piece is, and how everybody else is.</summary>
/// <param name="Leader">The place of the child's piece.</param>
/// <param name="States">One sign for each inhabitant, in their order.</param>
public sealed record SearchState(Cell Leader, string States)
{
    public int this[int inhabitant] => States[inhabitant] - '0';

    public SearchState With(int inhabitant, int state) =>
        this[inhabitant] == state ? this : this with { States = $"{States[..inhabitant]}{(char)('0' + state)}{States[(inhabitant + 1)..]}" };
}
