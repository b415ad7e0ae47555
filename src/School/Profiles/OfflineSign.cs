using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Tells a teacher that there is no internet, and that nothing is lost by it. It is seen only as long as that is so.</summary>
public sealed class OfflineSign : Group
{
    private const float UprightWide = 680;

    private readonly Row words;

    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ProfileSynchronizerManager synchronizers = null!;

    public OfflineSign() : base("Offline")
    {
        Touchable = false;
        words = new Row(10, "Words")
        {
            new Image("interface/school#error-line") { IsFree = true }.Fill(),
            new Image("interface/icons#cloud-failed") { Tint = new SkiaSharp.SKColor(0xb8, 0x42, 0x40) }.Sized(36, 36),
            new Label(fontSize: 22) { Colour = new SkiaSharp.SKColor(0x8a, 0x2e, 0x34) }.Says("Pebblecap.Profiles.Offline"),
        }.Padded(16, 6);
        words.SizeChanged += words.Rearrange;
        this.Sized(0, 0).Holding(words.For(one => one.Scaled(1), upright: one => one.Scaled(UprightWide / Math.Max(one.Width, UprightWide))).At(Anchor.Bottom));
    }

    protected override void LateStep()
    {
        base.LateStep();
        Opacity = children.Any(child => child.IsOnline && LoginQuestions.IsOffline(synchronizers.GetOrCreate(child).Fault)) ? 1 : 0;
    }
}
