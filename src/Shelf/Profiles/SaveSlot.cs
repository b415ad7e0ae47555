using System.Globalization;

namespace Pawnhollow.Shelf;

/// <summary>A save slot of a legacy profile.</summary>
/// <param name="Id">Never reused within a profile, so that a new slot can't show old data.</param>
/// <param name="TicksAtCreation">Creation time by the clock of the device.</param>
public sealed record SaveSlot(uint Id, long TicksAtCreation)
{
    public DateTime CreationDate => new(TicksAtCreation);

    public override string ToString() => $"SaveSlot: {Id} - {CreationDate.ToString(CultureInfo.CurrentCulture)}";
}
