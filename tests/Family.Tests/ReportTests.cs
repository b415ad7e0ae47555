using Pawnhollow.LocalServices;

namespace Pawnhollow.Tests;

/// <summary>A parent tells that something is wrong.</summary>
public sealed class ReportTests(ServicesFixture fixture) : IClassFixture<ServicesFixture>, IDisposable
{
    public void Dispose() => fixture.Mend();

    [Fact]
    public void AReportIsSentOnceSomebodyAgreesAndSaysWhatHasBecomeOfIt()
    {
        using var computer = new FamilyComputer(fixture.Services);
        computer.LogIn("Eva Lind");
        var told = 0;
        var report = computer.Services.Get<ProblemReport>();
        report.ReportSent += () => told++;

        Send("cancel");
        Assert.Empty(Reports);
        foreach (var trouble in new[] { Trouble.ServerError, Trouble.Down })
        {
            fixture.Services.Switches.Trouble = trouble;
            Send("ok");
            computer.WaitFor("ok");
            computer.Game.Wait(0.7);
            computer.Game.Save($"report-{trouble}");
            computer.Tap("ok");
        }
        fixture.Mend();
        Assert.Equal((0, 0), (Reports.Count(), told));
        Send("ok");
        computer.WaitFor("ok");
        computer.Game.Wait(0.7);
        computer.Game.Save("report-sent");
        computer.Tap("ok");
        Assert.Equal(1, told);
        Assert.StartsWith(
            $"message: Sent from a test\nuserId: parent-eva\nusername: eva.lind\nprofileId: {computer.Children.Current?.Id ?? "auto"}\nbackendEnv: qa\nversion: ", Assert.Single(Reports));
        computer.Tap("back");
        computer.WaitForScene("Title");
        computer.OpenSettings();
        computer.WaitFor("send-report");
        computer.Game.Wait(2);
        computer.Game.Save("report-settings");
        computer.Tap("send-report");
        computer.Tap("ok");
        computer.Tap("ok");
        Assert.StartsWith("message: Diagnostics sent from SettingsPage\n", Reports.Last());
        Assert.DoesNotContain("Nora", File.ReadAllText(computer.Game.Game.Data.PathOf("data/debugger.log")));

        void Send(string answer)
        {
            computer.Game.Do(() => _ = report.Send("Sent from a test"));
            computer.Tap(answer);
        }
    }

    private IEnumerable<string> Reports => fixture.Services.Received.Messages.Where(one => one.Service == "Diagnostics").Select(one => one.Text.ReplaceLineEndings("\n"));
}
