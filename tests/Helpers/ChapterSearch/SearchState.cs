namespace Pawnhollow.Tests;

/// <summary>A state of the search: the cell of the player's piece and the states of all inhabitants.</summary>
/// <param name="PlayerCell">The cell of the player's piece.</param>
/// <param name="States">One character for each inhabitant, in their order.</param>
public sealed record SearchState(Cell PlayerCell, string States)
{
    public int this[int inhabitant] => States[inhabitant] - '0';

    public SearchState With(int inhabitant, int state) =>
        this[inhabitant] == state ? this : this with { States = $"{States[..inhabitant]}{(char)('0' + state)}{States[(inhabitant + 1)..]}" };
}
