using Xunit.v3;

namespace Pawnhollow.Tests;

/// <summary>For tests whose long form measures memory or the work of the processor. Only that one runs while no others do.</summary>
/// <param name="name">Of the class, whose short form runs beside all others.</param>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class ExclusiveWhenLongAttribute(string name) : Attribute, ICollectionAttribute
{
    public string Name => LongTests.IsWanted ? AloneCollection.Name : name;

    public Type? Type => null;
}
