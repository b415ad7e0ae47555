using Pawnhollow.Backend;
using Pawnhollow.School;

namespace Pawnhollow.Tests;

/// <summary>A teacher reports a problem.</summary>
public sealed class ProblemReportTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void Report_carries_token_and_is_logged_on_arrival()
    {
        using var server = new TestServer();
        using var device = new SchoolTestDevice(fixture.Services);
        // Without an address for analytics, the events are in the log.
        device.EditServiceAddresses(text => text.Replace(fixture.Services.Addresses.Diagnostics, server.Address, StringComparison.Ordinal)
            .Replace(fixture.Services.Addresses.Analytics, "", StringComparison.Ordinal));
        device.Restart();
        device.LogIn(UserType.Teacher, "Ada Berg");
        device.WaitForScene("MainMenu");
        device.Game.RunOnMainThread(() => _ = device.Services.Get<ProblemReport>().Send("It is stuck"));
        device.Tap("Pebblecap.Yes");
        device.WaitForText("Pebblecap.DiagnosticsReporter.Confirm");
        Assert.Contains("Send Diagnostic Report", device.Game.Events);
        Assert.Equal($"Bearer {device.Services.Get<IAuthorizationTokenProvider>().AuthorizationToken!.AccessToken}",
            Assert.Single(server.Requests).Headers["Authorization"]);
    }
}
