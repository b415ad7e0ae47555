using Pawnhollow.Backend;
using Pawnhollow.Core;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Whether all is well: a check when a user is signed in and all children are safe in the cloud, a warning when not, a flower while that
/// is not known yet.
/// </summary>
public sealed class SyncStatusIcon : Group
{
    private const string Drawing = "interface/school#lamp-";
    private const double BetweenLooks = 0.5;

    private readonly Image lamp = new() { Touchable = false };

    private string look = "";

    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly BackupStatus status = null!;

    public SyncStatusIcon() : base("Lamp") => this.Sized(40, 40).Holding(lamp.Fill());

    protected override void OnCreated()
    {
        base.OnCreated();
        Refresh();
        _ = Run(async () =>
        {
            while (true)
            {
                await RealSeconds(BetweenLooks);
                Refresh();
            }
        });
    }

    private void Refresh()
    {
        var now = !login.LoggedIn ? "error" : status.Of(children.Where(child => child.IsOnline)) switch
        {
            BackupState.OnlyHere => "error",
            BackupState.Safe => "ok",
            // It does not flicker each time that a child who plays is saved.
            BackupState.OnItsWay when look.Length > 0 => look,
            _ => "progress",
        };
        if (now != look) lamp.Picture = Game.Content.Get<Picture>(Drawing + (look = now));
    }
}
