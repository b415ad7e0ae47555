/*
 * Shows a download button while an update is available, with a badge until an adult has opened the
 * notice for that version. Both follow from Refresh, which compares the version manager's data
 * with the last seen version in storage. It runs on creation, on each NewRelease event and after
 * the gate is passed.
 */
using Pawnhollow.Core;

namespace Pawnhollow.School;

/// <summary>Notice in the main menu that there is a newer version. Only adults can open it.</summary>
public sealed class UpdateNotice : Group
{
    private const string StorageKey = "AppUpdateNotifierState";

    private readonly Image badge = new("sign-new") { Touchable = false, IsFree = true };

    [Inject] private readonly AdultGate gate = null!;
    [Inject] private readonly AppVersionManager versions = null!;
    [Inject] private readonly IAppDataStorage storage = null!;
    [Inject] private readonly Screens screens = null!;

    public UpdateNotice() : base("Update")
    {
        var button = new Button(icon: "download", clicked: () => _ = Run(ShowUpdate), name: "new version");
        this.Holding(Drawn.WithLabel(button, "Pebblecap.MainMenu.New").Holding(badge.At(Anchor.Top, 34, -14)).At(Anchor.TopLeft));
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        // Subscribed before the check below starts, so that a release it reports is not missed.
        versions.NewRelease += Refresh;
        Refresh();
        _ = Run(versions.Refresh);
    }

    protected override void OnDestroyed() => versions.NewRelease -= Refresh;

    /// <summary>
    /// Only fits the event's signature; the version is read from the manager instead.
    /// </summary>
    private void Refresh(Version version) => Refresh();

    private void Refresh()
    {
        (Opacity, Touchable) = versions.AvailableUpdate ? (1, true) : (0, false);
        var seen = storage.GetOrCreateSafe<AppUpdateNotifierState>(StorageKey).LatestSeen;
        // With "1.2" stored and 1.3 as the latest version, the badge shows.
        badge.Opacity = seen == versions.LatestVersion.ToString() ? 0 : 1;
    }

    private async Task ShowUpdate()
    {
        if (!await gate.Pass()) return;
        // Stored before the question, so the badge goes whatever the answer is.
        storage.Set(StorageKey, new AppUpdateNotifierState { LatestSeen = versions.LatestVersion.ToString() });
        Refresh();
        const string Texts = "Pebblecap.AppUpdateNotifier.UpdateAvailable.";
        await screens.Ask(new Question(Texts + "Message", versions.LatestVersion)
        {
            Title = Texts + "Title",
            Yes = "Pebblecap.Accept",
            Characters = ["queen", "pawn"],
        });
        await versions.Refresh();
    }
}
