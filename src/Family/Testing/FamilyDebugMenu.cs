namespace Pawnhollow.Family;

/// <summary>Debug page for the signed-in account.</summary>
public sealed class FamilyDebugMenu(QAGUI overlay) : DebuggerMenu
{
    [Inject] private readonly FamilyTesters testers = null!;
    [Inject] private readonly ProblemReport report = null!;
    [Inject] private readonly TivoroEventManager events = null!;
    [Inject] private readonly LoginStore store = null!;
    [Inject] private readonly Screens screens = null!;
    [Inject] private readonly LocalData data = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        Add(MakeScrollable(new Column(12, "Family")
        {
            MakeRow("Show the account on the screen", new Toggle("switch", overlay.Active, changed: overlay.SetActive, name: "overlay")),
            MakeRow("Send a report", MakeButton("Send", () => _ = Run(() => report.Send("Sent by a tester")), "send diagnostics")),
            MakeRow("Delete the device secret and quit", MakeButton("Delete", () => _ = Run(testers.DeleteDeviceSecret), "delete device secret")),
            MakeRow("Delete all local data and restart", new Button("interface/children#answer-red", text: "Delete all", clicked: () => _ = Run(Clear),
                name: "clear local data") { FontSize = 24 }.High(60)),
            MakeLabel($"{events.UnsentEvents.Count} milestones are not sent yet. Launches: {store.Data.StartCount}.", 19).High(30).FillWidth(),
        }.Aligned(Anchor.TopLeft)));
    }

    private async Task Clear()
    {
        var question =
            new Question("are-you-sure-you-want-to-delete-this-user-profile")
            {
                Title = "confirm-deletion",
                Yes = "delete-profile",
                No = "cancel",
                IsDestructive = true
            };
        if (!await screens.Ask(question)) return;
        CloseMenu();
        data.ClearAndRestart();
    }
}
