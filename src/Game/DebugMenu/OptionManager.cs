using System.Net.Http;
using System.Text;
using System.Text.RegularExpressions;
using Pawnhollow.Backend;

namespace Pawnhollow;

/// <summary>Says on which device and build one is, how much memory that takes, and sends what is stored to those who make the game.</summary>
public sealed class OptionManager : DebuggerMenu
{
    private const string UploadPath = "/upload/uploadxxx.php";

    private readonly Label memory = Say("", 19);
    private readonly Label sent = Say("", 19);

    [Inject] private readonly AccountManager accountManager = null!;
    [Inject] private readonly BuildEnv build = null!;
    [Inject] private readonly DataPersistenceDumper dataDumper = null!;
    [Inject] private readonly MemoryInfoSystem memoryInfoSystem = null!;
    [Inject] private readonly MemoryMonitoringTool monitor = null!;
    [Inject] private readonly IChildrenNames children = null!;
    [Inject] private readonly WebRequests web = null!;
    [Inject(Optional = true)] private readonly ServiceAddresses? addresses = null;

    private string UserUuid => accountManager.CurrentAccount.Uuid;

    private string BuildUuid => build.FullVersionNumber ?? "unknown";

    protected override void OnCreated()
    {
        base.OnCreated();
        var lines = new Column(12, "Device").Aligned(Anchor.TopLeft);
        lines.Add(Say($"User {UserUuid}", 19).High(26).FillWidth());
        lines.Add(Say($"Build {BuildUuid}", 19).High(26).FillWidth());
        var canSend = addresses is { DataDump.Length: > 0 };
        var send = Act("Send what is stored", () => _ = Run(UploadReport), "send report");
        send.Locked = !canSend;
        lines.Add(send);
        lines.Add(sent.High(52).FillWidth());
        if (!canSend) sent.Text = "Nobody listens: the game was started without the addresses of services.";
        lines.Add(Line("Fill the memory until the device warns", new Toggle("switch", monitor.StressTest, changed: isOn => monitor.StressTest = isOn, name: "stress")));
        lines.Add(memory.High(210).FillWidth());
        Add(Scrolled(lines));
        _ = Run(ShowMemory);
    }

    /// <summary>
    /// The report as it leaves the device: without secrets, which no backup holds, and without anything by which a reader could tell whose
    /// children play here.
    /// </summary>
    public string WriteReport()
    {
        var text = Redaction.Redact(FieldJsonSerializer.Plain.Serialize(dataDumper.DumpData($"{UserUuid}_{BuildUuid}"), indented: true));
        string?[] names = [.. children.All, accountManager.CurrentAccount.Email];
        foreach (var name in names.OfType<string>().Where(name => name.Length > 0))
            text = Regex.Replace(text, $"(?<=[\"\\s]){string.Concat(name.Select(Find))}(?=[\\\\\"\\s])", "…");
        return Address.Replace(text, "…");
    }

    private static Regex Address { get; } = new(@"[\w.+-]+@[\w-]+\.[\w.-]+", RegexOptions.CultureInvariant);

    /// <summary>A value can be JSON inside JSON, where more and more backslashes stand before a quote.</summary>
    private static string Find(char sign) => sign switch
    {
        '"' => @"\\*""",
        '\\' => @"\\+",
        _ => Regex.Escape($"{sign}"),
    };

    private async Task ShowMemory()
    {
        while (true)
        {
            memory.Text = memoryInfoSystem.DumpMemoryInfo("now");
            await RealSeconds(0.5);
        }
    }

    private async Task UploadReport()
    {
        sent.Text = "Sending…";
        string body;
        try
        {
            using var request = new HttpRequestMessage(HttpMethod.Post, addresses!.DataDump + UploadPath)
            {
                Content = new StringContent(WriteReport(), Encoding.UTF8, "application/json"),
            };
            body = (await web.Send(request, 60)).Text;
        }
        catch (WebRequestException exception)
        {
            body = $"Failed to upload debug report : {exception.Message}";
            Game.Log.Error(exception, "The report of a tester");
        }
        sent.Text = body;
        SendReportIDbyMail(body);
    }

    private void SendReportIDbyMail(string body)
    {
        if (addresses!.Support.Length == 0) return;
        var subject = $"Pawnhollow Bug Report : {UserUuid}_{BuildUuid}";
        _ = Game.Browser.Open($"mailto:{addresses.Support}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}");
    }
}
