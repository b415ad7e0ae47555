using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>A place in which a child of the first games keeps its progress.</summary>
/// <param name="Id">Never given twice to the same child, so that nothing comes back under a new place.</param>
/// <param name="TicksAtCreation">When the place was made, by the clock of the device.</param>
public sealed record SaveSlot(uint Id, long TicksAtCreation)
{
    public DateTime CreationDate => new(TicksAtCreation);

    public override string ToString() => $"SaveSlot: {Id} - {CreationDate.ToString(CultureInfo.CurrentCulture)}";
}
