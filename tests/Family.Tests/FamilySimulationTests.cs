namespace Pawnhollow.Tests;

/// <summary>Randomised tests: no child loses progress between computers and accounts.</summary>
public sealed class FamilySimulationTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    private const int Steps = 100;

    [Fact]
    public void FamilySimulation_loses_no_progress_with_in_memory_servers() =>
        LongTests.PlayAll(LongTests.IsWanted ? 200 : 4, seed =>
        {
            using var simulation = new FamilySimulation(seed, new InMemoryFamilyBackend());
            simulation.Run(Steps);
        }, atOnce: 6);

    /// <summary>Runs the local servers, which share no code with the in-memory ones.</summary>
    [Fact]
    public void FamilySimulation_loses_no_progress_with_local_servers()
    {
        var (families, steps) = LongTests.IsWanted ? (20, Steps) : (1, 30);
        for (var seed = LongTests.FirstSeed; seed < LongTests.FirstSeed + families; seed++)
        {
            using var simulation = new FamilySimulation(seed, new LocalServerFamilyBackend(fixture));
            simulation.Run(steps);
        }
    }
}
