using Xunit.Sdk;
using Xunit.v3;

namespace Pawnhollow.Tests;

/// <summary>
/// Lets the classes that <see cref="SlowTestAttribute">take long</see> begin before all others. Where one of them begins last, most of the processor has
/// nothing to do meanwhile.
/// </summary>
public sealed class SlowTestsFirst : ITestCollectionOrderer
{
    public IReadOnlyCollection<TCollection> OrderTestCollections<TCollection>(IReadOnlyCollection<TCollection> testCollections) where TCollection : ITestCollection =>
        [.. testCollections.OrderByDescending(collection => TakesLong((ICoreTestCollection)collection))];

    /// <summary>A class without a collection of its own has one that is named after it: "Test collection for Pawnhollow.Tests.StoryTests (id: 7a)".</summary>
    private static bool TakesLong(ICoreTestCollection collection) => collection.TestCollectionDisplayName.Split(' ')
        .Any(word => collection.TestAssembly.Assembly.GetType(word)?.IsDefined(typeof(SlowTestAttribute), false) == true);
}
