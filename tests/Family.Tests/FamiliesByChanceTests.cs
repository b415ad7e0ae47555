namespace Pawnhollow.Tests;

/// <summary>Randomised tests: no child loses progress between computers and accounts.</summary>
public sealed class FamiliesByChanceTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private const int Steps = 100;

    [Fact]
    public void NobodyLosesACrownBetweenComputersAndAccounts() =>
        LongTests.PlayAll(LongTests.IsWanted ? 200 : 4, seed =>
        {
            using var life = new FamilySimulation(seed, new InMemoryFamilyBackend());
            life.Live(Steps);
        }, atOnce: 6);

    /// <summary>The same with real servers, whose behaviour is not written by the authors of these tests.</summary>
    [Fact]
    public void NorDoesAnybodyWithRealServers()
    {
        var (families, steps) = LongTests.IsWanted ? (20, Steps) : (1, 30);
        for (var seed = LongTests.FirstSeed; seed < LongTests.FirstSeed + families; seed++)
        {
            using var life = new FamilySimulation(seed, new LocalServerFamilyBackend(fixture));
            life.Live(steps);
        }
    }
}
