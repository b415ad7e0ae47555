using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Tells a teacher that no service can be reached, and that nothing is lost by it. It is seen only as long as that is so.</summary>
public sealed class OfflineSign : Group
{
    /// <summary>In a window that is higher than wide it has two lines.</summary>
    private const float UprightWide = 480;

    private readonly Label words = new(fontSize: 22) { Colour = new SkiaSharp.SKColor(0x8a, 0x2e, 0x34) };
    private readonly Row sign;
    private string said = "Pebblecap.Profiles.Offline";

    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ProfileSynchronizerManager synchronizers = null!;

    public OfflineSign() : base("Offline")
    {
        Touchable = false;
        sign = new Row(10, "Sign")
        {
            new Image("interface/school#error-line") { IsFree = true }.Fill(),
            new Image("interface/icons#cloud-failed") { Tint = new SkiaSharp.SKColor(0xb8, 0x42, 0x40) }.Sized(36, 36),
            words.Localized(said).For(one => one.Wide(one.PreferredWidth), portrait: one => one.Wide(Math.Min(one.PreferredWidth, UprightWide))),
        }.Padded(16, 6);
        this.Sized(0, 0).Holding(sign.At(Anchor.Bottom));
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        var faults = children.Where(child => child.IsOnline).Select(child => ServiceFaults.Of(synchronizers.GetOrCreate(child).Fault)).ToHashSet();
        var now = faults.Contains(ServiceFault.NoConnection) ? "Pebblecap.Profiles.Offline" : faults.Contains(ServiceFault.NoAnswer) ? "Pebblecap.Profiles.NoAnswer" : "";
        Opacity = now.Length > 0 ? 1 : 0;
        if (now.Length == 0 || now == said) return;
        words.Localized(said = now);
        words.Rearrange();
        sign.Rearrange();
    }
}
