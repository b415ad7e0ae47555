using Xunit.v3;

namespace Pawnhollow.Tests;

/// <summary>For tests whose long form measures memory or CPU time. The long form runs alone, the short form beside other tests.</summary>
/// <param name="name">Name of the test collection of the short form.</param>
[AttributeUsage(AttributeTargets.Class)]
internal sealed class ExclusiveWhenLongAttribute(string name) : Attribute, ICollectionAttribute
{
    public string Name => LongTests.IsWanted ? NonParallelCollection.Name : name;

    public Type? Type => null;
}
