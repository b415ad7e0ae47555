namespace Pawnhollow;

/// <summary>A slot for progress in a <see cref="RawProfile"/>, kept for the format.</summary>
public sealed class RawSaveSlot
{
    [Stored("id")] public uint Id { get; set; }

    [Stored("ticksAtCreation")] public long TicksAtCreation { get; set; }
}
