using Xunit.Sdk;
using Xunit.v3;

namespace Pawnhollow.Tests;

/// <summary>
/// Starts the classes with a <see cref="SlowTestAttribute"/> before all others. If one of them started last, most processor cores would
/// be idle meanwhile.
/// </summary>
public sealed class SlowTestsFirst : ITestCollectionOrderer
{
    public IReadOnlyCollection<TCollection> OrderTestCollections<TCollection>(IReadOnlyCollection<TCollection> testCollections) where TCollection
        : ITestCollection =>
        [.. testCollections.OrderByDescending(collection => TakesLong((ICoreTestCollection)collection))];

    /// <summary>
    /// A class without an explicit collection has its own, named after it: "Test collection for Pawnhollow.Tests.StoryTests (id: 7a)".
    /// </summary>
    private static bool TakesLong(ICoreTestCollection collection) => collection.TestCollectionDisplayName.Split(' ')
        .Any(word => collection.TestAssembly.Assembly.GetType(word)?.IsDefined(typeof(SlowTestAttribute), false) == true);
}
