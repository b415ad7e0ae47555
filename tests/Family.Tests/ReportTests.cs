using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>A parent reports a problem.</summary>
public sealed class ReportTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>
{
    [Fact]
    public void Problem_report_needs_consent_and_shows_result()
    {
        using var device = new FamilyTestDevice(fixture.Services);
        device.LogIn("Eva Lind");
        var told = 0;
        var report = device.Services.Get<ProblemReport>();
        report.ReportSent += () => told++;

        Send("cancel");
        Assert.Empty(Reports);
        foreach (var faultMode in new[] { FaultMode.ServerError, FaultMode.ConnectionDropped })
        {
            fixture.Services.FaultInjection.FaultMode = faultMode;
            Send("ok");
            device.WaitFor("ok");
            device.Game.Wait(0.7);
            device.Game.SavePicture($"report-{faultMode}");
            device.Tap("ok");
        }
        fixture.ResetFaults();
        Assert.Equal((0, 0), (Reports.Count(), told));
        Send("ok");
        device.WaitFor("ok");
        device.Game.Wait(0.7);
        device.Game.SavePicture("report-sent");
        device.Tap("ok");
        Assert.Equal(1, told);
        Assert.StartsWith(
            $"message: Sent from a test\nuserId: parent-eva\nusername: eva.lind\nprofileId: {device.Children.Current?.Id ?? "auto"}\nbackendEnv: qa\nversion: ",
            Assert.Single(Reports));
        device.Tap("back");
        device.WaitForScene("Title");
        device.OpenSettings();
        device.WaitFor("Report.Send");
        device.Game.Wait(2);
        device.Game.SavePicture("report-settings");
        device.Tap("Report.Send");
        device.Tap("ok");
        device.Tap("ok");
        Assert.StartsWith("message: Diagnostics sent from SettingsPage\n", Reports.Last());
        Assert.DoesNotContain("Nora", File.ReadAllText(device.Game.Game.Data.PathOf("data/debugger.log")));

        void Send(string answer)
        {
            device.Game.RunOnMainThread(() => _ = report.Send("Sent from a test"));
            device.Tap(answer);
        }
    }

    [Fact]
    public void Report_carries_refreshed_token_of_parent()
    {
        using var server = new TestServer();
        using var device = new FamilyTestDevice(fixture.Services);
        device.EditServiceAddresses(text => text.Replace(fixture.Services.Addresses.Diagnostics, server.Address, StringComparison.Ordinal));
        device.Restart();
        device.LogIn("Eva Lind");
        device.ExpireLogin();
        device.Game.RunOnMainThread(() => _ = device.Services.Get<ProblemReport>().Send("It is stuck"));
        device.Tap("ok");
        device.WaitUntil(() => !server.Requests.IsEmpty, "a report");
        Assert.False(device.Login.TokenExpired);
        Assert.Equal($"Bearer {device.Login.AuthorizationToken!.AccessToken}", Assert.Single(server.Requests).Headers["Authorization"]);
    }

    private IEnumerable<string> Reports => fixture.Services.Received.Messages.Where(one => one.Service == "Diagnostics")
        .Select(one => one.Text.ReplaceLineEndings("\n"));
}
