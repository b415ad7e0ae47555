using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Notice that no service can be reached and that no progress gets lost. Hidden while the services answer.</summary>
public sealed class OfflineNotice : Group
{
    /// <summary>Maximum width of the text in a portrait window, where it has two lines.</summary>
    private const float PortraitWidth = 480;

    private readonly Label words = new(fontSize: 22) { Colour = new SkiaSharp.SKColor(0x8a, 0x2e, 0x34) };
    private readonly Row sign;
    private string textKey = "Pebblecap.Profiles.Offline";

    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ProfileSynchronizerManager synchronizers = null!;

    public OfflineNotice() : base("Offline")
    {
        Touchable = false;
        sign = new Row(10, "Sign")
        {
            new Image("interface/school#error-line") { IsFree = true }.Fill(),
            new Image("interface/icons#cloud-failed") { Tint = new SkiaSharp.SKColor(0xb8, 0x42, 0x40) }.Sized(36, 36),
            words.Localized(textKey).For(one => one.Wide(one.PreferredWidth), portrait: one => one.Wide(Math.Min(one.PreferredWidth, PortraitWidth))),
        }.Padded(16, 6);
        this.Sized(0, 0).Holding(sign.At(Anchor.Bottom));
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        var faults = children.Where(child => child.IsOnline).Select(child => ServiceFaults.Of(synchronizers.GetOrCreate(child).Fault)).ToHashSet();
        var now = faults.Contains(ServiceFault.NoConnection) ? "Pebblecap.Profiles.Offline" : faults.Contains(ServiceFault.NoAnswer) ? "Pebblecap.Profiles.NoAnswer" : "";
        Opacity = now.Length > 0 ? 1 : 0;
        if (now.Length == 0 || now == textKey) return;
        words.Localized(textKey = now);
        words.Rearrange();
        sign.Rearrange();
    }
}
