using Pawnhollow.Backend;
using Pawnhollow.Localisation;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>Notice that no service can be reached and that no progress gets lost. Hidden while the services answer.</summary>
public sealed class OfflineNotice : Group
{
    /// <summary>Maximum width of the text in a portrait window, where it has two lines.</summary>
    private const float PortraitWidth = 480;

    private readonly Row sign = Drawn.MakeOfflineNote("Pebblecap.Profiles.Offline", float.MaxValue, PortraitWidth);
    private string textKey = "Pebblecap.Profiles.Offline";

    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ProfileSynchronizerManager synchronizers = null!;

    public OfflineNotice() : base("Offline")
    {
        Touchable = false;
        this.Sized(0, 0).Holding(sign.At(Anchor.Bottom));
    }

    protected override void LateUpdate()
    {
        base.LateUpdate();
        var faults = children.Where(child => child.IsOnline).Select(child => synchronizers.GetOrCreate(child).Fault)
            .Where(fault => fault is not null && !ProfileStateSynchronizationException.IsCauseOf(fault)
                && SynchronizationException.CauseOf<LoginAccessException>(fault) is not { IsRefused: true }).Select(ServiceFaults.Of).ToHashSet();
        // An unknown fault is no answer of the service either. It may come from the login page of the network.
        var now = faults.Contains(ServiceFault.NoConnection) ? "Pebblecap.Profiles.Offline"
            : faults.Overlaps([ServiceFault.NoAnswer, ServiceFault.Other]) ? "Pebblecap.Profiles.NoAnswer" : "";
        Opacity = now.Length > 0 ? 1 : 0;
        if (now.Length == 0 || now == textKey) return;
        sign.GameObject.AllBelow<Label>().Single().Localized(textKey = now).Rearrange();
        sign.Rearrange();
    }
}
