using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Tells a teacher that there is no internet, and that nothing is lost by it. It is seen only as long as that is so.</summary>
public sealed class OfflineSign : Group
{
    /// <summary>In a window that is higher than wide it has two lines.</summary>
    private const float UprightWide = 480;

    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ProfileSynchronizerManager synchronizers = null!;

    public OfflineSign() : base("Offline")
    {
        Touchable = false;
        var words = new Label(fontSize: 22) { Colour = new SkiaSharp.SKColor(0x8a, 0x2e, 0x34) }.Says("Pebblecap.Profiles.Offline");
        var sign = new Row(10, "Sign")
        {
            new Image("interface/school#error-line") { IsFree = true }.Fill(),
            new Image("interface/icons#cloud-failed") { Tint = new SkiaSharp.SKColor(0xb8, 0x42, 0x40) }.Sized(36, 36),
            words.For(one => one.Wide(one.PreferredWidth), upright: one => one.Wide(Math.Min(one.PreferredWidth, UprightWide))),
        }.Padded(16, 6);
        this.Sized(0, 0).Holding(sign.At(Anchor.Bottom));
    }

    protected override void LateStep()
    {
        base.LateStep();
        Opacity = children.Any(child => child.IsOnline && LoginQuestions.IsOffline(synchronizers.GetOrCreate(child).Fault)) ? 1 : 0;
    }
}
