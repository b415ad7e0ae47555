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
        Add(Scrolled(new Column(12, "Family")
        {
            Line("Say who is signed in", new Toggle("switch", overlay.Active, changed: overlay.SetActive, name: "overlay")),
            Line("Send a report", Act("Send", () => _ = Run(() => report.Send("Sent by a tester")), "send diagnostics")),
            Line("Forget the device secret and end", Act("Forget", () => _ = Run(testers.DeleteDeviceSecret), "delete device secret")),
            Line("Forget all that is here, and begin anew", new Button("interface/children#answer-red", text: "Forget all", clicked: () => _ = Run(Clear), name: "clear local data") { FontSize = 24 }.High(60)),
            Say($"{events.UnsentEvents.Count} milestones wait. The family has come as far as the game {store.Data.StartCount} times.", 19).High(30).FillWidth(),
        }.Aligned(Anchor.TopLeft)));
    }

    private async Task Clear()
    {
        var question = new Question("are-you-sure-you-want-to-delete-this-user-profile") { Title = "confirm-deletion", Yes = "delete-profile", No = "cancel", IsDestructive = true };
        if (!await screens.Ask(question)) return;
        Leave();
        data.ClearAndRestart();
    }
}
