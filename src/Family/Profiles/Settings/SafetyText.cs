using Pawnhollow.Localisation;

namespace Pawnhollow.Family;

/// <summary>Tells a parent on its label how safe it is what the children have found, as far as that is known at this moment.</summary>
public sealed class SafetyText : Component
{
    private string shown = "";

    [Self] private readonly Label label = null!;
    [Inject] private readonly LoginMenu menu = null!;
    [Inject] private readonly ProfileCare care = null!;
    [Inject] private readonly ChildrenSafety safety = null!;

    protected override void Created() => Refresh();

    protected override void LateStep() => Refresh();

    private void Refresh()
    {
        var now = !menu.HasAccount ? "account-none-text" : care.IsOutdated ? "cloudstorage_outdated_client_popup_message" : safety.OfAll switch
        {
            Safety.Safe => "account-safe",
            Safety.OnlyHere => "account-unsent",
            _ when shown.Length > 0 => shown,
            _ => "Pebblecap.Profiles.OnItsWay",
        };
        if (now != shown) label.Says(shown = now);
    }
}
