namespace Pawnhollow.Family;

/// <summary>Drawer with the profiles of the family, over the title or the launchpad. Here children can change their own avatar.</summary>
public sealed class ProfileDrawer : AvatarDrawer
{
    private IDisposable? subscription;

    [Inject] private readonly FamilyProfileEditor editor = null!;
    [Inject] private readonly AccountProfiles profiles = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly Players players = null!;
    [Inject] private readonly CurrentProfile current = null!;
    [Inject] private readonly ParentsNavigator parents = null!;
    [Inject] private readonly IAnalytics analytics = null!;

    protected override ProfileListItem ActiveProfile => players.Current is { } child ? children.Describe(child) : new ProfileListItem("", null, "");

    protected override IReadOnlyList<ProfileListItem> OtherProfiles => [.. children.Where(child => !child.Equals(players.Current))
        .OrderBy(child => child.Nickname, StringComparer.Ordinal).Select(children.Describe)];

    /// <summary>While no child plays, the screen below has a settings button of its own.</summary>
    protected override bool HasSettingsButton => IsOverGame;

    /// <summary>While it is unknown who plays, a child would change the avatar of a sibling.</summary>
    protected override bool CanChangeAvatar => !players.MustChoose();

    private bool IsOverGame => Game.Scenes.Find(nameof(ProfileContext)) is not null;

    protected override void OnCreated()
    {
        base.OnCreated();
        subscription = children.Subscribe(_ => Refresh());
        profiles.RefreshInBackground();
    }

    protected override void OnDestroyed()
    {
        subscription?.Dispose();
        base.OnDestroyed();
    }

    protected override void SwitchTo(string id)
    {
        if (children.Get(id) is not { } child) return;
        analytics.LogEvent("Switch profile");
        players.Confirm();
        if (!IsOverGame)
        {
            children.Current = child;
            return;
        }
        // Ignore further taps. The current screen is loaded again for the selected child.
        Page.Touchable = false;
        _ = current.SwitchTo(child, Game.Scenes.Active!.Name);
    }

    protected override void OnChoosingAvatar() => analytics.LogEvent("Click Edit Child Profile Avatar");

    protected override void SetAvatar(string face)
    {
        if (players.Current is { } child) editor.SetAvatar(child, face);
    }

    protected override Task ShowAdultArea() => parents.GoToSettings();
}
