namespace Pawnhollow;

/// <summary>A place for progress in a <see cref="RawProfile"/>.</summary>
public sealed class RawSaveSlot
{
    [Stored("id")] public uint Id { get; set; }

    [Stored("ticksAtCreation")] public long TicksAtCreation { get; set; }
}
