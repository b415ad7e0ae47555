namespace Pawnhollow;

/// <summary>Profile drawer of the standalone product. Its settings button leads to the parent settings.</summary>
public sealed class LocalProfileDrawer : AvatarDrawer
{
    [Inject] private readonly LocalProfileEditor editor = null!;
    [Inject] private readonly CurrentProfile current = null!;
    [Inject] private readonly IProfileManager children = null!;
    [Inject] private readonly IAppContextServiceLayer layer = null!;

    protected override ProfileListItem ActiveProfile => Describe(current.Profile);

    protected override IReadOnlyList<ProfileListItem> OtherProfiles => [.. children.Where(child => !child.Equals(current.Profile)).Select(Describe)];

    protected override bool HasSettingsButton => layer is { ShowParentAreaButton: true, OverrideParentAreaButton: false };

    protected override void SwitchTo(string id)
    {
        if (children.Get(id) is not { } child) return;
        // Ignore more touches while the scene changes.
        Page.Touchable = false;
        _ = editor.SwitchTo(child);
    }

    protected override void SetAvatar(string face) => editor.SetAvatar(current.Profile, face);

    protected override async Task ShowAdultArea()
    {
        if (await Screens.Ask(new NumberWordsGate())) await Screens.Show(new ParentSettingsSheet());
    }

    private ProfileListItem Describe(IProfile child) => new(child.Id, editor.GetAvatar(child), child.Nickname);
}
