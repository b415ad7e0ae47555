using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Whether all is well: a check when somebody is signed in and all children are safe in the cloud, a warning when not, a flower while that
/// is not known yet.
/// </summary>
public sealed class StatusLamp : Group
{
    private const string Drawing = "interface/school#lamp-";

    private readonly Image lamp = new() { Touchable = false };

    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly ProfileSynchronizerManager synchronizers = null!;

    public StatusLamp() : base("Lamp") => this.Sized(40, 40).Holding(lamp.Fill());

    private string Look => !login.LoggedIn || All.Any(IsInDanger) ? "error"
        : All.All(one => one.State is SynchronizationState.Synchronized or SynchronizationState.Faulted) ? "ok" : "progress";

    private IEnumerable<ISynchronizer> All => children.Where(child => child.IsOnline).Select(synchronizers.GetOrCreate);

    protected override void Created()
    {
        base.Created();
        synchronizers.StateChanged += Refresh;
        login.OnCurrentUserChanged += Refresh;
        Refresh();
    }

    protected override void Destroyed()
    {
        synchronizers.StateChanged -= Refresh;
        login.OnCurrentUserChanged -= Refresh;
    }

    /// <summary>Whoever plays takes over what the cloud has later, and that is no danger.</summary>
    private static bool IsInDanger(ISynchronizer one) => one.State == SynchronizationState.Faulted
        && SynchronizationException.CauseOf<ProfileStateSynchronizationException>(one.Fault) is null;

    private void Refresh(IUserInfo? user) => Refresh();

    private void Refresh() => lamp.Picture = Game.Content.Get<Picture>(Drawing + Look);
}
