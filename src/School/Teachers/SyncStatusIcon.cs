using Pawnhollow.Backend;
using Pawnhollow.Sync;

namespace Pawnhollow.School;

/// <summary>
/// Status icon: "ok" if a user is signed in and all pupils are backed up, "error" if not, "progress" while that is unknown.
/// </summary>
public sealed class SyncStatusIcon : Group
{
    private const string Drawing = "interface/school#lamp-";
    private const double RefreshInterval = 0.5;

    private readonly Image icon = new() { Touchable = false };

    private string state = "";

    [Inject] private readonly ILoginAccessController login = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly BackupStatus status = null!;

    public SyncStatusIcon() : base("Lamp") => this.Sized(40, 40).Holding(icon.Fill());

    protected override void OnCreated()
    {
        base.OnCreated();
        Refresh();
        _ = Run(async () =>
        {
            while (true)
            {
                await RealSeconds(RefreshInterval);
                Refresh();
            }
        });
    }

    private void Refresh()
    {
        var now = !login.LoggedIn ? "error" : status.Of(children.Where(child => child.IsOnline)) switch
        {
            BackupState.NotUploaded => "error",
            BackupState.Safe => "ok",
            // Keep the icon, which would flicker on each save of the current profile.
            BackupState.InProgress when state.Length > 0 => state,
            _ => "progress",
        };
        if (now != state) icon.Picture = Game.Content.Get<Picture>(Drawing + (state = now));
    }
}
