using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>
/// Tells a parent on its label how safe it is what the children have found, as far as that is known at this moment. Where something is missing in
/// the account, it looks again every few seconds.
/// </summary>
public sealed class SafetyText : Component
{
    private const string Unsent = "account-unsent";

    /// <summary>In seconds.</summary>
    private const double BetweenLooks = 10;

    /// <summary>So long the account may take to name its children, in seconds. Then each of them is asked for alone.</summary>
    private const double UntilNamed = 2;

    private string shown = "";

    [Self] private readonly Label label = null!;
    [Inject] private readonly LoginMenu menu = null!;
    [Inject] private readonly ProfileCare care = null!;
    [Inject] private readonly ChildErrands errands = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ChildrenSafety safety = null!;
    [Inject] private readonly BackendSettings backend = null!;

    protected override void Created() => Refresh();

    protected override void Started() => _ = Run(async () =>
    {
        while (true)
        {
            await RealSeconds(shown.Length > 0 ? BetweenLooks : UntilNamed);
            if (shown == Unsent) await errands.SynchronizeAll();
            await All(children.Where(child => safety.Of(child) == Safety.NotYet).Select(child => errands.Synchronize(child)).ToArray());
        }
    });

    protected override void LateStep() => Refresh();

    private void Refresh()
    {
        // Where there is no cloud, none is promised.
        var now = !backend.HasCloud ? "" : !menu.HasAccount ? care.HasLoginEnded ? "account-ended-text" : "account-none-text" : care.IsOutdated ? "cloudstorage_outdated_client_popup_message"
            // An account may have forgotten them for a minute. Then nobody knows anything.
            : children.Count == 0 ? "" : safety.OfAll switch
            {
                Safety.Safe => "account-safe",
                Safety.OnlyHere => Unsent,
                // Nobody has asked since the start.
                Safety.NotYet => shown,
                _ when shown.Length > 0 => shown,
                _ => "Pebblecap.Profiles.OnItsWay",
            };
        if (now.Length == 0) label.Text = "";
        else if (now != shown) label.Says(now);
        shown = now;
    }
}
