using Xunit.Sdk;
using Xunit.v3;

[assembly: TestCollectionOrderer(typeof(Pawnhollow.Tests.LongestFirst))]

namespace Pawnhollow.Tests;

/// <summary>Lets the classes that take longest begin first. Otherwise one of them begins last, and most of the processor has nothing to do.</summary>
public sealed class LongestFirst : ITestCollectionOrderer
{
    private static readonly string[] Longest =
    [
        nameof(StoryTests), nameof(HintTests), nameof(OneToASquareTests), nameof(TouchableSquaresTests), nameof(RandomChapterTests), nameof(RoundTripTests),
        nameof(TwoSavesTests), nameof(KillTests), nameof(VersusTests), nameof(RetouchTests), nameof(BeachTests), nameof(BadPlayerTests), nameof(EveryChapterTests),
    ];

    public IReadOnlyCollection<TCollection> OrderTestCollections<TCollection>(IReadOnlyCollection<TCollection> testCollections) where TCollection : ITestCollection =>
        [.. testCollections.OrderByDescending(collection => Longest.Any(name => collection.TestCollectionDisplayName.Contains($".{name} ", StringComparison.Ordinal)))];
}
