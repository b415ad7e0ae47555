/*
 * Shows the account, the build and a memory readout that renews itself, and can post a report of
 * the stored data. WriteReport serializes a dump and replaces names and addresses in the text.
 * UploadReport sends that text, shows the reply or the failure on the page and passes the same
 * words to a mail draft.
 */
using System.Text;
using System.Text.RegularExpressions;
using Pawnhollow.Backend;

namespace Pawnhollow;

/// <summary>Debug page with the device, the build and the memory usage. Can send the stored data to the developers.</summary>
public sealed class OptionManager : DebuggerMenu
{
    private const string UploadPath = "/upload/uploadxxx.php";

    private readonly Label memory = MakeLabel("", 19);
    private readonly Label sent = MakeLabel("", 19);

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
        lines.Add(MakeLabel($"User {UserUuid}", 19).High(26).FillWidth());
        lines.Add(MakeLabel($"Build {BuildUuid}", 19).High(26).FillWidth());
        // False both without addresses and with an empty dump address. The lock on the button is
        // what lets UploadReport and SendReportIDbyMail use addresses without a null check.
        var canSend = addresses is { DataDump.Length: > 0 };
        var send = MakeButton("Send stored data", () => _ = Run(UploadReport), "send report");
        send.Locked = !canSend;
        lines.Add(send);
        lines.Add(sent.High(52).FillWidth());
        if (!canSend) sent.Text = "Sending is not available: the game was started without service addresses.";
        // The switch starts from the monitor's state, because the page is created anew at each
        // opening while the monitor keeps running.
        lines.Add(MakeRow("Fill memory until the low-memory warning",
            new Toggle("switch", monitor.StressTest, changed: isOn => monitor.StressTest = isOn, name: "stress")));
        lines.Add(memory.High(210).FillWidth());
        Add(MakeScrollable(lines));
        _ = Run(ShowMemory);
    }

    /// <summary>
    /// Creates the report from a backup, which contains no secrets. Removes names and email addresses, so that it identifies no child or
    /// parent.
    /// </summary>
    public string WriteReport()
    {
        var text = Redaction.Redact(FieldJsonSerializer.Untyped.Serialize(dataDumper.DumpData($"{UserUuid}_{BuildUuid}"), indented: true));
        string?[] names = [.. children.All, accountManager.CurrentAccount.Email];
        // OfType drops a missing email. Empty names must be skipped, because their pattern would
        // match between two adjacent quotes and insert "…" into each empty value. A name counts
        // only between quotes or white space, or before a backslash that escapes a closing quote:
        // "Mia" is replaced in "Mia plays" but not in "Miami".
        foreach (var name in names.OfType<string>().Where(name => name.Length > 0))
            text = Regex.Replace(text, $"(?<=[\"\\s]){string.Concat(name.Select(PatternOf))}(?=[\\\\\"\\s])", "…");
        return Address.Replace(text, "…");
    }

    /// <summary>
    /// Finds addresses besides the account's own, which the loop in WriteReport already handles.
    /// Needs a dot in the part after the @.
    /// </summary>
    private static Regex Address { get; } = new(@"[\w.+-]+@[\w-]+\.[\w.-]+", RegexOptions.CultureInvariant);

    /// <summary>
    /// Returns the search pattern for a character of a name. In nested JSON, quotes and backslashes are escaped by any number of
    /// backslashes.
    /// </summary>
    private static string PatternOf(char character) => character switch
    {
        '"' => @"\\*""",
        '\\' => @"\\+",
        _ => Regex.Escape($"{character}"),
    };

    /// <summary>
    /// Has no exit of its own, so OnCreated starts it last and does not await it. The text is set
    /// before the first wait, so the label is filled at once.
    /// </summary>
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
            // The failure text takes the place of the reply, so the label and the mail draft below
            // are filled in either case.
            body = $"Failed to upload debug report : {exception.Message}";
            Game.Log.Error(exception, "The debug report could not be sent");
        }
        sent.Text = body;
        SendReportIDbyMail(body);
    }

    private void SendReportIDbyMail(string body)
    {
        // Without a support address, the result is shown only on the page.
        if (addresses!.Support.Length == 0) return;
        var subject = $"Pawnhollow Bug Report : {UserUuid}_{BuildUuid}";
        // Subject and body are escaped, because a character such as & or a line break in the reply
        // would otherwise cut the text short or break the link.
        _ = Game.Browser.Open($"mailto:{addresses.Support}?subject={Uri.EscapeDataString(subject)}&body={Uri.EscapeDataString(body)}");
    }
}
