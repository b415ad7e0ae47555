using Pawnhollow.Backend;
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>
/// Sends a problem report from the first screen, for adults whose login fails. Missing if there is no address for reports.
/// </summary>
public sealed class ReportButton() : Group("Report")
{
    [Inject] private readonly ServiceAddresses addresses = null!;
    [Inject] private readonly AdultGate gate = null!;
    [Inject] private readonly ProblemReport report = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        if (addresses.Diagnostics.Length == 0) return;
        Add(new Button("round-button", "mail", clicked: () => _ = Run(Send), name: "report").For(
            one => one.At(Anchor.TopLeft, 122, 27), portrait: one => one.At(Anchor.TopLeft, 206, 27)));
    }

    private async Task Send()
    {
        if (await gate.Pass()) await report.Send("Sent from " + Game.Scenes.Active!.Name);
    }
}
