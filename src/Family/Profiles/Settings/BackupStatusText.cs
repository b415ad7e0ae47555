using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>
/// Makes a label show a parent whether all progress is safe in the account, as far as that is known. While something is missing there, it
/// is synchronised every few seconds.
/// </summary>
public sealed class BackupStatusText : Component
{
    private const string Unsent = "Account.NotAllSaved";

    /// <summary>Interval between two checks, in seconds.</summary>
    private const double CheckInterval = 10;

    /// <summary>Time for the account to list its profiles, in seconds. After that, each profile is synchronised on its own.</summary>
    private const double FirstCheckDelay = 2;

    private string shown = "";

    [Self] private readonly Label label = null!;
    [Inject] private readonly AccountOverview overview = null!;
    [Inject] private readonly FamilyLoginAccessController login = null!;
    [Inject] private readonly ISyncProfileManager sync = null!;
    [Inject] private readonly AccountProfiles profiles = null!;
    [Inject] private readonly ChildrenOnlyHere onlyHere = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly BackupStatus status = null!;
    [Inject] private readonly BackendSettings backend = null!;
    [Inject] private readonly NavigationLock navigation = null!;

    private IProfile[] Children => [.. children.Where(child => child.Account == login.CurrentUserId)];

    protected override void OnCreated() => Refresh();

    protected override void OnStarted() => _ = Run(async () =>
    {
        while (true)
        {
            await RealSeconds(shown.Length > 0 ? CheckInterval : FirstCheckDelay);
            // Pauses during a logout, which uploads everything itself. Another sync would make its uploads start over.
            if (navigation.IsNavigating) continue;
            if (shown == Unsent) await profiles.TrySynchronize();
            await All(Children.Where(child => status.Of(child) == BackupState.Unknown).Select(child => sync.TrySynchronize(child)).ToArray());
        }
    });

    protected override void LateUpdate() => Refresh();

    private void Refresh()
    {
        // Without a cloud, the text must not promise one.
        var now = !backend.HasCloud ? ""
            : !login.HasNamedAccount ? overview.HasLoginEnded ? "Account.LoginEnded.Message" : "Account.None.Message"
            : overview.IsOutdated ? "cloudstorage_outdated_client_popup_message"
            // Without profiles nothing is known: the account may have lost them for a moment.
            : children.Count == 0 ? "" : status.Of(Children) switch
            {
                BackupState.Safe => onlyHere.All.Count > 0 ? "Account.SomeOnlyHere" : "Account.AllSaved",
                BackupState.NotUploaded => Unsent,
                // Nothing was synchronised since the launch, so the text stays.
                BackupState.Unknown => shown,
                _ when shown.Length > 0 => shown,
                _ => "Pebblecap.Profiles.OnItsWay",
            };
        if (now.Length == 0) label.Text = "";
        else if (now != shown) label.Localized(now);
        shown = now;
    }
}
