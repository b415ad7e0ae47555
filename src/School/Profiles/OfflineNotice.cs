using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;
using SkiaSharp;

namespace Pawnhollow.School;

/// <summary>
/// Notice that no service can be reached and that no progress gets lost, or that a newer version has saved progress which this one can't read.
/// </summary>
public sealed class OfflineNotice : Group
{
    /// <summary>Maximum width of the text in a portrait window, where it has two lines.</summary>
    private const float PortraitWidth = 480;

    private readonly Label text = new(fontSize: 22) { Colour = new SKColor(0x8a, 0x2e, 0x34) };
    private readonly Row sign;
    private string textKey = "";

    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ProfileSynchronizerManager synchronizers = null!;

    public OfflineNotice() : base("Offline")
    {
        Touchable = false;
        sign = new Row(10, "Sign")
        {
            new Image("interface/school#error-line") { IsFree = true }.Fill(),
            new Image("interface/icons#cloud-failed") { Tint = new SKColor(0xb8, 0x42, 0x40) }.Sized(36, 36),
            text.For(one => one.Wide(one.PreferredWidth), portrait: one => one.Wide(Math.Min(one.PreferredWidth, PortraitWidth))),
        }.Padded(16, 6);
        this.Sized(0, 0).Holding(sign.At(Anchor.Bottom));
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        var faults = children.Where(child => child.IsOnline).Select(child => synchronizers.GetOrCreate(child).Fault).OfType<SynchronizationException>()
            .Where(fault => !ProfileStateSynchronizationException.IsCauseOf(fault)
                && SynchronizationException.CauseOf<LoginAccessException>(fault) is not { IsRefused: true }).ToArray();
        var now = faults.Any(fault => ServiceFaults.Of(fault) == ServiceFault.NoConnection) ? "Pebblecap.Profiles.Offline"
            : faults.Any(HasNoAnswer) ? "Pebblecap.Profiles.NoAnswer"
            : faults.Any(fault => ServiceFaults.Of(fault) == ServiceFault.OutdatedGame) ? "cloudstorage_outdated_client_popup_message" : "";
        Opacity = now.Length > 0 ? 1 : 0;
        if (now.Length == 0 || now == textKey) return;
        text.Localized(textKey = now).Rearrange();
        sign.Rearrange();
    }

    /// <summary>
    /// Whether the service has sent no usable response. A network may have sent its login page instead. Other faults, such as a save that can't be read,
    /// are those of this computer.
    /// </summary>
    private static bool HasNoAnswer(SynchronizationException fault) => ServiceFaults.Of(fault) switch
    {
        ServiceFault.NoAnswer => true,
        ServiceFault.Other => SynchronizationException.CauseOf<UnreadableAnswerException>(fault) is not null
            || (SynchronizationException.CauseOf<WebRequestException>(fault) is not null && !ServiceFaults.IsPermanent(fault)),
        _ => false,
    };
}
