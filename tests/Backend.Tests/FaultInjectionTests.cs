using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

public sealed class FaultInjectionTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    /// <summary>Neither of the two cases may find the fault of the other one.</summary>
    [Theory]
    [InlineData(FaultMode.ServerError)]
    [InlineData(FaultMode.ConnectionDropped)]
    public void Simulated_fault_ends_with_its_test(FaultMode faultMode)
    {
        Assert.Equal(FaultMode.None, fixture.Services.FaultInjection.FaultMode);
        fixture.Services.FaultInjection.FaultMode = faultMode;
    }
}
