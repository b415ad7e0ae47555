using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>
/// Tells a parent on its label how safe it is what the children have found, as far as that is known at this moment. Where something is missing in
/// the account, it looks again every few seconds.
/// </summary>
public sealed class BackupStatusText : Component
{
    private const string Unsent = "account-unsent";

    /// <summary>In seconds.</summary>
    private const double BetweenLooks = 10;

    /// <summary>So long the account may take to name its children, in seconds. Then each of them is asked for alone.</summary>
    private const double UntilNamed = 2;

    private string shown = "";

    [Self] private readonly Label label = null!;
    [Inject] private readonly LoginMenu menu = null!;
    [Inject] private readonly FamilyProfileEditor editor = null!;
    [Inject] private readonly BackgroundSync sync = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly BackupStatus status = null!;
    [Inject] private readonly BackendSettings backend = null!;

    protected override void OnCreated() => Refresh();

    protected override void OnStarted() => _ = Run(async () =>
    {
        while (true)
        {
            await RealSeconds(shown.Length > 0 ? BetweenLooks : UntilNamed);
            if (shown == Unsent) await sync.SynchronizeAll();
            await All(children.Where(child => status.Of(child) == BackupState.NotYet).Select(child => sync.Synchronize(child)).ToArray());
        }
    });

    protected override void LateUpdate() => Refresh();

    private void Refresh()
    {
        // Where there is no cloud, none is promised.
        var now = !backend.HasCloud ? "" : !menu.HasAccount ? editor.HasLoginEnded ? "account-ended-text" : "account-none-text" : editor.IsOutdated ? "cloudstorage_outdated_client_popup_message"
            // An account may have forgotten them for a minute. Then nobody knows anything.
            : children.Count == 0 ? "" : status.OfAll switch
            {
                BackupState.Safe => "account-safe",
                BackupState.OnlyHere => Unsent,
                // Nobody has asked since the start.
                BackupState.NotYet => shown,
                _ when shown.Length > 0 => shown,
                _ => "Pebblecap.Profiles.OnItsWay",
            };
        if (now.Length == 0) label.Text = "";
        else if (now != shown) label.Localized(now);
        shown = now;
    }
}
