namespace Pawnhollow.Tests;

/// <summary>Tests that measure memory or CPU time, and therefore don't run in parallel with others.</summary>
[CollectionDefinition(Name, DisableParallelization = true)]
public sealed class NonParallelCollection
{
    public const string Name = "Alone";
}
