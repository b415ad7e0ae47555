namespace Pawnhollow.Tests;

/// <summary>Whatever happens between computers and accounts, nobody ends with less than its best.</summary>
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

    /// <summary>The same with real servers, whose opinions nobody here has written.</summary>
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
