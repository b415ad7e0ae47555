namespace Pawnhollow.Tests;

/// <summary>Tests that measure memory or the work of the processor, and so run while no others do.</summary>
[CollectionDefinition(Name, DisableParallelization = true)]
public sealed class AloneCollection
{
    public const string Name = "Alone";
}
